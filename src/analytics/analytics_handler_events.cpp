#include "analytics/analytics_handler.h"
#include "analytics/saloon_facts.h"
#include "core/q_config.h"
#include "net/user_game_info.h"

// Each event has a function. Its arguments are in the order that suits the callers, its parameters
// in the order that the services expect.

namespace {
Json TextOrNull(const std::string& text) { return text.empty() ? Json() : Json(text); }
template <class T>
Json PositiveOrNull(T number) {
  return number > 0 ? Json(number) : Json();
}
bool IsNew() { return UserGameInfo::Instance().isNew(); }
}  // namespace

void AnalyticsHandler::Report(const char* event, const Parameters& parameters, ParameterSet sets) {
  Json all = Json::Object();
  if (sets == ParameterSet::TeamAndDefault) OnAddTeamParameters(all, true);
  for (const auto& [name, value] : parameters)
    if (value) all.Put(name, value);
  RecordEvent(event, all, sets != ParameterSet::None);
}
void AnalyticsHandler::ReportAtSaloon(const SaloonFacts& saloon, const char* event,
                                      Parameters parameters) {
  const Parameters facts{
      {"locationType", saloon.type}, {"locationName", saloon.name}, {"locationUid", saloon.uid}};
  parameters.insert(parameters.begin(), facts.begin(), facts.end());
  Report(event, parameters);
}

// Application, screens and navigation.

void AnalyticsHandler::DeltaApplicationEvent(Text appAction, Text appActionType) {
  Report("applicationAction", {{"appAction", appAction}, {"appActionType", appActionType}});
}
void AnalyticsHandler::DeltaLoadingContent(Text loadingType, int loadingTime,
                                           bool loadingAllContent) {
  Report("loading",
         {{"loadingType", loadingType},
          {"loadingTime", PositiveOrNull(loadingTime)},
          {"loadingAllContent", loadingAllContent},
          {"isNewUser", IsNew()}},
         ParameterSet::None);
}
void AnalyticsHandler::DeltaLoadingSingleFile(Text loadingType, int loadingTime,
                                              Text loadingFileName, bool loadingFromCache) {
  Report("loading",
         {{"loadingType", loadingType},
          {"loadingTime", PositiveOrNull(loadingTime)},
          {"loadingFileName", loadingFileName},
          {"loadingFromCache", loadingFromCache},
          {"isNewUser", IsNew()}},
         ParameterSet::None);
}
void AnalyticsHandler::DeltaConnectionHandelingEvent(Text connectionStatus, Text connectionType,
                                                     Text connectionError,
                                                     float connectionRecoveryTime,
                                                     Text lastServiceCalled) {
  Report("connectionHandeling",
         {{"connectionStatus", connectionStatus},
          {"connectionType", connectionType},
          {"connectionError", TextOrNull(connectionError)},
          {"lastServiceCalled", TextOrNull(lastServiceCalled)},
          {"connectionRecoveryTime", PositiveOrNull(double(connectionRecoveryTime))}});
}
void AnalyticsHandler::DeltaNavigationEvent(Text navigateFrom, Text navigateTo, Text navigationType,
                                            Text lockedStatus) {
  Report("navigationEvent", {{"navigateFrom", navigateFrom},
                             {"navigateTo", navigateTo},
                             {"navigationType", navigationType},
                             {"lockedStatus", lockedStatus}});
}
void AnalyticsHandler::DeltaScreenEvent(Text screenName, Text screenType) {
  Report("showScreen", {{"screenName", screenName}, {"screenType", screenType}},
         ParameterSet::None);
}
void AnalyticsHandler::DeltaUIEvent(Text name, Text action, Text type, Text location) {
  Report("uiInteraction",
         {{"UIName", name}, {"UIAction", action}, {"UIType", type}, {"UILocation", location}});
}
void AnalyticsHandler::DeltaNotEnoughVCUIEvent(Text name, Text action, Text type, Text location,
                                               Text notEnoughVirtualCurrencyReason) {
  Report("uiInteraction", {{"UIName", name},
                           {"UIAction", action},
                           {"UIType", type},
                           {"UILocation", location},
                           {"notEnoughVirtualCurrencyReason", notEnoughVirtualCurrencyReason}});
}
void AnalyticsHandler::DeltaTutorialEvent(Text tutorialName, Text tutorialType) {
  Report("tutorial", {{"tutorialName", tutorialName}, {"tutorialType", tutorialType}});
}
void AnalyticsHandler::DeltaTutorialEvent(Text tutorialName, const SaloonFacts& saloon) {
  Report(
      "tutorial",
      {{"tutorialName", tutorialName}, {"locationName", saloon.name}, {"locationUid", saloon.uid}});
}
void AnalyticsHandler::DeltaOptionsEvent(Text musicStatus, Text sfxStatus) {
  Report("options", {{"musicStatus", musicStatus}, {"sfxStatus", sfxStatus}}, ParameterSet::None);
}
void AnalyticsHandler::DeltaRateGameEvent(int rateGameResponse) {
  Report("rateGame", {{"rateGameResponse", rateGameResponse}});
}

