#pragma once

#include <optional>
#include <string>

#include "engine/scene/manager.h"

/// A tier that a player reaches with his chips, or that the house gives him.
struct PlayerStatusInfo {
  int64_t chipsHt;             // from so many chips on
  std::string titleAssetName;  // the picture of its title; "" for the lowest
  std::string statusName;      // one of PlayerStatusController::STATUS_...
  int statusLevel;             // from 0 to 5
};

/// The tiers, and which one the player has. At poker tables it stays as it was.
class PlayerStatusController : public Manager<PlayerStatusController> {
 public:
  static constexpr const char *STATUS_NONE = "none", *STATUS_SHARK = "shark",
                              *STATUS_HIGHROLLER = "highroler",  // its pictures say "highroller"
                                  *STATUS_VIP = "vip", *STATUS_VIP_PLUS = "vip_plus",
                              *STATUS_ELITE = "elite";

  /// The tier of any player.
  static const PlayerStatusInfo& GetPlayerStatus(int64_t chips, bool isElite);
  /// One that chips reach, by its name; none for others.
  static std::optional<PlayerStatusInfo> GetPlayerStatus(const std::string& name);

  std::optional<PlayerStatusInfo> CurrentStatus() const { return currentStatus_; }
  /// The player's tier, and whether he has risen to it. An elite player hears it again and again.
  Event<PlayerStatusInfo, bool> OnPlayerStatusChanged;

  void InitCurrentStatus() { CheckPlayerStatusChanged(); }
  void CheckPlayerStatusChanged();
  void TriggerEliteStatus();  // the house has just made him one

 private:
  void OnCreate() override;
  void OnChipsChanged(int64_t difference);

  std::optional<PlayerStatusInfo> currentStatus_;  // none until it is asked for
};
