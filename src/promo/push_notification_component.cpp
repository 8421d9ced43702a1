#include "promo/push_notification_component.h"

#include "core/application_manager.h"
#include "core/q_config.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

using PushQuestion = PushNotificationComponent;
template class ClassTable<PushQuestion, Field<&PushQuestion::Message>,
                          Op<&PushQuestion::SetMessage>, Op<&PushQuestion::YesPressed>,
                          Op<&PushQuestion::ClosePressed>>;

namespace {
constexpr const char* pushQuestions[] = {
    "Would you like to know every time you can collect free chips?",
    "Win BIG prizes!\nWant to know when a tournament starts?",
    "You are a high-roller!\nWant to know when there is a great deal on chips and gold?"};
}

bool PushQuestion::CustomCheck(const Value&) { return !IsKindle(); }
void PushQuestion::SetMessage(int messageId) {
  if (messageId >= 1 && messageId <= int(std::size(pushQuestions)))
    Message->SetText(pushQuestions[messageId - 1]);
}
void PushQuestion::YesPressed() {
  ApplicationManager::Instance().RegisterForPushNotification();
  Close();
}
