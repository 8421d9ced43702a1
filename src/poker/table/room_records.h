#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"
#include "poker/table/poker_player.h"

// The state of a poker table when the player enters the room. In all records of a room's messages,
// -1 and "UNKNOWN" mean that the room didn't send the value, and seats have the server's numbers.

/// The message "TurnStart": a player's turn begins.
struct PokerTurnStartData {
  PokerTurnStartData() = default;
  explicit PokerTurnStartData(const Json& payload);

  int index = -1;  // the player's seat
  std::string name = "UNKNOWN";
  int turnTime = 0;  // seconds
  int64_t chipAmount = 0;
  int64_t potAmount = 0;
  int64_t betAmount = 0;
  int64_t costCall = 0;
  int64_t minRaise = 0, maxRaise = 0;  // including the call
  int64_t raiseSteps = 0;              // the slider's step
};

/// The message "initRoom": the state of the whole table.
struct PokerRoomData {
  PokerRoomData() = default;
  explicit PokerRoomData(const Json& payload);

  Json roomData;  // empty if the message is damaged: then all other fields keep their defaults
  std::string name = "UNKNOWN";
  std::string dealVersion = "v2";  // "v1": cards are dealt slowly
  bool isTutorialGame = false;
  bool tourneyStarted = false;
  int64_t spinAndPlayPrize = 0;
  int64_t rematchCost = 0;

  // The seats.
  int seats = -1;
  int seatIndex = -1;  // the local player's
  std::vector<PokerPlayer> playerData;
  std::vector<PokerPlayer> playersToSetOnTable;
  bool hasCards = false;  // of the last player in playerData

  // The running hand.
  int dealer = -1;
  int64_t smallBlind = -1, bigBlind = -1;
  int64_t handBetAmount = 0;
  int64_t potSize = 0;
  int roundsStarted = 0;
  std::vector<PokerCard> tableCards;
  int setPlayerInTurnIndex = 0;
  int setPlayerInTurnTime = 0;  // milliseconds left
  std::optional<PokerTurnStartData> turnData;
};
