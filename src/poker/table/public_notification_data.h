#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// The message "onPublicNotificationSend": a chat line for the whole table.
struct PublicNotificationData {
  PublicNotificationData() = default;
  explicit PublicNotificationData(const Json& payload) {
    payload.TryGet("message", message);
    payload.TryGet("nickname", nickname);
    payload.TryGet("messageType", messageType);
    payload.TryGet("seatIndex", seatIndex);
    payload.TryGet("userId", userId);
  }

  std::string message;      // typed text, or a language key
  std::string nickname;     // replaces "*" in the message
  std::string messageType;  // "mtFreeChat" or "mtWinningHand"
  int seatIndex = -1;
  int64_t userId = 0;
};
