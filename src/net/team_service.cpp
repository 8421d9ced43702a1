#include "net/team_service.h"

TeamService::TeamService() {
  On("TeamCreate", OnTeamCreated);
  On("TeamSearch", OnTeamSearch);
  On("TeamGetConfig", OnTeamGetConfig);
  On("TeamApply", OnTeamApply);
  On("TeamGetApplications", OnTeamGetApplications);
  On("GetTeamChallengeInfo", OnTeamChallengeInfo);
  On("TeamGetProfile", OnTeamGetProfile);
  On("GetSocialServerAddress", OnSocialServerAdresses);
}

int TeamService::CreateTeam(const std::string& name, const std::string& description,
                            int avatarImageId, int type, int64_t reqChips, int reqLevel,
                            int64_t locationId) {
  return Call("v1.0/team/create.json", {{"name", name},
                                        {"description", description},
                                        {"avatarImageId", avatarImageId},
                                        {"type", type},
                                        {"minChips", reqChips},
                                        {"minLevel", reqLevel},
                                        {"locationId", locationId}});
}
int TeamService::EditTeam(int64_t teamId, const std::string& description, int avatarImageId,
                          int type, int64_t reqChips, int reqLevel, int64_t locationId) {
  return Call("v1.0/team/edit.json", {{"teamId", teamId},
                                      {"description", description},
                                      {"avatarImageId", avatarImageId},
                                      {"type", type},
                                      {"minChips", reqChips},
                                      {"minLevel", reqLevel},
                                      {"locationId", locationId}});
}
int TeamService::FindTeam(const std::string& name, int64_t locationId, int minMembers,
                          int maxMembers, bool eligible) {
  return Call("v1.0/team/search.json", {{"name", name},
                                        {"locationId", locationId},
                                        {"minMemberCount", minMembers},
                                        {"maxMemberCount", maxMembers},
                                        {"onlyEligibleTeams", eligible}});
}
int TeamService::ApplyForTeam(int64_t teamId) {
  return Call("v1.0/team/apply.json", {{"teamId", teamId}});
}
int TeamService::LeaveTeam(int64_t teamId) {
  return Call("v1.0/team/leave.json", {{"teamId", teamId}});
}
int TeamService::GetConfig() {
  return Call("v1.0/team/get-config.json", {}, {.startUpReply = "TeamGetConfig"});
}
int TeamService::GetProfile(int64_t teamId) {
  return Call("v1.0/team/get-profile.json", {{"teamId", teamId}});
}
int TeamService::ChangeRank(int64_t userId, const std::string& newRank, int64_t teamId) {
  return Call("v1.0/team/change-rank.json",
              {{"memberUserId", userId}, {"memberNewRank", newRank}, {"teamId", teamId}});
}
int TeamService::KickPlayer(int64_t userId, int64_t teamId) {
  return Call("v1.0/team/kick.json", {{"memberUserId", userId}, {"teamId", teamId}});
}
int TeamService::GetApplications(int64_t teamId) {
  return Call("v1.0/team/get-applications.json", {{"teamId", teamId}});
}
int TeamService::HandleApplication(int64_t teamId, int64_t applyingUserId, bool accept) {
  return Call("v1.0/team/handle-application.json",
              {{"teamId", teamId}, {"applyingUserId", applyingUserId}, {"accept", accept}});
}
int TeamService::GetChallengeInfo(int64_t teamId) {
  return Call("v1.0/team/get-team-challenge-info.json", {{"teamId", teamId}});
}
int TeamService::EnableTeamInviteNotifications(int enabled) {
  return Call("v1.0/team/set-team-invite-setting.json", {{"enabled", enabled}},
              {.needsReply = false});
}
int TeamService::SendTeamOnlinerequestPush(int64_t receiverId) {
  return Call("v1.0/team/send-team-online-request-push.json", {{"receiverId", receiverId}},
              {.needsReply = false});
}
int TeamService::GetSocialServiceStatus() {
  return Call("v1.0/smartfox/get-social-server-address.json");
}
