
#include "accounts/connect_provider_controller.h"
#include "analytics/push_woosh_handler.h"
#include "analytics/push_woosh_tags.h"
#include "core/q_config.h"
#include "engine/base/text.h"
#include "hints/hints_controller.h"
#include "net/user_game_info.h"
#include "platform/push.h"
#include "shop/shop_controller.h"
#include "ui/popups/popup_manager.h"
#include "ui/sound_engine.h"
#include "world/player_navigation_controller.h"

namespace {
using TutorialTypes = HintsController::TutorialTypes;

/// Returns whether the player is in a tutorial that begins in the first area.
bool StartsInFirstArea() {
  const HintsController& hints = HintsController::Instance();
  return UserGameInfo::Instance().IsInTutorial() && hints.tutorialType != TutorialTypes::REGULAR;
}

/// Sends what is known about the player to the push service, whose campaigns select players by
/// these tags.
void TagPlayer() {
  UserGameInfo& player = UserGameInfo::Instance();
  if (player.userId == -1 || IsKindle()) return;
  Push& push = Push::Instance();
  push.SetTag(PushWooshTags::HARD_CURRENCY, Saturated<int>(player.gold()));
  push.SetTag(PushWooshTags::SOFT_CURRENCY, Saturated<int>(player.chips()));
  push.SetTag(PushWooshTags::PLAYER_LEVEL, player.level());
  push.SetTag(PushWooshTags::GENDER, player.gender);
  push.SetTag(PushWooshTags::USERNAME, player.nickname);
  push.SetTag(PushWooshTags::USER_SEGMENT, player.userSegment);
  push.SetTag(PushWooshTags::FC_CONNECT,
              int(ConnectProviderController::Instance().IsProviderProviderConnected("facebook")));
  if (player.xpNeeded() > 0)
    push.SetTag(PushWooshTags::XP_PERCENTAGE,
                Saturated<int>(100.0 / double(player.xpNeeded()) * double(player.xp())));
  const Json record = player.getUserData(std::to_string(player.userId));
  for (const char* bought : {PushWooshTags::TOTAL_AMOUNT_OF_HARD_CURRENCY_BOUGHT,
                             PushWooshTags::TOTAL_AMOUNT_OF_SOFT_CURRENCY_BOUGHT})
    if (record.Has(bought))
      push.SetTag(bought, Saturated<int>(RoundToEven(record[bought].As<double>())));
}
}  // namespace

/// Opens the first screen: a table, an area or the world map. Returns false for the world map.
bool PlayerNavigationController::OpenFirstScreen() {
  UserGameInfo& player = UserGameInfo::Instance();
  if (player.userRoomInfoBlackjack) {
    HideLoaderAndShowBlackjack();
    return true;
  }
  if (!player.userRoomInfoList.empty()) {
    SelectLastArea();
    HideLoaderAndShowPoker();
    return true;
  }
  if (HandlePushAction()) return true;

  const bool intoArea = UserGameInfo::Instance().IsInTutorial()
                            ? StartsInFirstArea()
                            : player.autoJoinHighestUnlockedArea;
  if (intoArea) {
    const Ref<Area> area = data_ ? data_->GetAreaByUID(GetHighestAreaToShowOnLoad()) : Ref<Area>();
    if (area && HasAreaMaps()) {
      selectedArea = area;
      HideLoaderAndShowArea();
      ChangeState(STATE::AREA_MAP);
      ShopController::Instance().ConsumeChestsInInventory();
      PopupManager::Instance().CheckForPopup();
      if (loadingAndLoginComponent) loadingAndLoginComponent->IsFakeLoadingDone = true;
      return true;
    }
  }
  HideLoaderAndShowMap(1.5f);
  return false;
}

std::string PlayerNavigationController::GetHighestAreaToShowOnLoad() const {
  if (StartsInFirstArea()) return "r0a1";
  const Ref<Area> highest = GetHighestAreaUnlocked();
  return highest ? highest->uid() : "";
}
void PlayerNavigationController::SelectLastArea() {
  const std::string& last = UserGameInfo::Instance().lastAreaJoined;
  if (data_ && !last.empty()) selectedArea = data_->GetAreaByUID(last);
}

/// Carries out the action of the push notification that opened the client. Returns true if it leads
/// to a table.
bool PlayerNavigationController::HandlePushAction() {
  const Json push = Json::Parse(
      WithoutBackslashes(PushWooshHandler::Instance().payloadData["u"].As<std::string>()));
  const std::string action = push.Get("actionType", "");

  if (action == "OPEN_SHOP") {
    const std::string shop = push.Get("shopType", "");
    if (shop == "chipsShop" || shop == "goldShop")
      PopupManager::Instance().Open("CurrencyShop", shop == "chipsShop" ? 2 : 1);
  }
  OnPushAction(action);
  if (action != "JOIN_GAME" && action != "JOIN_LOCATION") return false;

  SelectLastArea();
  const Json id = push["gameId"];
  const std::string game = action == "JOIN_GAME" && id.IsNumber() ? id.Print() : "";
  const std::string saloon = GetLocationIdBySaloonId(push.Get<int64_t>("locationId", -1));
  if (saloon.empty() || (action == "JOIN_GAME" && game.empty())) return false;
  SetNextTable({.gameId = game, .uid = saloon, .isPlayNow = true});
  HideLoaderAndShowPoker();
  return true;
}

void PlayerNavigationController::OnPause(bool paused) {
  Log(LogLevel::Info, "-1- OnApplicationPause - PlayerNavigation");
  if (paused) TagPlayer();
  Log(LogLevel::Info, "-2- OnApplicationPause - PlayerNavigation");
}
