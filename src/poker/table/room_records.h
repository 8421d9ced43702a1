#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"
#include "poker/table/poker_player.h"

// How a poker table stands when the player comes in. As in all records of a room's messages, -1 and
// "UNKNOWN" mark what it did not tell, and seats are counted as the server does.

/// A player's turn begins: "TurnStart".
struct PokerTurnStartData {
  PokerTurnStartData() = default;
  explicit PokerTurnStartData(const Json& payload);

  int index = -1;  // his seat
  std::string name = "UNKNOWN";
  int turnTime = 0;  // seconds
  int64_t chipAmount = 0;
  int64_t potAmount = 0;
  int64_t betAmount = 0;
  int64_t costCall = 0;
  int64_t minRaise = 0, maxRaise = 0;  // with the call in it
  int64_t raiseSteps = 0;              // of the slider
};

/// The whole table: "initRoom".
struct PokerRoomData {
  PokerRoomData() = default;
  explicit PokerRoomData(const Json& payload);

  Json roomData;  // none when the message is damaged: then nothing else is known either
  std::string name = "UNKNOWN";
  std::string dealVersion = "v2";  // how fast cards are dealt
  bool isTutorialGame = false;
  bool tourneyStarted = false;
  int64_t spinAndPlayPrize = 0;
  int64_t rematchCost = 0;

  // The seats.
  int seats = -1;
  int seatIndex = -1;  // the local player's
  std::vector<PokerPlayer> playerData;
  std::vector<PokerPlayer> playersToSetOnTable;
  bool hasCards = false;  // the last of playerData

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