// Economy, shop, offers and promotions.

void AnalyticsHandler::DeltaEconomyBalanceEvent(Text virtualCurrencyType,
                                                Text economyTransactionType,
                                                int64_t economyTransaction) {
  if (UserGameInfo::Instance().IsInTutorial()) return;
  Report("economyBalance", {{"virtualCurrencyType", virtualCurrencyType},
                            {"economyTransactionType", economyTransactionType},
                            {"economyTransaction", economyTransaction}});
}
void AnalyticsHandler::DeltaItemBought(Text itemType, Text itemName, Text characterGender,
                                       int64_t itemId, int64_t itemAmount,
                                       int64_t itemBoughtVirtualCurrencyAmount,
                                       Text itemBoughtVirtualCurrencyName,
                                       Text itemBoughtVirtualCurrencyType, bool isSale) {
  Report("itemBought", {{"itemAmount", itemAmount},
                        {"itemType", itemType},
                        {"itemName", itemName},
                        {"characterGender", characterGender},
                        {"itemId", itemId},
                        {"itemBoughtVirtualCurrencyAmount", itemBoughtVirtualCurrencyAmount},
                        {"itemBoughtVirtualCurrencyName", itemBoughtVirtualCurrencyName},
                        {"itemBoughtVirtualCurrencyType", itemBoughtVirtualCurrencyType},
                        {"isSale", isSale}});
}
void AnalyticsHandler::DeltaItemCollected(Text itemCollectedSource, Text itemType, Text itemName,
                                          Text characterGender, int64_t itemId, int64_t itemAmount,
                                          int64_t itemBoughtVirtualCurrencyAmount,
                                          Text itemBoughtVirtualCurrencyName,
                                          Text itemBoughtVirtualCurrencyType, bool isSale) {
  Report("itemCollected", {{"itemCollectedSource", itemCollectedSource},
                           {"itemAmount", itemAmount},
                           {"itemType", itemType},
                           {"itemName", itemName},
                           {"characterGender", characterGender},
                           {"itemId", itemId},
                           {"itemBoughtVirtualCurrencyAmount", itemBoughtVirtualCurrencyAmount},
                           {"itemBoughtVirtualCurrencyName", itemBoughtVirtualCurrencyName},
                           {"itemBoughtVirtualCurrencyType", itemBoughtVirtualCurrencyType},
                           {"isSale", isSale}});
}
void AnalyticsHandler::DeltaOfferEvent(Text offerType, Text offerName, Text offerAction,
                                       int64_t offerTimeLeft, int64_t offerId) {
  Report("offerEvent", {{"offerType", offerType},
                        {"offerName", offerName},
                        {"offerId", offerId},
                        {"offerAction", TextOrNull(offerAction)},
                        {"offerTimeLeft", PositiveOrNull(offerTimeLeft)}});
}
void AnalyticsHandler::DeltaPromoEvent(Text promoType, Text promoName, Text promoAction,
                                       Text promoFlow, int64_t promoTimeLeft) {
  Report("promoMessageEvent", {{"promoType", promoType},
                               {"promoName", promoName},
                               {"promoAction", TextOrNull(promoAction)},
                               {"promoFlow", promoFlow},
                               {"promoTimeLeft", PositiveOrNull(promoTimeLeft)}});
}
void AnalyticsHandler::DeltaClaimCouponEvent(Text couponCode) {
  Report("claimCouponEvent", {{"couponCode", couponCode}});
}
void AnalyticsHandler::DeltaShowNormalAd() { Report("showNormalAd", {{"shownAd", 1}}); }
void AnalyticsHandler::DeltaSpinBonus(int64_t bonusSpinChipsWon, bool bonusSpinJackpot,
                                      int bonusSpinProgress, double bonusSpinTimeBetweenSpin,
                                      double bonusSpinTimeTillJackpotSpin) {
  Report("bonusSpin", {{"bonusSpinChipsWon", bonusSpinChipsWon},
                       {"bonusSpinJackpot", bonusSpinJackpot},
                       {"bonusSpinProgress", bonusSpinProgress},
                       {"bonusSpinTimeBetweenSpin", bonusSpinTimeBetweenSpin},
                       {"bonusSpinTimeTillJackpotSpin", bonusSpinTimeTillJackpotSpin}});
}

