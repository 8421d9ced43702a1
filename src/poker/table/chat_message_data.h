#pragma once

#include <string>

/// Something that players at a table can say with one tap.
struct ChatMessageData {
  enum class ChatType { EMOTICON, SHORT_TEXT, LONG_TEXT, FREE_TXT };  // their names go to the room

  ChatType type = ChatType::EMOTICON;
  std::string chatId = {};
  std::string chatText = {};     // a language key
  std::string orderPrefix = {};  // by which they are sorted
};
