#pragma once

#include <optional>
#include <string>
#include <vector>

#include "poker/table/chat_message_data.h"

/// The chat messages that players can send with one tap, in the order in which they are offered.
struct ChatDataConfig {
  using Items = std::vector<ChatMessageData>;

  static const Items& getEmoticons();
  static const Items& getShorttxt();
  static const Items& getLongtxt();
  /// Finds a message by its id in the room. Returns nothing for typed texts and unknown ids.
  static std::optional<ChatMessageData> getChatMessageDataFor(ChatMessageData::ChatType type,
                                                              const std::string& chatId);

  // Suggestions for certain moments.
  static const Items& getFoldedTxtOptions();
  static const Items& getPlayerWonTxtOptions();
  static const Items& getPlayerLostTxtOptions();
  static const Items& getShowdownTxtOptions();
};
