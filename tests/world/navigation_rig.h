#pragma once

#include "localserver/files.h"
#include "net/rest_rig.h"
#include "net/user_game_info.h"
#include "ui/popups/popup_manager.h"
#include "ui/sound_engine.h"
#include "world/player_navigation_controller.h"

/// A player of level 1 in the local server's world, after the login.
struct Navigation : testing::Test {
  Navigation() {
    CreatePopups({"notices/NoticePopup", "popups/ConfirmJoinGame"}, rig.world.root());
    PopupManager::Instance().Init();
    SoundEngine::PlayMusicFromResource("main_theme");  // as during loading
    navigation.SetData(MakeShared<NavData>(ReadServerJson("world.json")));
  }
  void Start() {
    using enum PlayerNavigationController::STATE;
    PlayerNavigationController::Initialise();
    for (const auto state : {LOGIN, LOAD_GAME, WORLD_MAP}) navigation.SetState(state);
  }
  bool Sounds(const char* name) {
    const Object* sound = SoundEngine::Instance().object().Find(name);
    return sound && sound->Get<SoundSource>()->Playing();
  }
  std::string Selected() {
    return navigation.selectedLocation ? navigation.selectedLocation->uid() : "";
  }

  RestRig rig;
  UserGameInfo& player = UserGameInfo::Instance();
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
};
