#include "net/achievement_service.h"

AchievementService::AchievementService() {
  On("GeReferralAchievements", OnReferralDataRecieved);
  On("ClaimTeamChallengeAchievement", OnClaimTeamChallengeAchievement);
  On("GetAchievements", OnAchievementDataRecieved);
  On("AchievementProgress", OnAchievementProgressionRecieved);
  On("ClaimAchievement", OnAchievementClaimed);
  On("ClaimReferralAchievement", OnReferralAchievementClaimed);
  On("RedeemCoupon", OnRedeemCoupon);
}

int AchievementService::GetAchievementInfo() {
  return Call("v1.0/achievement/get-achievements.json");
}
int AchievementService::ClaimAchievement(int64_t achievementId) {
  return Call("v1.0/achievement/claim-achievement.json", {{"achievementId", achievementId}},
              {.isTransaction = true});
}
int AchievementService::GetReferralData() {
  return Call("v1.0/achievement/get-referral-achievements.json");
}
int AchievementService::ClaimReferralReward(int64_t achievementId, int64_t friendId) {
  return Call("v1.0/achievement/claim-referral-achievement.json",
              {{"achievementId", achievementId}, {"friendId", friendId}}, {.isTransaction = true});
}
int AchievementService::ClaimTeamChallengeReward(int64_t achievementId, int64_t teamId) {
  return Call("v1.0/achievement/claim-team-challenge-achievement.json",
              {{"achievementId", achievementId}, {"teamId", teamId}}, {.isTransaction = true});
}
int AchievementService::SetSocialAchievement(const std::string& achievementKey, int increment) {
  return Call("v1.0/achievement/set-social-achievement.json",
              {{"achievementType", achievementKey}, {"amount", increment}});
}
int AchievementService::ClaimCoupon(const std::string& coupon) {
  return Call("v1.0/coupon/redeem-coupon.json", {{"couponCode", coupon}}, {.isTransaction = true});
}