// Saloons, poker tables and tournaments.

void AnalyticsHandler::DeltaUnlockSaloonEvent(const SaloonFacts& saloon) {
  ReportAtSaloon(saloon, "unlockSaloon");
}
void AnalyticsHandler::DeltaFeatureUnlocked(Text actionType, const SaloonFacts& saloon) {
  ReportAtSaloon(saloon, "featureUnlock", {{"featureUnlockAction", actionType}});
}
void AnalyticsHandler::DeltaPlayPokerEvent(const SaloonFacts& saloon, int64_t playBuyin,
                                           bool isPlayNow, int tableNumber, int privacyLevel,
                                           bool autoTopOff) {
  Report("playGame",
         {{"locationType", saloon.type},
          {"locationName", saloon.name},
          {"playBuyin", playBuyin},
          {"locationUid", saloon.uid},
          {"isPlayNow", isPlayNow},
          {"templateId", saloon.templateId},
          {"tableNumber", tableNumber},
          {"privacyLevel", privacyLevel},
          {"autoTopOff", autoTopOff}},
         ParameterSet::TeamAndDefault);
}
void AnalyticsHandler::DeltaRebuyEvent(const SaloonFacts& saloon, int64_t rebuyBuyin) {
  if (UserGameInfo::Instance().IsInTutorial()) return;
  ReportAtSaloon(saloon, "doRebuy",
                 {{"templateId", saloon.templateId}, {"rebuyBuyin", rebuyBuyin}});
}
void AnalyticsHandler::DeltaChatEvent(const SaloonFacts& saloon, Text chatMessage) {
  ReportAtSaloon(saloon, "chatEvent",
                 {{"templateId", saloon.templateId}, {"chatMessage", chatMessage}});
}
void AnalyticsHandler::DeltaMutePlayer(Text mutePlayerAction) {
  Report("mutePlayer", {{"mutePlayerAction", mutePlayerAction}});
}
void AnalyticsHandler::DeltaPrivateGameActionEvent(Text privateGameAction) {
  Report("privateGameAction", {{"privateGameAction", privateGameAction}});
}
void AnalyticsHandler::DeltaPlayerCreatedTournament(const SaloonFacts& saloon, Text gameId) {
  ReportAtSaloon(saloon, "playerCreatedTournament",
                 {{"badgeType", saloon.badge}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaTournamentFriendJoined(const SaloonFacts& saloon, Text gameId) {
  ReportAtSaloon(saloon, "playerFriendJoinedTournament",
                 {{"badgeType", saloon.badge}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaPlayerTournamentStarted(const SaloonFacts& saloon, Text gameId,
                                                    int timeWaited) {
  ReportAtSaloon(saloon, "playerTournamentStarted",
                 {{"badgeType", saloon.badge}, {"timeWaited", timeWaited}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaPlayerLeftTournament(const SaloonFacts& saloon, Text gameId,
                                                 int timeWaited, int playersWaiting) {
  ReportAtSaloon(saloon, "playerLeftTournament",
                 {{"badgeType", saloon.badge},
                  {"timeWaited", timeWaited},
                  {"gameId", gameId},
                  {"playersWaiting", playersWaiting}});
}
void AnalyticsHandler::DeltaTournamentFinished(const SaloonFacts& saloon, int tournamentFinalPlace,
                                               int tournamentDuration) {
  ReportAtSaloon(saloon, "playerTournamentFinished",
                 {{"badgeType", saloon.badge},
                  {"tournamentFinalPlace", tournamentFinalPlace},
                  {"tournamentDuration", tournamentDuration}});
}
void AnalyticsHandler::DeltaTournamentPlayAgain(const SaloonFacts& saloon, int tournamentFinalPlace,
                                                int64_t virtualCurrencyAmount) {
  ReportAtSaloon(saloon, "tournamentPlayAgain",
                 {{"badgeType", saloon.badge},
                  {"tournamentFinalPlace", tournamentFinalPlace},
                  {"virtualCurrencyAmount", virtualCurrencyAmount}});
}
void AnalyticsHandler::DeltaBadgeWonEvent(Text badgeType, int badgeLevel, Text badgeLevelName) {
  Report(
      "badgeWon",
      {{"badgeType", badgeType}, {"badgeLevel", badgeLevel}, {"badgeLevelName", badgeLevelName}});
}

// Blackjack.

void AnalyticsHandler::DeltaBJPokerEvent(const SaloonFacts& saloon) {
  if (!UserGameInfo::Instance().IsInTutorial())
    ReportAtSaloon(saloon, "playGame", {{"templateId", saloon.templateId}});
}
void AnalyticsHandler::DeltaBlackjackAction(const SaloonFacts& saloon, int64_t betAmount,
                                            Text blackjackAction) {
  ReportAtSaloon(saloon, "blackjackAction",
                 {{"templateId", saloon.templateId},
                  {"betAmount", betAmount},
                  {"blackjackAction", blackjackAction}});
}
void AnalyticsHandler::DeltaBlackjackHandResult(const SaloonFacts& saloon,
                                                Text blackjackHandResult) {
  ReportAtSaloon(saloon, "blackjackHandResult",
                 {{"templateId", saloon.templateId}, {"blackjackHandResult", blackjackHandResult}});
}

// Challenges and leaderboards.

void AnalyticsHandler::DeltaChallengeStartEvent(Text challengeType) {
  Report("challengeStartEvent", {{"challengeType", challengeType}});
}
void AnalyticsHandler::DeltaChallengeRoundEndedEvent(Text challengeType, int challengeWins,
                                                     int challengeStrikes) {
  Report("challengeRoundEnded", {{"challengeType", challengeType},
                                 {"challengeWins", challengeWins},
                                 {"challengeStrikes", challengeStrikes}});
}
void AnalyticsHandler::DeltaChallengeRewardClaimEvent(Text challengeType, int challengeWins,
                                                      int challengeStrikes,
                                                      int64_t challengeRewardChips,
                                                      int64_t challengeRewardGold,
                                                      Text challengeRewardItemName) {
  Report("challengeRewardClaimedEvent",
         {{"challengeRewardChips", challengeRewardChips},
          {"challengeRewardGold", challengeRewardGold},
          {"challengeRewardItemName", TextOrNull(challengeRewardItemName)},
          {"challengeType", challengeType},
          {"challengeWins", challengeWins},
          {"challengeStrikes", challengeStrikes}});
}
void AnalyticsHandler::DeltaLeaderboardReward(Text areaName, Text trophyType) {
  const auto flag = [&](const char* type) { return trophyType == type ? Json(1) : Json(); };
  Report("trophyWon", {{"areaName", areaName},
                       {"trophyType", trophyType},
                       {"bronzeTrophy", flag("BRONZE")},
                       {"silverTrophy", flag("SILVER")},
                       {"goldTrophy", flag("GOLD")},
                       {"platinumTrophy", flag("PLATINUM")},
                       {"diamondTrophy", flag("DIAMOND")}});
}

// Friends, referrals and sharing.

void AnalyticsHandler::DeltaInviteFriendsEvent(int friendsInvited) {
  Report("inviteFriends", {{"friendsInvited", friendsInvited}});
}
void AnalyticsHandler::DeltaShareImageEvent(Text fbPostId, Text fbPostPageId, Text fbErrorMessage,
                                            Text shareFlow) {
  Report("shareImage", {{"fbPostId", fbPostId},
                        {"fbPostPageId", fbPostPageId},
                        {"fbErrorMessage", fbErrorMessage},
                        {"shareFlow", shareFlow}});
}
void AnalyticsHandler::DeltaGiftingEvent(Text giftingType, Text virtualCurrencyType,
                                         int64_t virtualCurrencyAmount, Text virtualCurrencyName) {
  Report("gifting", {{"giftingType", giftingType},
                     {"virtualCurrencyType", virtualCurrencyType},
                     {"virtualCurrencyAmount", virtualCurrencyAmount},
                     {"virtualCurrencyName", virtualCurrencyName}});
}
void AnalyticsHandler::DeltaReferralActionEvent(Text referralActionName) {
  Report("referralAction", {{"referralActionName", referralActionName}});
}
void AnalyticsHandler::DeltaReferralClaimRewardEvent(int64_t referralChipsClaimed,
                                                     int referralAchievementLevel) {
  Report("referralClaimReward", {{"referralChipsClaimed", referralChipsClaimed},
                                 {"referralAchievementLevel", referralAchievementLevel}});
}
void AnalyticsHandler::DeltaReportPlayer(Text reportReason, int64_t reportedUserId) {
  Report("reportPlayer", {{"reportReason", reportReason}, {"reportedUserId", reportedUserId}});
}

// Teams.

void AnalyticsHandler::DeltaCreateTeam() { Report("createTeam", {}, ParameterSet::TeamAndDefault); }
void AnalyticsHandler::DeltaJoinTeam(Text joinTeamType) {
  Report("joinTeam", {{"joinTeamType", joinTeamType}}, ParameterSet::TeamAndDefault);
}
void AnalyticsHandler::DeltaLeaveTeam() { Report("leaveTeam", {}, ParameterSet::TeamAndDefault); }
void AnalyticsHandler::DeltaTeamKick() { Report("teamKick", {}, ParameterSet::TeamAndDefault); }
void AnalyticsHandler::DeltaTeamRankChange(int rankFrom, int rankTo) {
  Report("teamRankChange", {{"teamRankChangeFrom", rankFrom}, {"teamRankChangeTo", rankTo}},
         ParameterSet::TeamAndDefault);
}
void AnalyticsHandler::DeltaTeamInvite(Text teamInviteAction, bool isInvitingPlayerInTeam,
                                       Text teamInviteFailedReason) {
  Report("teamInvite",
         {{"isInvitingPlayerInTeam", int(isInvitingPlayerInTeam)},
          {"teamInviteAction", teamInviteAction},
          {"teamInviteFailedReason", TextOrNull(teamInviteFailedReason)}},
         ParameterSet::TeamAndDefault);
}
void AnalyticsHandler::DeltaChallengeRewardClaimed(int64_t teamChallengeId) {
  Report("teamChallengeRewardClaimed", {{"teamChallengeId", teamChallengeId}},
         ParameterSet::TeamAndDefault);
}
