#include "net/big_win_service.h"

BigWinService::BigWinService() {
  On("GetLeaderboards", OnLeaderBoardReceived);
  On("GetBigwinEventList", OnBigWinListReceived);
  On("RemoveCooldown", OnCooldownRemoved);
  On("CheckAdmission", OnAdmissionChecked);
  On("CheckAdmissionCooldown", OnAdmissionChecked);
}

// The backend expects the ids of these events as text.
int BigWinService::GetLeaderBoard(int64_t bigWinId, int limit) {
  return Call("v1.0/bigwin/get-leaderboards.json",
              {{"bigWinId", std::to_string(bigWinId)}, {"limit", limit}});
}
int BigWinService::GetBigwinEventList() { return Call("v1.0/bigwin/get-bigwin-event-list.json"); }
int BigWinService::RemoveCooldown(int64_t bigWinId) {
  return Call("v1.0/bigwin/remove-cooldown.json", {{"eventId", std::to_string(bigWinId)}},
              {.retries = 2, .isTransaction = true});
}
int BigWinService::CheckAdmission(int64_t bigWinId) {
  return Call("v1.0/bigwin/check-admission-cooldown.json", {{"eventId", std::to_string(bigWinId)}});
}
