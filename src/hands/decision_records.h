#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "hands/poker_player_info.h"

// Records for the decisions of a computer opponent.

struct RaisedInfo {
  int timesRaisedInTurn = 0;
  int timesRaised = 0;
};
struct AmountRaisedInfo {
  int timesRaisedInTurn = 1;
  int timesRaised = 3;
};
struct PokerTurnObject {
  int playersRaised = 0;
};

/// The situation in which a decision is made.
struct GeneralInfoObject {
  int64_t bigBlindBet = 0;
  int64_t toCall = 0;
  int64_t toSpend = 0;
  int64_t blindAmountToCall = 0;

  int playersRaisedInTurn = 0;
  int playersTotal = 0;
  int playersStillPlaying = 0;
  int playersAmount_aHead = 0;
  int playersAmountBeforeMe = 0;

  int64_t ownTurnBet = 0;
  int64_t ownTotalRoundBet = 0;
  int64_t inAfterCall = 0;
  int64_t ownTotalValueOnTable = 0;
  int64_t totalTableBet = 0;
  int64_t profitOnTable = 0;
  float investPerc = 0;
  float percToCall = 0;
  int raisedThisTurn = 0;

  double ranking_baToCall = 0;
  double ranking_position = 0;
  double ranking_stillPlaying = 0;
  double ranking_alreadyEnoughIn = 0;
  double ranking_alreadyRaised = 0;
  double ranking_state = 0;
  double ranking_history_raise = 0;
  float steamyInflPerc = 0;
  double raiseRankingBase = 0;
  double decideToRaiseRanking = 0;
  double decideToRaiseAim = 0;

  /// Returns a ranking or the aim by its name; 0 for all other fields, including
  /// "ranking_alreadyRaised".
  double GetValue(std::string_view varName) const;
};

struct MoodTypes {
  static constexpr std::string_view UNDEFINED = "undefined";
  static constexpr std::string_view STEAMY = "steamy";
  static constexpr std::string_view NERVOUS = "nervous";
};
struct PlayerBehavior {
  double irritation = 0;
  double onFire = 0;
  double nervous = 0;
  double altIrritation = 0;
};
struct PlayerDataVO {
  int seat = 0;
  int chipAmount = 0;
  int level = 0;
  std::string charName;
  std::string moodName;
};

namespace Hands {
struct PlayerAction {
  bool slowPlay = false;
  std::string bluff = "goodFuture";
};
}  // namespace Hands

struct PlayerDecideVO {
  PokerAction action;
  int64_t addChips;
};
