#include "progress/game_center_btn.h"

#include "core/q_config.h"
#include "core/top_bar_controller.h"
#include "engine/input/button.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "platform/games_services.h"
#include "progress/achievements_controller.h"

template class ClassTable<GameCenterBtn, Field<&GameCenterBtn::openAchievementMenu>,
                          Field<&GameCenterBtn::openQuestleaderboard>,
                          Optional<&GameCenterBtn::counter>,
                          Tap<&GameCenterBtn::GameCenterButtonPressed>>;

namespace {
constexpr Color signedInEdge{156, 179, 44}, signedOutEdge{109, 109, 109};
}

void GameCenterBtn::OnCreate() {
  button_ = object().Require<Button>();
  object().SetActive(GamesServices::Instance().available() && !IsKindle());
  if (openQuestleaderboard)
    TopBarController::Instance().OnAchievementUpdateEvent.Add(this, [this](int) { UpdateIcon(); });
  UpdateIcon();
}
void GameCenterBtn::OnFrame() {
  button_->SetGlow(GamesServices::Instance().signedIn() ? signedInEdge : signedOutEdge);
}
void GameCenterBtn::UpdateIcon() {
  if (!counter) return;
  const int missions = AchievementsController::Instance().missionsToDo;
  counter->SetActive(missions > 0);
  counter->GetBelow<Label>()->SetText(std::to_string(missions));
}

void GameCenterBtn::GameCenterButtonPressed() {
  GamesServices& services = GamesServices::Instance();
  if (!services.signedIn()) {
    services.SignIn(false, {this, [](const std::string& fault) {
                              if (!fault.empty()) LogError("reason:" + fault);
                              SaveLoginState(fault.empty());
                            }});
  } else if (openQuestleaderboard) {
    services.ShowQuests();
    AchievementsController::Instance().ResetMissionsToDo();
  } else if (openAchievementMenu) {
    services.ShowAchievements();
  } else {
    services.SignOut();
    SaveLoginState(false);
  }
}
void GameCenterBtn::SaveLoginState(bool signedIn) {
  UserGameInfo& player = UserGameInfo::Instance();
  player.getUserData("general").Add("gameCenterLogin", signedIn);
  player.savePlayerData("general");
}
