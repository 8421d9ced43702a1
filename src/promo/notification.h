#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "net/lb_player_data.h"

/// The types of messages, by the backend's names.
struct NotificationTypes {
  static constexpr const char* REQUEST = "req";  // several new messages at once; made by the client
  static constexpr const char* INFO = "info";
  static constexpr const char* BIG_WIN = "big win";
  static constexpr const char* NICKNAME_OFFENSIVE = "nickname offensive";
  static constexpr const char* GIFT = "gift";
  static constexpr const char* FREEGIFT = "freegift";
  static constexpr const char* FRIENDREQUEST = "friendreq";
  static constexpr const char* GAMEINVITE = "gameinvite";
  static constexpr const char* GAME_INVITE_REQUEST = "gameinviterequest";
  static constexpr const char* BIGWIN_ALMOST_WON = "big win almost won";
  static constexpr const char* FB_MIGRATION_REWARD = "facebook migration reward";
  static constexpr const char* AREA_LEADERBOARD_REWARD = "area leader board reward";
  static constexpr const char* ELITE_STATUS_GIFT = "elite_status_gift";
  static constexpr const char* PAYMENT = "payment";
  static constexpr const char* TEAM_INVITE = "team_invite";
  static constexpr const char* TEAM_LEADERBOARD_REWARD = "team leader board reward";
};

/// A message of the player's inbox, or one that the client makes itself and only announces.
struct Notification {
  Notification() = default;
  explicit Notification(const Json& data);

  int64_t Age() const;                                   // in seconds, by the server's clock
  std::string TextOf(const std::string& textKey) const;  // translated, with all names filled in

  int64_t notificationId = -1;
  std::string type = "UNKNOWN";  // one of NotificationTypes, in lower case
  std::string key;               // selects its icon
  double time = -1;              // of creation, in ms of server time
  std::string status = "UNKNOWN";

  // Texts.
  std::string title;                                 // if empty, no title is shown
  std::string languageKeyTitle, languageKeyMessage;  // the text keys that are shown
  std::vector<std::string> paramValues;  // fill in the title of the client's own messages
  std::string message = "UNKNOWN";       // the server's text, with all values filled in

  // The sender, and what the message refers to.
  int64_t senderUserId = -1, receiverUserId = -1;
  std::string name = "UNKNOWN", userName = "UNKNOWN", senderName = "UNKNOWN";
  std::string avatarImageUrl;
  int64_t avatarImageId = -1;
  std::string itemName = "UNKNOWN";
  int64_t itemId = -1;  // of a gift
  std::string orderId;  // of a payment
  std::string teamName;
  int64_t teamId = -1;
  int64_t locationId = -1;
  std::string notificationType = "UNKNOWN";

  // An invitation to a table, valid for 16 minutes.
  int64_t gameId = -1;
  int gamePrivacyLevel = -1;  // 1: a private game
  std::string gameType = "UNKNOWN";

  // The result of a leaderboard or a Big Win.
  int64_t ownScore = -1;
  int ownRank = -1;
  std::string trophyKey;
  std::vector<LbPlayerData> winners;
  std::string areaName = "UNKNOWN";
  std::string languageKeyGameType, languageKeyAreaName;
  int64_t bwGoldPrize = 0, bwChipsPrize = 0;
  std::string bwLocationName = "UNKNOWN", languageKeyLocationName;
};
