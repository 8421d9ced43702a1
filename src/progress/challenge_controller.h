#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "net/reward_data.h"

class Location;

/// A three-strike challenge on offer.
struct ChallengeConfigData {
  int64_t challengeId = 0;
  std::string identifier;  // "rookie" or "royal"
  int64_t topPrizeChipsMinValue = 0, topPrizeChipsMaxValue = 0;
  int64_t topPrizeLeaderboardValue = 0;  // points
  int64_t admissionFee = 0;              // in gold
};

/// The possible contents of a chest: amounts with a minimum and a maximum, and the chance of a hat.
struct ChallengeChest {
  ChallengeChest() = default;
  explicit ChallengeChest(const Json& data);

  int hatWinChance = 0;  // percent
  std::vector<RewardData> rewards;
};

/// The challenge that the player has bought. It ends after twelve wins or three strikes.
struct ActiveChallengeData {
  explicit ActiveChallengeData(const Json& data);

  bool IsRunning() const { return wins < 12 && strikes < 3; }
  std::string ChestSkin(int withWins) const;

  int strikes = 0, wins = 0;
  std::string identifier;
  ChallengeChest currentReward, nextReward;  // nextReward: with one more win
};

/// Three-strike challenges. The backend counts wins and strikes; the player buys a challenge, plays
/// it and claims the reward. The table waits until the player has chosen.
class ChallengeController : public Manager<ChallengeController> {
 public:
  static constexpr const char *CHALLENGE_1 = "rookie", *CHALLENGE_2 = "royal";

  // Messages between the table and the popup.
  void OpenChallengeSelect(const Ref<Location>& location) { OnOpenPopup(location); }
  Event<Ref<Location>> OnOpenPopup;
  void PlayChallenge();
  Event<> OnChallengePlay;
  void ChallengePopupClosed() { OnChallengeClosed(); }
  Event<> OnChallengeClosed;

  // Calls to the backend; each returns its id for WhenAnswered.
  int FetchChallengeData();
  int ChallengeSelected(const ChallengeConfigData& config);
  int ClaimReward();
  Event<> OnChallengeDataReceived;  // raised when an answer has changed the data below

  /// Returns null if the challenge isn't offered. An offer keeps its first admission fee until the
  /// game restarts.
  const ChallengeConfigData* GetChallengeConfigDataByIdentifier(
      const std::string& identifier) const;
  std::optional<ActiveChallengeData> activeChallenge;
  std::vector<RewardData> rewards;  // the rewards claimed last

 private:
  void OnCreate() override;
  void ParseChallengeInfo(const Json& reply);
  void ParseActiveChallengeData(const Json& reply);
  void ChallengeDataReceived(Json reply);
  void ChallengeAdmissionResponse(Json reply);
  void RewardClaimedDataReceived(Json reply);
  void PayAdmission();
  void WriteDeltaEventForChallegeRoundEnded();

  std::vector<ChallengeConfigData> availableChallenges_;
  std::map<std::string, int> pendingPurchases_;  // ids of the calls, by the challenge's identifier
  int lastClaimCall_ = -1;                       // the last call that claims a reward
  bool challengeGameStarted_ = false;            // analytics don't know yet how the game ended
};
