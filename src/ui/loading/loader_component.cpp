#include "ui/loading/loader_component.h"

#include "blackjack/blackjack_games_controller.h"
#include "core/exception_manager.h"
#include "core/localization_controller.h"
#include "core/sound_engine.h"
#include "engine/scene/class_table.h"
#include "net/base_client_server_service_component.h"
#include "net/external_communicator.h"
#include "net/user_service.h"
#include "rewards/reward_effect_controller.h"
#include "ui/loading/loading_indicator.h"
#include "ui/popups/default_dialogue.h"
#include "ui/popups/popups.h"
#include "ui/topbar/top_bar_controller.h"
#include "ui/widgets/context_menu_controller.h"

template class ClassTable<LoaderComponent, Field<&LoaderComponent::mDefaultPopup>,
                          Field<&LoaderComponent::mPopupHolder>>;

namespace {
/// "poker" for the texts poker_connectionlost_title and so on.
DialogueSettings ConnectionLost(const std::string& game) {
  const auto text = [&](const char* part) {
    return LocalizationController::Text(game + "_connectionlost_" + part);
  };
  DialogueSettings settings;
  settings.titleText = text("title");
  settings.messageText = text("msg1");
  settings.messageText2 = text("msg2");
  settings.buttonText = text("button");
  return settings;
}
}  // namespace

void LoaderComponent::OnStart() {
  HostPopups(Popups::Of(PopupHost::Holder), *mPopupHolder);

  ExceptionManager::Instance().OnShowDialogue.Add(this, &LoaderComponent::OpenMessagePopup);
  TopBarController::Instance().OnOpenDefaultPopup.Add(this, &LoaderComponent::OpenMessagePopup);
  BlackjackGamesController& blackjack = BlackjackGamesController::Instance();
  blackjack.OnConnectionSmartfoxLost.Add(this, &LoaderComponent::OnBlackjackConnectionLost);
  blackjack.OnConnectionFailed.Add(this, &LoaderComponent::OnSFSConnectionFailed);
  UserService& users = ExternalCommunicator::Instance().userService();
  users.OnGetConfig.Add(this, &LoaderComponent::OnGetConfig);

  object().Require<LoadingIndicator>().StartLoading(-1);
  RewardEffectController::Instance().Init(object());
  ContextMenuController::Instance().Init(object());
}

void LoaderComponent::OnGetConfig(Json) {
  UserService& users = ExternalCommunicator::Instance().userService();
  users.OnGetConfig.Remove(this, &LoaderComponent::OnGetConfig);
  object().Require<LoadingIndicator>().FinishLoading(-1);
}

void LoaderComponent::OpenMessagePopup(DialogueSettings settings) {
  SoundEngine::PlayAudioFromResource("plop");
  mDefaultPopup->object().SetActive(true);
  mDefaultPopup->Init(std::move(settings));
}
void LoaderComponent::OnSFSConnectionFailed(Ref<BaseClientServerServiceComponent> service) {
  DialogueSettings settings = ConnectionLost("poker");
  settings.callback = [service] {
    if (service) service->init();  // it may be gone by then
  };
  OpenMessagePopup(std::move(settings));
}
void LoaderComponent::OnBlackjackConnectionLost() { OpenMessagePopup(ConnectionLost("blackjack")); }
