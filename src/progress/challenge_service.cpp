#include "progress/challenge_service.h"

ChallengeService::ChallengeService() {
  On("BuyThreeStrikeChallengeAdmission", OnChallengeAdmissionResponse);
  On("GetUserChallengeInfo", OnChallengeDataReceived);
  On("ThreeStrikeTournamentClaimReward", OnRewardClaimed);
}

int ChallengeService::GetChallengeInfo() {
  return Call("v1.0/ThreeStrikeChallenge/get-user-challenge-info.json");
}
int ChallengeService::ClaimReward() {
  return Call("v1.0/ThreeStrikeChallenge/claim-reward.json", {}, {.isTransaction = true});
}
int ChallengeService::BuyAdmission(int64_t challengeId) {
  return Call("v1.0/ThreeStrikeChallenge/buy-challenge-admission.json",
              {{"challengeId", challengeId}, {"userToken", false}}, {.isTransaction = true});
}
