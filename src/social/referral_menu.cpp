#include "social/referral_menu.h"

#include <algorithm>

#include "analytics/analytics_handler.h"
#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "platform/desktop.h"
#include "platform/facebook.h"
#include "social/friends_menu.h"
#include "social/referral_controller.h"
#include "ui/popups/popup_arguments.h"
#include "ui/popups/popup_manager.h"

template class ClassTable<ReferralOption, Field<&ReferralOption::platforms>>;
template class ClassTable<ReferralMenu, Field<&ReferralMenu::CodeLabel>,
                          Field<&ReferralMenu::Options>, Field<&ReferralMenu::oneLink>,
                          Field<&ReferralMenu::gamePage>, Field<&ReferralMenu::sharePicture>,
                          Field<&ReferralMenu::appLink>, Tap<&ReferralMenu::CopyCode>,
                          Tap<&ReferralMenu::ShareGeneric>, Tap<&ReferralMenu::SendMail>,
                          Tap<&ReferralMenu::ShareOnFacebook>, Tap<&ReferralMenu::ShareApp>,
                          Tap<&ReferralMenu::OpenReferralMenu>>;

namespace {
void ReportShare(const char* how) { AnalyticsHandler::Instance().DeltaReferralActionEvent(how); }
std::string QuotedCode() { return '"' + ReferralController::Instance().GetReferralCode() + '"'; }
Facebook::Done LogSuccess(ReferralMenu* menu, const char* line) {
  return {menu, [=](const FacebookResult& result) {
            if (result.IsDone() && !result.raw.empty()) Log(LogLevel::Info, line);
          }};
}
}  // namespace

bool ReferralOption::IsOffered() const {
  return std::ranges::count(platforms, QConfig::Config().buildPlatform) > 0;
}

void ReferralMenu::CustomStart(const Value&) {
  CodeLabel->SetText(ReferralController::Instance().GetReferralCode());
  for (const auto& option : Options) option->object().SetActive(option->IsOffered());
}

std::string ReferralMenu::Invitation(const char* key) const {
  return LocalizationController::Text(key, {QuotedCode(), oneLink});
}
void ReferralMenu::CopyCode() {
  Desktop::Instance().Copy(Invitation("referral_referafriend_message5_noreward"));
  ReportShare("ShareCopyCode");
}
void ReferralMenu::ShareGeneric() {
  const std::string& title = Translate("game_name");
  Desktop::Instance().Share(title, title, Invitation("referral_referafriend_message4_noreward"));
  ReportShare("ShareGeneric");
}
void ReferralMenu::SendMail() {
  Desktop::Instance().ComposeMail("", Translate("freechips_emailsubject"),
                                  Invitation("referral_referafriend_message5_noreward"));
  ReportShare("ShareEmail");
}
void ReferralMenu::ShareOnFacebook() {
  std::string text =
      LocalizationController::Text("referral_referafriend_message3_noreward", {QuotedCode()});
  for (size_t place = 0; (place = text.find('\n', place)) != text.npos;)
    text.replace(place, 1, "%0D%0A");
  Facebook::Instance().ShareLink(gamePage, Translate("game_name"), text, sharePicture,
                                 LogSuccess(this, "IShareResult: Success"));
  ReportShare("ShareOnFacebook");
}
void ReferralMenu::ShareApp() {
  Facebook::Instance().InviteToApp(appLink, sharePicture,
                                   LogSuccess(this, "IAppInviteResult: Succes"));
  ReportShare("ShareAppOnFacebook");
}
void ReferralMenu::OpenReferralMenu() {
  PopupManager::Instance().Open(popupOf<FriendsMenu>,
                                FriendsMenuArguments{.page = FriendsMenu::OPEN_AS_REFERRAL});
  Close();
}
