#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/reply.h"
#include "engine/data/json.h"
#include "engine/scene/manager.h"

struct ErrorMessageObject;
struct PaidPackage;
struct SaloonFacts;

/// Tells the analytics services what happens in the game. Every event of every room is an operation
/// here; before Init() all of them are dropped. What it is told never throws into its caller.
class AnalyticsHandler : public Manager<AnalyticsHandler> {
 public:
  using Text = const std::string&;

  static constexpr const char* GOLD_CURRENCY_NAME = "gold";
  static constexpr const char* CHIPS_CURRENCY_NAME = "chips";

  /// Starts the services and asks what experiments change for this player. Calls back once, in a
  /// later frame, with whether they had an answer.
  void Init(Reply<bool> onComplete);
  Json getEngagementData() const;  // that answer, each value as text
  std::string GetDeltaSessionID() const;

  /// Tells an event. The default parameters say who the player is and how far he has come.
  void RecordEvent(const std::string& name, Json parameters, bool addDefaultParameters = false);
  static std::string GetDeltaTimeStampFromUnixTime(int64_t unixTime);  // "1970-01-01 00:00:00.000"

  void LogGoogleUserScreen(Text screen);  // the player sees another one
  void AppsflyerCheck3DRetention(int64_t accountCreationDate);
  void AppsflyerCheckFirstDayRetention3thLogin(int64_t accountCreationDate, int sessionCount);
  void TrackPurchase(const PaidPackage& purchase);
  /// Rooms add what they know of the player's team to the parameters: its id, and all the rest
  /// where an event is about it.
  Event<Json, bool> OnTellTeam;

  // The game itself, its screens and ways.
  void DeltaApplicationEvent(Text appAction, Text appActionType);
  void DeltaLoadingContent(Text loadingType, int loadingTime, bool loadingAllContent);
  void DeltaLoadingSingleFile(Text loadingType, int loadingTime, Text loadingFileName,
                              bool loadingFromCache);
  void DeltaConnectionHandelingEvent(Text connectionStatus, Text connectionType,
                                     Text connectionError, float connectionRecoveryTime,
                                     Text lastServiceCalled);
  void DeltaNavigationEvent(Text navigateFrom, Text navigateTo, Text navigationType,
                            Text lockedStatus);
  void DeltaScreenEvent(Text screenName, Text screenType);
  void DeltaUIEvent(Text name, Text action, Text type, Text location);
  void DeltaNotEnoughVCUIEvent(Text name, Text action, Text type, Text location,
                               Text notEnoughVirtualCurrencyReason);
  void DeltaTutorialEvent(Text tutorialName, Text tutorialType);
  void DeltaTutorialEvent(Text tutorialName, const SaloonFacts& saloon);
  void DeltaOptionsEvent(Text musicStatus, Text sfxStatus);
  void DeltaRateGameEvent(int rateGameResponse);

  // Economy, shop, offers and promotions.
  void DeltaEconomyBalanceEvent(Text virtualCurrencyType, Text economyTransactionType,
                                int64_t economyTransaction);  // below 0: spent
  void DeltaItemBought(Text itemType, Text itemName, Text characterGender, int64_t itemId,
                       int64_t itemAmount, int64_t itemBoughtVirtualCurrencyAmount,
                       Text itemBoughtVirtualCurrencyName, Text itemBoughtVirtualCurrencyType,
                       bool isSale);
  void DeltaItemCollected(Text itemCollectedSource, Text itemType, Text itemName,
                          Text characterGender, int64_t itemId, int64_t itemAmount,
                          int64_t itemBoughtVirtualCurrencyAmount,
                          Text itemBoughtVirtualCurrencyName, Text itemBoughtVirtualCurrencyType,
                          bool isSale);
  void DeltaOfferEvent(Text offerType, Text offerName, Text offerAction, int64_t offerTimeLeft,
                       int64_t offerId);
  struct RevengeSpot {
    int64_t pricePoint = 0;
    std::string packageName{};
  };
  using RevengeSpots = std::array<RevengeSpot, 3>;
  void DeltaRevengeActionEvent(Text actionName, const RevengeSpots& spots);
  void DeltaRevengePurchaseActionEvent(Text actionName, const RevengeSpots& spots, bool isSale,
                                       Text packageName, Text sku);
  void DeltaPromoEvent(Text promoType, Text promoName, Text promoAction, Text promoFlow,
                       int64_t promoTimeLeft);
  void DeltaClaimCouponEvent(Text couponCode);
  void DeltaShowNormalAd();
  void DeltaSpinBonus(int64_t bonusSpinChipsWon, bool bonusSpinJackpot, int bonusSpinProgress,
                      double bonusSpinTimeBetweenSpin, double bonusSpinTimeTillJackpotSpin);

