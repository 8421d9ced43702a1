#include "accounts/choose_account_popup.h"

#include "accounts/choose_account_selection_button.h"
#include "accounts/connect_account_controller.h"
#include "analytics/analytics_handler.h"
#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "ui/popups/notice_popup.h"
#include "ui/popups/popup_manager.h"

class ChooseAccountConfirmComponent;

template class ClassTable<ChooseAccountPopup, Field<&ChooseAccountPopup::profiles>,
                          Tap<&ChooseAccountPopup::ContinuePressed>>;

namespace {
void ReportChoice(const std::string& action) {
  AnalyticsHandler::Instance().DeltaApplicationEvent(
      action, "Connect_" + ConnectAccountController::Instance().lastConnectProvider());
}
}  // namespace

void ChooseAccountPopup::OnCreate() {
  ConnectAccountController::Instance().OnAccountChoosenConfirmed.Add(
      this, &ChooseAccountPopup::OnConfirmResponse);
  for (size_t i = 0; i < profiles.size(); ++i)
    profiles[i]->buttonToggled.Add(this, [=, this] { Choose(i); });
}

void ChooseAccountPopup::CustomStart(const Value& reply) {
  data_ = reply.As<Json>();
  const std::vector<Json>& users = data_["userObjects"].items();
  if (users.empty()) {
    Close();
    return ShowIfUnanswered({});
  }
  for (size_t i = 0; i < profiles.size(); ++i) {
    profiles[i]->object().SetActive(i < users.size());
    if (i < users.size()) profiles[i]->InitInfo(users[i]);
  }
  Choose(0);
}
void ChooseAccountPopup::Choose(size_t place) {
  chosen_ = data_["userObjects"].at(place);
  for (size_t i = 0; i < profiles.size(); ++i) profiles[i]->Select(i == place);
}

void ChooseAccountPopup::ContinuePressed() {
  ReportChoice("ChooseProfile_ContinuePressed");
  PopupManager::Instance().Open(popupOf<ChooseAccountConfirmComponent>,
                                Json::Object({{"data", data_}, {"choosenUserData", chosen_}}));
}
void ChooseAccountPopup::OnConfirmResponse(bool confirmed) {
  ReportChoice(confirmed ? "ChooseProfile_OnConfirmResponse_Confirmed"
                         : "ChooseProfile_OnConfirmResponse_canceled");
  if (confirmed)
    ConnectAccountController::Instance().ChooseProfile(chosen_, data_.Get("verificationToken", ""));
}
