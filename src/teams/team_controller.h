#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "teams/team_data.h"

/// The player's team. For now it only knows which one that is.
class TeamController : public Manager<TeamController> {
 public:
  Event<int> OnTeamGetConfig;  // the id of the call that it answers

  int64_t MyTeamId = -1;
  int MyTeamRank = 0;
  int64_t MyAvatarImageId = -1;
  std::string MyAvatarImageUrl;

  /// Asks for the team settings.
  void Init();

  bool IsInTeam() const { return MyTeamId > 0; }
  /// None until the team's room has told of it.
  const Shared<TeamData>& GetMyTeam() const { return myTeam_; }
  void SetMyTeam(Shared<TeamData> team) { myTeam_ = std::move(team); }
  /// One of the settings' places; an unknown one has the id -1.
  TeamLocationData GetLocationData(int64_t locationId) const;

 private:
  void OnConfig(int callId, Json config);

  Shared<TeamData> myTeam_;
  Json config_;
};
