#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// A line for the whole table: "onPublicNotificationSend".
struct PublicNotificationData {
  PublicNotificationData() = default;
  explicit PublicNotificationData(const Json& payload) {
    payload.Take("message", message);
    payload.Take("nickname", nickname);
    payload.Take("messageType", messageType);
    payload.Take("seatIndex", seatIndex);
    payload.Take("userId", userId);
  }

  std::string message;      // what was typed, or a language key
  std::string nickname;     // stands in it in place of "*"
  std::string messageType;  // "mtFreeChat" or "mtWinningHand"
  int seatIndex = -1;
  int64_t userId = 0;
};
