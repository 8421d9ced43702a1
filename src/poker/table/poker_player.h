#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "poker/table/consumable_data.h"
#include "poker/table/poker_card.h"

/// A player at a poker table, as the room describes them. -1, "UNKNOWN" and "" mean that the room
/// didn't send the value.
struct PokerPlayer {
  enum class Action {  // sent by the client as a decision, and by the server as a report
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

  // Identity.
  int64_t phpId = -1;  // identifies the player at the table
  int64_t userId = -1;
  int64_t playerDsvId = -1;  // the account's id, for friends and profiles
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

  // The seat, with the server's numbers.
  int seatIndex = -1;
  int seatId = -1;
  std::string gameType = "UNKNOWN";
  std::string type = "UNKNOWN";
  int level = -1;
  bool hasCards = false;
  bool isAway = false;
  bool isInRebuyMode = false;
  std::vector<PokerCard> playerCards;

  // Chips.
  int64_t chips = -1;      // on the table
  int64_t chipsBank = -1;  // in the player's account
  int64_t chipsDeducted = -1;
  int64_t handBetAmount = 0;
  int64_t chipsBroughtToTable = 0;
  int64_t autoTopoffBank = 0;

  // Looks.
  int64_t playerHatId = -1;
  int64_t playerShirtId = -1;
  int64_t playerPinId = -1;
  std::vector<std::string> playerEmotions;
  std::vector<ConsumableData> consumables;

  Json playerData;
  Json playerLooks;
  Json badgeData;
};

/// Reads a room's list of players. Records without "playerData" are logged and skipped.
std::vector<PokerPlayer> ReadPlayers(const Json& records);
