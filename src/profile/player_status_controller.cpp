#include "profile/player_status_controller.h"

#include <utility>

#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "world/saloon_game.h"

template class ClassTable<PlayerStatusController>;

namespace {
const PlayerStatusInfo tiersByChips[] = {
    {0, "", PlayerStatusController::STATUS_NONE, 0},
    {500'000, "status_shark01", PlayerStatusController::STATUS_SHARK, 1},
    {5'000'000, "status_highroller01", PlayerStatusController::STATUS_HIGHROLLER, 2},
    {100'000'000, "status_vip01", PlayerStatusController::STATUS_VIP, 3},
    {1'000'000'000, "status_vipplus", PlayerStatusController::STATUS_VIP_PLUS, 4},
};
const PlayerStatusInfo eliteTier{1'000'000'000, "status_elite",
                                 PlayerStatusController::STATUS_ELITE, 5};
}  // namespace

const PlayerStatusInfo& PlayerStatusController::GetPlayerStatus(int64_t chips, bool isElite) {
  if (isElite) return eliteTier;
  const PlayerStatusInfo* reached = &tiersByChips[0];
  for (const PlayerStatusInfo& tier : tiersByChips)
    if (tier.chipsHt <= chips) reached = &tier;
  return *reached;
}
std::optional<PlayerStatusInfo> PlayerStatusController::GetPlayerStatus(const std::string& name) {
  for (const PlayerStatusInfo& tier : tiersByChips)
    if (tier.statusName == name) return tier;
  return {};
}

void PlayerStatusController::OnCreate() {
  UserGameInfo::Instance().OnChipsChangedWithDifference.Add(
      this, &PlayerStatusController::OnChipsChanged);
}
void PlayerStatusController::OnChipsChanged(int64_t) {
  if (OpenTables().empty()) CheckPlayerStatusChanged();
}
void PlayerStatusController::CheckPlayerStatusChanged() {
  const UserGameInfo& player = UserGameInfo::Instance();
  const PlayerStatusInfo& now = GetPlayerStatus(player.chips(), player.isElite);
  const std::optional<PlayerStatusInfo> before = std::exchange(currentStatus_, now);
  const bool isElite = now.statusName == STATUS_ELITE;
  if (!isElite && before && before->statusName == now.statusName) return;
  OnPlayerStatusChanged(now, !isElite && before && now.statusLevel > before->statusLevel);
}
void PlayerStatusController::TriggerEliteStatus() { OnPlayerStatusChanged(eliteTier, true); }
