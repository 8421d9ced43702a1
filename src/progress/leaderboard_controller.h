#pragma once

#include "engine/scene/manager.h"
#include "progress/leaderboard_data.h"

/// Holds the leaderboards as the backend sent them last, and where the player has looked.
class LeaderboardController : public Manager<LeaderboardController> {
 public:
  bool ResetTimerNow = false;  // ask anew, whatever the time

  /// Gives the id of a call, or -1 when what is held is younger than a minute.
  int GetServerData();
  const LeaderboardData& LbData() const { return data_; }
  bool HasData() const { return hasData_; }
  Event<> OnDataProcessed;

  /// Where the menu opens: as it was left, else at the area on the screen, else at the first one.
  const LbCatData* CategoryToOpen() const;  // none without any
  const LbTypeData* TypeToOpen(const LbCatData& category) const;
  int64_t lastCatOpened = -1;  // area ids
  int lastSubTypeOpened = -1;

 private:
  void OnCreate() override;

  LeaderboardData data_;
  bool hasData_ = false;
  double askedAt_ = 0;  // by the server clock
};
