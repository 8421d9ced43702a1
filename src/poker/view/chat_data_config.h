#pragma once

#include <optional>
#include <string>
#include <vector>

#include "poker/table/chat_message_data.h"

/// What players can say at a table with one tap, in the order in which it is offered.
struct ChatDataConfig {
  using Items = std::vector<ChatMessageData>;

  static const Items& getEmoticons();
  static const Items& getShorttxt();
  static const Items& getLongtxt();
  /// By what the room calls it; none for texts that were typed and for what the client lacks.
  static std::optional<ChatMessageData> getChatMessageDataFor(ChatMessageData::ChatType type,
                                                              const std::string& chatId);

  // What fits a moment.
  static const Items& getFoldedTxtOptions();
  static const Items& getPlayerWonTxtOptions();
  static const Items& getPlayerLostTxtOptions();
  static const Items& getShowdownTxtOptions();
};
