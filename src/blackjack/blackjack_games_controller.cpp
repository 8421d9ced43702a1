#include "blackjack/blackjack_games_controller.h"

#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "ui/popups/notice_popup.h"
#include "world/player_navigation_controller.h"

template class ClassTable<BlackjackGamesController>;

void BlackjackGamesController::StartBlackjackGame(const std::string&, const std::string&,
                                                  const std::string& uid, bool, bool) {
  const auto text = &LocalizationController::Text;
  const std::string name =
      text(PlayerNavigationController::Instance().GetLocationByUid(uid)->languageKeyName(), {});
  ShowNotice(name, text("world_notables_at", {name}), text("error_ok", {}),
             NoticePopup::NoticeType::NOTICE, {this, [this] { OnAllGameSessionsEnded(); }});
}
