#pragma once

#include "net/base_service.h"

/// The backend's calls for three-strike challenges.
class ChallengeService : public BaseService {
 public:
  ChallengeService();

  Event<Json> OnChallengeAdmissionResponse;
  Event<Json> OnChallengeDataReceived;
  Event<Json> OnRewardClaimed;

  int GetChallengeInfo();
  int ClaimReward();
  int BuyAdmission(int64_t challengeId);
};
