#pragma once

#include "net/base_service.h"

/// Backend calls for achievements, referral and team rewards, and coupons.
class AchievementService : public BaseService {
 public:
  AchievementService();

  Event<Json> OnReferralDataRecieved;
  Event<Json> OnClaimTeamChallengeAchievement;
  Event<Json> OnAchievementDataRecieved;
  Event<Json> OnAchievementProgressionRecieved;
  Event<Json> OnAchievementClaimed;
  Event<Json> OnReferralAchievementClaimed;
  Event<int, Json> OnRedeemCoupon;

  int GetAchievementInfo();
  int ClaimAchievement(int64_t achievementId);
  int GetReferralData();
  int ClaimReferralReward(int64_t achievementId, int64_t friendId);
  int ClaimTeamChallengeReward(int64_t achievementId, int64_t teamId);
  int SetSocialAchievement(const std::string& achievementKey, int increment);
  int ClaimCoupon(const std::string& coupon);
};
