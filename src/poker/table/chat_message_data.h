#pragma once

#include <string>

/// A chat message that players at a table send with one tap.
struct ChatMessageData {
  enum class ChatType { EMOTICON, SHORT_TEXT, LONG_TEXT, FREE_TXT };  // sent to the room by name

  ChatType type = ChatType::EMOTICON;
  std::string chatId = {};
  std::string chatText = {};     // a language key
  std::string orderPrefix = {};  // sorts the messages in the menu
};
