#include "world/player_navigation_controller.h"

void PlayerNavigationController::StartLoginAndLoadingState() {
  loadingAndLoginComponent = Instantiate("general/Loader", World::Current().root())
                                 .GetBelow<LoadingAndLoginComponent>();
  loadingAndLoginComponent->OnPlaySelected.Add(this, [this] { OnPlaySelected(); });
  loadingAndLoginComponent->OnFbSelected.Add(this, [this] { OnFacebookSelected(); });
  loadingAndLoginComponent->OnEmailSelected.Add(this, [this] { OnEmailSelected(); });
}
