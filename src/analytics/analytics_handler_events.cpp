#include "analytics/analytics_handler.h"
#include "analytics/saloon_facts.h"
#include "core/q_config.h"
#include "net/user_game_info.h"

// Each event has a function. Its arguments are in the order that suits the callers, its parameters
// in the order that the services expect.

namespace {
Json NotEmpty(const std::string& text) { return text.empty() ? Json() : Json(text); }
template <class T>
Json AboveZero(T number) {
  return number > 0 ? Json(number) : Json();
}
bool IsNew() { return UserGameInfo::Instance().isNew(); }
}  // namespace

void AnalyticsHandler::Tell(const char* event, const Parameters& parameters, Sets sets) {
  Json all = Json::Object();
  if (sets == Sets::TeamAndDefault) OnTellTeam(all, true);
  for (const auto& [name, value] : parameters)
    if (value) all.Put(name, value);
  RecordEvent(event, all, sets != Sets::None);
}
void AnalyticsHandler::TellOf(const SaloonFacts& saloon, const char* event, Parameters parameters) {
  const Parameters facts{
      {"locationType", saloon.type}, {"locationName", saloon.name}, {"locationUid", saloon.uid}};
  parameters.insert(parameters.begin(), facts.begin(), facts.end());
  Tell(event, parameters);
}

// Application, screens and navigation.

void AnalyticsHandler::DeltaApplicationEvent(Text appAction, Text appActionType) {
  Tell("applicationAction", {{"appAction", appAction}, {"appActionType", appActionType}});
}
void AnalyticsHandler::DeltaLoadingContent(Text loadingType, int loadingTime,
                                           bool loadingAllContent) {
  Tell("loading",
       {{"loadingType", loadingType},
        {"loadingTime", AboveZero(loadingTime)},
        {"loadingAllContent", loadingAllContent},
        {"isNewUser", IsNew()}},
       Sets::None);
}
void AnalyticsHandler::DeltaLoadingSingleFile(Text loadingType, int loadingTime,
                                              Text loadingFileName, bool loadingFromCache) {
  Tell("loading",
       {{"loadingType", loadingType},
        {"loadingTime", AboveZero(loadingTime)},
        {"loadingFileName", loadingFileName},
        {"loadingFromCache", loadingFromCache},
        {"isNewUser", IsNew()}},
       Sets::None);
}
void AnalyticsHandler::DeltaConnectionHandelingEvent(Text connectionStatus, Text connectionType,
                                                     Text connectionError,
                                                     float connectionRecoveryTime,
                                                     Text lastServiceCalled) {
  Tell("connectionHandeling",
       {{"connectionStatus", connectionStatus},
        {"connectionType", connectionType},
        {"connectionError", NotEmpty(connectionError)},
        {"lastServiceCalled", NotEmpty(lastServiceCalled)},
        {"connectionRecoveryTime", AboveZero(double(connectionRecoveryTime))}});
}
void AnalyticsHandler::DeltaNavigationEvent(Text navigateFrom, Text navigateTo, Text navigationType,
                                            Text lockedStatus) {
  Tell("navigationEvent", {{"navigateFrom", navigateFrom},
                           {"navigateTo", navigateTo},
                           {"navigationType", navigationType},
                           {"lockedStatus", lockedStatus}});
}
void AnalyticsHandler::DeltaScreenEvent(Text screenName, Text screenType) {
  Tell("showScreen", {{"screenName", screenName}, {"screenType", screenType}}, Sets::None);
}
void AnalyticsHandler::DeltaUIEvent(Text name, Text action, Text type, Text location) {
  Tell("uiInteraction",
       {{"UIName", name}, {"UIAction", action}, {"UIType", type}, {"UILocation", location}});
}
void AnalyticsHandler::DeltaNotEnoughVCUIEvent(Text name, Text action, Text type, Text location,
                                               Text notEnoughVirtualCurrencyReason) {
  Tell("uiInteraction", {{"UIName", name},
                         {"UIAction", action},
                         {"UIType", type},
                         {"UILocation", location},
                         {"notEnoughVirtualCurrencyReason", notEnoughVirtualCurrencyReason}});
}
void AnalyticsHandler::DeltaTutorialEvent(Text tutorialName, Text tutorialType) {
  Tell("tutorial", {{"tutorialName", tutorialName}, {"tutorialType", tutorialType}});
}
void AnalyticsHandler::DeltaTutorialEvent(Text tutorialName, const SaloonFacts& saloon) {
  Tell(
      "tutorial",
      {{"tutorialName", tutorialName}, {"locationName", saloon.name}, {"locationUid", saloon.uid}});
}
void AnalyticsHandler::DeltaOptionsEvent(Text musicStatus, Text sfxStatus) {
  Tell("options", {{"musicStatus", musicStatus}, {"sfxStatus", sfxStatus}}, Sets::None);
}
void AnalyticsHandler::DeltaRateGameEvent(int rateGameResponse) {
  Tell("rateGame", {{"rateGameResponse", rateGameResponse}});
}

