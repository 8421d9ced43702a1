#include "world/player_navigation_controller.h"

void PlayerNavigationController::CreatePanel() {}

void PlayerNavigationController::StartLoginAndLoadingState() {
  loadingAndLoginComponent =
      Instantiate("general/Loader", World::Current().root()).GetBelow<LoadingAndLoginComponent>();
  ListenToLogin(true);
}

Ref<WorldMapComponent> PlayerNavigationController::AddWorldMap() {
  if (!World::Current().FindObject("World Map")) World::Current().root().AddObject("World Map");
  return {};
}

bool PlayerNavigationController::HasAreaMaps() const { return false; }
void PlayerNavigationController::BuildAreaMaps() {}
void PlayerNavigationController::ShowAreaMaps(bool) {}
void PlayerNavigationController::ToggleAreaDrag(bool) {}
int PlayerNavigationController::GetOrderId(const std::string&) const { return 0; }
void PlayerNavigationController::SetFocusOnArea(int, const std::string&) {}
void PlayerNavigationController::NavigateToArea(int, const std::string&) {}

void PlayerNavigationController::FocusHighestCashgame() {
  OnFocusLocation(GetHighestLocationUnlockedByType(Location::LocationType::CASHGAME_SALOON));
}
void PlayerNavigationController::updateArea(int) { FocusHighestCashgame(); }

void PlayerNavigationController::HideLoaderAndShowMap(float) { LoadingTweenComplete(); }
void PlayerNavigationController::HideLoaderAndShowArea() { LoadingTweenComplete(); }
void PlayerNavigationController::HideLoaderAndShowPoker() {
  LoadingTweenComplete();
  mState = STATE::WORLD_MAP;
  ChangeState(STATE::LOAD_POKER);
}
void PlayerNavigationController::HideLoaderAndShowBlackjack() {
  LoadingTweenComplete();
  mState = STATE::WORLD_MAP;
  ChangeState(STATE::LOAD_BLACKJACK);
}
void PlayerNavigationController::LoadingTweenComplete() {
  if (loadingAndLoginComponent) loadingAndLoginComponent->object().Root().Destroy();
}
