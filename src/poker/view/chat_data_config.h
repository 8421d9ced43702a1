#pragma once

#include <optional>

#include "poker/table/chat_message_data.h"

/// What can be said with one tap. The texts come with the chat's screens.
struct ChatDataConfig {
  /// None for what players type themselves, and for unknown ids.
  static std::optional<ChatMessageData> getChatMessageDataFor(ChatMessageData::ChatType type,
                                                              const std::string& chatId) {
    if (type == ChatMessageData::ChatType::FREE_TXT || chatId.empty()) return {};
    return ChatMessageData{.type = type, .chatId = chatId};
  }
};