// Economy, shop, offers and promotions.

void AnalyticsHandler::DeltaEconomyBalanceEvent(Text virtualCurrencyType,
                                                Text economyTransactionType,
                                                int64_t economyTransaction) {
  if (UserGameInfo::Instance().IsInTutorial()) return;
  Tell("economyBalance", {{"virtualCurrencyType", virtualCurrencyType},
                          {"economyTransactionType", economyTransactionType},
                          {"economyTransaction", economyTransaction}});
}
void AnalyticsHandler::DeltaItemBought(Text itemType, Text itemName, Text characterGender,
                                       int64_t itemId, int64_t itemAmount,
                                       int64_t itemBoughtVirtualCurrencyAmount,
                                       Text itemBoughtVirtualCurrencyName,
                                       Text itemBoughtVirtualCurrencyType, bool isSale) {
  Tell("itemBought", {{"itemAmount", itemAmount},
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
  Tell("itemCollected", {{"itemCollectedSource", itemCollectedSource},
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
  Tell("offerEvent", {{"offerType", offerType},
                      {"offerName", offerName},
                      {"offerId", offerId},
                      {"offerAction", NotEmpty(offerAction)},
                      {"offerTimeLeft", AboveZero(offerTimeLeft)}});
}
void AnalyticsHandler::DeltaPromoEvent(Text promoType, Text promoName, Text promoAction,
                                       Text promoFlow, int64_t promoTimeLeft) {
  Tell("promoMessageEvent", {{"promoType", promoType},
                             {"promoName", promoName},
                             {"promoAction", NotEmpty(promoAction)},
                             {"promoFlow", promoFlow},
                             {"promoTimeLeft", AboveZero(promoTimeLeft)}});
}
void AnalyticsHandler::DeltaClaimCouponEvent(Text couponCode) {
  Tell("claimCouponEvent", {{"couponCode", couponCode}});
}
void AnalyticsHandler::DeltaShowNormalAd() { Tell("showNormalAd", {{"shownAd", 1}}); }
void AnalyticsHandler::DeltaSpinBonus(int64_t bonusSpinChipsWon, bool bonusSpinJackpot,
                                      int bonusSpinProgress, double bonusSpinTimeBetweenSpin,
                                      double bonusSpinTimeTillJackpotSpin) {
  Tell("bonusSpin", {{"bonusSpinChipsWon", bonusSpinChipsWon},
                     {"bonusSpinJackpot", bonusSpinJackpot},
                     {"bonusSpinProgress", bonusSpinProgress},
                     {"bonusSpinTimeBetweenSpin", bonusSpinTimeBetweenSpin},
                     {"bonusSpinTimeTillJackpotSpin", bonusSpinTimeTillJackpotSpin}});
}

// Saloons, poker tables and tournaments.

void AnalyticsHandler::DeltaUnlockSaloonEvent(const SaloonFacts& saloon) {
  TellOf(saloon, "unlockSaloon");
}
void AnalyticsHandler::DeltaFeatureUnlocked(Text actionType, const SaloonFacts& saloon) {
  TellOf(saloon, "featureUnlock", {{"featureUnlockAction", actionType}});
}
void AnalyticsHandler::DeltaPlayPokerEvent(const SaloonFacts& saloon, int64_t playBuyin,
                                           bool isPlayNow, int tableNumber, int privacyLevel,
                                           bool autoTopOff) {
  Tell("playGame",
       {{"locationType", saloon.type},
        {"locationName", saloon.name},
        {"playBuyin", playBuyin},
        {"locationUid", saloon.uid},
        {"isPlayNow", isPlayNow},
        {"templateId", saloon.templateId},
        {"tableNumber", tableNumber},
        {"privacyLevel", privacyLevel},
        {"autoTopOff", autoTopOff}},
       Sets::TeamAndDefault);
}
void AnalyticsHandler::DeltaRebuyEvent(const SaloonFacts& saloon, int64_t rebuyBuyin) {
  if (UserGameInfo::Instance().IsInTutorial()) return;
  TellOf(saloon, "doRebuy", {{"templateId", saloon.templateId}, {"rebuyBuyin", rebuyBuyin}});
}
void AnalyticsHandler::DeltaChatEvent(const SaloonFacts& saloon, Text chatMessage) {
  TellOf(saloon, "chatEvent", {{"templateId", saloon.templateId}, {"chatMessage", chatMessage}});
}
void AnalyticsHandler::DeltaMutePlayer(Text mutePlayerAction) {
  Tell("mutePlayer", {{"mutePlayerAction", mutePlayerAction}});
}
void AnalyticsHandler::DeltaPrivateGameActionEvent(Text privateGameAction) {
  Tell("privateGameAction", {{"privateGameAction", privateGameAction}});
}
void AnalyticsHandler::DeltaPlayerCreatedTournament(const SaloonFacts& saloon, Text gameId) {
  TellOf(saloon, "playerCreatedTournament", {{"badgeType", saloon.badge}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaTournamentFriendJoined(const SaloonFacts& saloon, Text gameId) {
  TellOf(saloon, "playerFriendJoinedTournament", {{"badgeType", saloon.badge}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaPlayerTournamentStarted(const SaloonFacts& saloon, Text gameId,
                                                    int timeWaited) {
  TellOf(saloon, "playerTournamentStarted",
         {{"badgeType", saloon.badge}, {"timeWaited", timeWaited}, {"gameId", gameId}});
}
void AnalyticsHandler::DeltaPlayerLeftTournament(const SaloonFacts& saloon, Text gameId,
                                                 int timeWaited, int playersWaiting) {
  TellOf(saloon, "playerLeftTournament",
         {{"badgeType", saloon.badge},
          {"timeWaited", timeWaited},
          {"gameId", gameId},
          {"playersWaiting", playersWaiting}});
}
void AnalyticsHandler::DeltaTournamentFinished(const SaloonFacts& saloon, int tournamentFinalPlace,
                                               int tournamentDuration) {
  TellOf(saloon, "playerTournamentFinished",
         {{"badgeType", saloon.badge},
          {"tournamentFinalPlace", tournamentFinalPlace},
          {"tournamentDuration", tournamentDuration}});
}
void AnalyticsHandler::DeltaTournamentPlayAgain(const SaloonFacts& saloon, int tournamentFinalPlace,
                                                int64_t virtualCurrencyAmount) {
  TellOf(saloon, "tournamentPlayAgain",
         {{"badgeType", saloon.badge},
          {"tournamentFinalPlace", tournamentFinalPlace},
          {"virtualCurrencyAmount", virtualCurrencyAmount}});
}
void AnalyticsHandler::DeltaBadgeWonEvent(Text badgeType, int badgeLevel, Text badgeLevelName) {
  Tell("badgeWon",
       {{"badgeType", badgeType}, {"badgeLevel", badgeLevel}, {"badgeLevelName", badgeLevelName}});
}

// Blackjack.

void AnalyticsHandler::DeltaBJPokerEvent(const SaloonFacts& saloon) {
  if (!UserGameInfo::Instance().IsInTutorial())
    TellOf(saloon, "playGame", {{"templateId", saloon.templateId}});
}
void AnalyticsHandler::DeltaBlackjackAction(const SaloonFacts& saloon, int64_t betAmount,
                                            Text blackjackAction) {
  TellOf(saloon, "blackjackAction",
         {{"templateId", saloon.templateId},
          {"betAmount", betAmount},
          {"blackjackAction", blackjackAction}});
}
void AnalyticsHandler::DeltaBlackjackHandResult(const SaloonFacts& saloon,
                                                Text blackjackHandResult) {
  TellOf(saloon, "blackjackHandResult",
         {{"templateId", saloon.templateId}, {"blackjackHandResult", blackjackHandResult}});
}

// Challenges and leaderboards.

void AnalyticsHandler::DeltaChallengeStartEvent(Text challengeType) {
  Tell("challengeStartEvent", {{"challengeType", challengeType}});
}
void AnalyticsHandler::DeltaChallengeRoundEndedEvent(Text challengeType, int challengeWins,
                                                     int challengeStrikes) {
  Tell("challengeRoundEnded", {{"challengeType", challengeType},
                               {"challengeWins", challengeWins},
                               {"challengeStrikes", challengeStrikes}});
}
void AnalyticsHandler::DeltaChallengeRewardClaimEvent(Text challengeType, int challengeWins,
                                                      int challengeStrikes,
                                                      int64_t challengeRewardChips,
                                                      int64_t challengeRewardGold,
                                                      Text challengeRewardItemName) {
  Tell("challengeRewardClaimedEvent",
       {{"challengeRewardChips", challengeRewardChips},
        {"challengeRewardGold", challengeRewardGold},
        {"challengeRewardItemName", NotEmpty(challengeRewardItemName)},
        {"challengeType", challengeType},
        {"challengeWins", challengeWins},
        {"challengeStrikes", challengeStrikes}});
}
void AnalyticsHandler::DeltaLeaderboardReward(Text areaName, Text trophyType) {
  const auto flag = [&](const char* type) { return trophyType == type ? Json(1) : Json(); };
  Tell("trophyWon", {{"areaName", areaName},
                     {"trophyType", trophyType},
                     {"bronzeTrophy", flag("BRONZE")},
                     {"silverTrophy", flag("SILVER")},
                     {"goldTrophy", flag("GOLD")},
                     {"platinumTrophy", flag("PLATINUM")},
                     {"diamondTrophy", flag("DIAMOND")}});
}

// Friends, referrals and sharing.

void AnalyticsHandler::DeltaInviteFriendsEvent(int friendsInvited) {
  Tell("inviteFriends", {{"friendsInvited", friendsInvited}});
}
void AnalyticsHandler::DeltaShareImageEvent(Text fbPostId, Text fbPostPageId, Text fbErrorMessage,
                                            Text shareFlow) {
  Tell("shareImage", {{"fbPostId", fbPostId},
                      {"fbPostPageId", fbPostPageId},
                      {"fbErrorMessage", fbErrorMessage},
                      {"shareFlow", shareFlow}});
}
void AnalyticsHandler::DeltaGiftingEvent(Text giftingType, Text virtualCurrencyType,
                                         int64_t virtualCurrencyAmount, Text virtualCurrencyName) {
  Tell("gifting", {{"giftingType", giftingType},
                   {"virtualCurrencyType", virtualCurrencyType},
                   {"virtualCurrencyAmount", virtualCurrencyAmount},
                   {"virtualCurrencyName", virtualCurrencyName}});
}
void AnalyticsHandler::DeltaReferralActionEvent(Text referralActionName) {
  Tell("referralAction", {{"referralActionName", referralActionName}});
}
void AnalyticsHandler::DeltaReferralClaimRewardEvent(int64_t referralChipsClaimed,
                                                     int referralAchievementLevel) {
  Tell("referralClaimReward", {{"referralChipsClaimed", referralChipsClaimed},
                               {"referralAchievementLevel", referralAchievementLevel}});
}
void AnalyticsHandler::DeltaReportPlayer(Text reportReason, int64_t reportedUserId) {
  Tell("reportPlayer", {{"reportReason", reportReason}, {"reportedUserId", reportedUserId}});
}

// Teams.

void AnalyticsHandler::DeltaCreateTeam() { Tell("createTeam", {}, Sets::TeamAndDefault); }
void AnalyticsHandler::DeltaJoinTeam(Text joinTeamType) {
  Tell("joinTeam", {{"joinTeamType", joinTeamType}}, Sets::TeamAndDefault);
}
void AnalyticsHandler::DeltaLeaveTeam() { Tell("leaveTeam", {}, Sets::TeamAndDefault); }
void AnalyticsHandler::DeltaTeamKick() { Tell("teamKick", {}, Sets::TeamAndDefault); }
void AnalyticsHandler::DeltaTeamRankChange(int rankFrom, int rankTo) {
  Tell("teamRankChange", {{"teamRankChangeFrom", rankFrom}, {"teamRankChangeTo", rankTo}},
       Sets::TeamAndDefault);
}
void AnalyticsHandler::DeltaTeamInvite(Text teamInviteAction, bool isInvitingPlayerInTeam,
                                       Text teamInviteFailedReason) {
  Tell("teamInvite",
       {{"isInvitingPlayerInTeam", int(isInvitingPlayerInTeam)},
        {"teamInviteAction", teamInviteAction},
        {"teamInviteFailedReason", NotEmpty(teamInviteFailedReason)}},
       Sets::TeamAndDefault);
}
void AnalyticsHandler::DeltaChallengeRewardClaimed(int64_t teamChallengeId) {
  Tell("teamChallengeRewardClaimed", {{"teamChallengeId", teamChallengeId}}, Sets::TeamAndDefault);
}
