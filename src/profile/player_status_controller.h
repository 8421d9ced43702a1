#pragma once

#include <optional>
#include <string>

#include "engine/scene/manager.h"

/// A status tier, which players reach with their chips or are given.
struct PlayerStatusInfo {
  int64_t chipsHt;             // needed to reach it
  std::string titleAssetName;  // the picture of its title; "" for the lowest
  std::string statusName;      // one of PlayerStatusController::STATUS_...
  int statusLevel;             // from 0 to 5
};

/// Knows the tiers and the one that the player has, which doesn't change while they sit at a table.
class PlayerStatusController : public Manager<PlayerStatusController> {
 public:
  static constexpr const char *STATUS_NONE = "none", *STATUS_SHARK = "shark",
                              *STATUS_HIGHROLLER = "highroler",  // its pictures say "highroller"
                                  *STATUS_VIP = "vip", *STATUS_VIP_PLUS = "vip_plus",
                              *STATUS_ELITE = "elite";

  /// Returns the tier of any player.
  static const PlayerStatusInfo& GetPlayerStatus(int64_t chips, bool isElite);
  /// Returns the tier with that name if it is reached with chips.
  static std::optional<PlayerStatusInfo> GetPlayerStatus(const std::string& name);

  std::optional<PlayerStatusInfo> CurrentStatus() const { return currentStatus_; }
  /// The player's tier, and whether they have just risen to it. For an elite player it is raised by
  /// every check.
  Event<PlayerStatusInfo, bool> OnPlayerStatusChanged;

  void InitCurrentStatus() { CheckPlayerStatusChanged(); }
  void CheckPlayerStatusChanged();
  void TriggerEliteStatus();  // call it when the player becomes elite

 private:
  void OnCreate() override;
  void OnChipsChanged(int64_t difference);

  std::optional<PlayerStatusInfo> currentStatus_;  // none before the first check
};
