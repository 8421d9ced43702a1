#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// Another player, as friend lists, profiles and tables describe them.
struct UserData {
  UserData() = default;
  explicit UserData(const Json& data);

  int64_t userId = -1;
  std::string nickName = "UNKNOWN";
  std::string email = "UNKNOWN";
  std::string firstName = "UNKNOWN";
  std::string lastName = "UNKNOWN";
  std::string gender = "UNKNOWN";
  int64_t xp = -1;
  int64_t chips = -1;
  int64_t gold = -1;
  int level = -1;
  int64_t hatId = -1;
  int64_t shirtId = -1;
  int64_t pinId = -1;
  std::string facebookId;
  std::string steamId;
  std::string onlineStatus = "offline";
  int freeGiftSent = 0;  // free gifts sent to this friend today
  std::string avatar;    // URL of a picture
  bool online = false;
  bool inGame = false;
  bool inPrivateGame = false;
  std::string friendRelation;
  bool isElite = false;
  int64_t teamId = -1;
  std::string teamName;
  int64_t teamAvatarImageId = -1;
  std::string teamAvatarImageUrl;
};