  // Saloons, poker tables and tournaments.
  void DeltaUnlockSaloonEvent(const SaloonFacts& saloon);
  void DeltaFeatureUnlocked(Text actionType, const SaloonFacts& saloon);
  void DeltaPlayPokerEvent(const SaloonFacts& saloon, int64_t playBuyin, bool isPlayNow,
                           int tableNumber, int privacyLevel, bool autoTopOff);
  void DeltaRebuyEvent(const SaloonFacts& saloon, int64_t rebuyBuyin);
  void DeltaChatEvent(const SaloonFacts& saloon, Text chatMessage);
  void DeltaMutePlayer(Text mutePlayerAction);
  void DeltaPrivateGameActionEvent(Text privateGameAction);
  void DeltaPlayerCreatedTournament(const SaloonFacts& saloon, Text gameId);
  void DeltaTournamentFriendJoined(const SaloonFacts& saloon, Text gameId);
  void DeltaPlayerTournamentStarted(const SaloonFacts& saloon, Text gameId, int timeWaited);
  void DeltaPlayerLeftTournament(const SaloonFacts& saloon, Text gameId, int timeWaited,
                                 int playersWaiting);
  void DeltaTournamentFinished(const SaloonFacts& saloon, int tournamentFinalPlace,
                               int tournamentDuration);
  void DeltaTournamentPlayAgain(const SaloonFacts& saloon, int tournamentFinalPlace,
                                int64_t virtualCurrencyAmount);
  void DeltaBadgeWonEvent(Text badgeType, int badgeLevel, Text badgeLevelName);

  // Blackjack.
  void DeltaBJPokerEvent(const SaloonFacts& saloon);
  void DeltaBlackjackAction(const SaloonFacts& saloon, int64_t betAmount, Text blackjackAction);
  void DeltaBlackjackHandResult(const SaloonFacts& saloon, Text blackjackHandResult);

  // Challenges and leaderboards.
  void DeltaChallengeStartEvent(Text challengeType);
  void DeltaChallengeRoundEndedEvent(Text challengeType, int challengeWins, int challengeStrikes);
  void DeltaChallengeRewardClaimEvent(Text challengeType, int challengeWins, int challengeStrikes,
                                      int64_t challengeRewardChips, int64_t challengeRewardGold,
                                      Text challengeRewardItemName);
  void DeltaLeaderboardReward(Text areaName, Text trophyType);  // "GOLD"

  // Friends, referrals and sharing.
  void DeltaInviteFriendsEvent(int friendsInvited);
  void DeltaShareImageEvent(Text fbPostId, Text fbPostPageId, Text fbErrorMessage, Text shareFlow);
  void DeltaGiftingEvent(Text giftingType, Text virtualCurrencyType, int64_t virtualCurrencyAmount,
                         Text virtualCurrencyName);
  void DeltaReferralActionEvent(Text referralActionName);
  void DeltaReferralClaimRewardEvent(int64_t referralChipsClaimed, int referralAchievementLevel);
  void DeltaReportPlayer(Text reportReason, int64_t reportedUserId);

  // Teams.
  void DeltaCreateTeam();
  void DeltaJoinTeam(Text joinTeamType);
  void DeltaLeaveTeam();
  void DeltaTeamKick();
  void DeltaTeamRankChange(int rankFrom, int rankTo);
  void DeltaTeamInvite(Text teamInviteAction, bool isInvitingPlayerInTeam,
                       Text teamInviteFailedReason);
  void DeltaChallengeRewardClaimed(int64_t teamChallengeId);

 private:
  using Parameters = std::vector<std::pair<const char*, Json>>;  // without a value: left out
  enum class Sets { None, Default, TeamAndDefault };

  void OnQuit() override;

  // Its start.
  void StartWebAnalytics();
  void StartEvents();
  void StartAttribution();
  void TellNewPlayer();
  void TellAffiliate();
  void OnConversion(std::string text);
  void OnEngagement(Json answer);
  void EndInit(bool success);
  void KeepAlive();
  void OnError(ErrorMessageObject error);

  void Tell(const char* event, const Parameters& parameters, Sets sets = Sets::Default);
  /// Begins with the saloon's type, name and uid.
  void TellOf(const SaloonFacts& saloon, const char* event, Parameters parameters = {});
  static Parameters RevengeParameters(Text action, const RevengeSpots& spots);
  void AddDefaultParameters(Json& parameters) const;

  Reply<bool> onComplete_;
  Json engagement_ = Json::Object();
  bool isRecording_ = false;
  bool isWebStarted_ = false;
  bool hasPaid_ = false;  // in this run
};
