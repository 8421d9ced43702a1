#include "social/add_friend_menu.h"

#include "analytics/analytics_handler.h"
#include "core/localization_controller.h"
#include "core/typed_text.h"
#include "engine/base/text.h"
#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/external_communicator.h"
#include "net/notification_service.h"
#include "ui/loading/loading_indicator.h"
#include "ui/popups/notice_popup.h"

template class ClassTable<
    AddFriendMenu, Field<&AddFriendMenu::CodeInput>, Field<&AddFriendMenu::MessageLabel>,
    Field<&AddFriendMenu::MessageSuccessLabel>, Field<&AddFriendMenu::WarningLabel>,
    Field<&AddFriendMenu::Entry>, Field<&AddFriendMenu::ButtonAddAnother>,
    Field<&AddFriendMenu::Waiting>, Tap<&AddFriendMenu::AddFriendPressed>,
    Tap<&AddFriendMenu::AddAnotherFriendPressed>, Tap<&AddFriendMenu::OnInputChanged>>;

void AddFriendMenu::OnInputChanged() { WarningLabel->SetText(""); }

void AddFriendMenu::AddFriendPressed() {
  if (CodeInput->value().empty() || Waiting->IsLoading()) return;
  OnInputChanged();
  ExternalCommunicator& backend = ExternalCommunicator::Instance();
  const int call = call_ = backend.notificationService().SendFriendRequest(0, CodeInput->value());
  Waiting->StartLoading(call);
  backend.WhenAnswered(call, this, [=, this](const Outcome& answer) {
    if (call != call_) return;
    if (answer) OnFriendAdded(answer.reply);
    else if (!answer.error) WarningLabel->SetKey("processing_request_failed");
  });
}
void AddFriendMenu::OnFriendAdded(const Json& reply) {
  const bool success = reply.Get<bool>("result");
  AnalyticsHandler::Instance().DeltaApplicationEvent(
      success ? "addFriendSuccessfull" : "addFriendFailed", "addFriend");
  if (success) {
    MessageSuccessLabel->SetText(
        LocalizationController::Localize(*MessageSuccessLabel, "buddylist_successfully_sent",
                                         {CleanName(reply.Get("userName", "-"))}));
    return ShowSuccess(true);
  }
  CodeInput->SetValue("");
  WarningLabel->SetKey(RefusalKey("buddylist_" + Lower(reply.Get("message", ""))));
}

void AddFriendMenu::ShowSuccess(bool success) {
  Waiting->FinishLoading();
  call_ = -1;
  CodeInput->SetValue("");
  WarningLabel->SetText("");  // OnInputChanged() isn't called if the field was already empty
  Entry->SetActive(!success);
  MessageLabel->object().SetActive(!success);
  MessageSuccessLabel->object().SetActive(success);
  ButtonAddAnother->SetActive(success);
}
