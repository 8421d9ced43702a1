#pragma once

#include "net/base_service.h"

/// Backend calls for teams, except those that go through the social zone.
class TeamService : public BaseService {
 public:
  TeamService();

  Event<int, Json> OnTeamCreated;
  Event<int, Json> OnTeamSearch;
  Event<int, Json> OnTeamGetConfig;
  Event<int, Json> OnTeamApply;
  Event<int, Json> OnTeamGetApplications;
  Event<int, Json> OnTeamChallengeInfo;
  Event<int, Json> OnTeamGetProfile;
  Event<int, Json> OnSocialServerAdresses;

  int CreateTeam(const std::string& name, const std::string& description, int avatarImageId,
                 int type, int64_t reqChips, int reqLevel, int64_t locationId);
  int EditTeam(int64_t teamId, const std::string& description, int avatarImageId, int type,
               int64_t reqChips, int reqLevel, int64_t locationId);
  int FindTeam(const std::string& name, int64_t locationId, int minMembers, int maxMembers,
               bool eligible);
  int ApplyForTeam(int64_t teamId);
  int LeaveTeam(int64_t teamId);
  int GetConfig();
  int GetProfile(int64_t teamId);
  int ChangeRank(int64_t userId, const std::string& newRank, int64_t teamId);
  int KickPlayer(int64_t userId, int64_t teamId);
  int GetApplications(int64_t teamId);
  int HandleApplication(int64_t teamId, int64_t applyingUserId, bool accept);
  int GetChallengeInfo(int64_t teamId);
  int EnableTeamInviteNotifications(int enabled);
  int SendTeamOnlinerequestPush(int64_t receiverId);
  int GetSocialServiceStatus();
};
