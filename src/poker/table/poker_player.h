#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "poker/table/consumable_data.h"
#include "poker/table/poker_card.h"

/// A player at a poker table, as its room describes him. -1, "UNKNOWN" and "" mark what the room
/// did not tell.
struct PokerPlayer {
  enum class Action {  // what a player decides, and what the server reports of him
    NONE,
    SMALLBLIND,
    BIGBLIND,
    CALL,
    RAISE,
    FOLD,
    SHOWCARDS,
    HIDECARDS,
    ISBACK,
    LEAVE,
    XPDOUBLER,
    BUSTBOMB,
    REBUY,
    EXITROOM
  };
  enum class Gender { UNKNOWN, MALE, FEMALE };
  enum class Emote { GOTLUCKY, WELLPLAYED, NICEHAND, GOODBLUFF, HOWDY, THANKS, SORRY };

  PokerPlayer() = default;
  explicit PokerPlayer(const Json& record) { ParseDict(record); }
  void ParseDict(const Json& record);

  // Who he is.
  int64_t phpId = -1;  // at the table
  int64_t userId = -1;
  int64_t playerDsvId = -1;  // of his account, for friends and profiles
  std::string playerName = "UNKNOWN";
  std::string playerNickname = "UNKNOWN";
  std::string playerFirstName = "UNKNOWN";
  std::string playerLastName = "UNKNOWN";
  std::string playerEmail = "UNKNOWN";
  std::string playerGender = "UNKNOWN";
  std::string facebookId = "UNKNOWN";
  std::string avatarUrl;
  int playerLevel = -1;
  bool isBot = false;
  bool isElite = false;

  // His seat, as the server counts.
  int seatIndex = -1;
  int seatId = -1;
  std::string gameType = "UNKNOWN";
  std::string type = "UNKNOWN";
  int level = -1;
  bool hasCards = false;
  bool isAway = false;
  bool isInRebuyMode = false;
  std::vector<PokerCard> playerCards;

  // His money.
  int64_t chips = -1;      // on the table
  int64_t chipsBank = -1;  // at home
  int64_t chipsDeducted = -1;
  int64_t handBetAmount = 0;
  int64_t chipsBroughtToTable = 0;
  int64_t autoTopoffBank = 0;

  // His looks.
  int64_t playerHatId = -1;
  int64_t playerShirtId = -1;
  int64_t playerPinId = -1;
  std::vector<std::string> playerEmotions;
  std::vector<ConsumableData> consumables;

  Json playerData;
  Json playerLooks;
  Json badgeData;
};

/// The players of a room's list. One whose record lacks his data is left out, with an error line.
std::vector<PokerPlayer> ReadPlayers(const Json& records);
