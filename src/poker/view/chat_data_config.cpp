#include "poker/view/chat_data_config.h"

#include <algorithm>
#include <initializer_list>

namespace {
using ChatType = ChatMessageData::ChatType;
using ChatIds = std::initializer_list<const char*>;

/// Returns the messages with these ids, whatever their type.
ChatDataConfig::Items ItemsOf(ChatIds ids) {
  ChatDataConfig::Items items;
  for (const char* id : ids)
    for (const ChatType type : {ChatType::EMOTICON, ChatType::SHORT_TEXT, ChatType::LONG_TEXT})
      if (const auto item = ChatDataConfig::getChatMessageDataFor(type, id)) items.push_back(*item);
  return items;
}
ChatDataConfig::Items Texts(ChatType type, ChatIds ids) {
  ChatDataConfig::Items items;
  for (const std::string id : ids) {
    const std::string key = id == "bezinga" ? "bazinga" : id;  // rooms still use the old name
    items.push_back({type, id, "chat_" + key, std::string(1, char('a' + items.size()))});
  }
  return items;
}
}  // namespace

const ChatDataConfig::Items& ChatDataConfig::getEmoticons() {
  static const Items items = [] {
    Items all;
    for (const char* name :
         {"angel",  "angry",  "bigsmile", "cheeky",     "cool",     "creepy", "cry",       "evil",
          "grumpy", "kiss",   "laughcry", "lipssealed", "love",     "meh",    "moneyeyes", "omg",
          "sad",    "scared", "sleepy",   "smile",      "suprised", "tongue", "wink",      "wtf"})
      all.push_back({ChatType::EMOTICON, std::string("emoticon_") + name});
    return all;
  }();
  return items;
}
const ChatDataConfig::Items& ChatDataConfig::getShorttxt() {
  static const Items items =
      Texts(ChatType::SHORT_TEXT, {"howdy", "zzzz", "swearing", "nice_hand", "thanks", "good_game",
                                   "are_you_serious", "nice_bluff", "scared", "bezinga", "hahaha",
                                   "yes", "no", "well_played", "got_to_go", "cu_later"});
  return items;
}
const ChatDataConfig::Items& ChatDataConfig::getLongtxt() {
  static const Items items =
      Texts(ChatType::LONG_TEXT, {"add_me", "got_a_great_hand", "why_did_i_fold", "did_you_bluff",
                                  "im_going_to_win", "only_getting_bad_cards", "that_hurts",
                                  "money_money_money", "be_right_back", "sorry_bad_connection"});
  return items;
}
std::optional<ChatMessageData> ChatDataConfig::getChatMessageDataFor(ChatType type,
                                                                     const std::string& chatId) {
  if (type == ChatType::FREE_TXT) return {};
  const Items& items = type == ChatType::EMOTICON     ? getEmoticons()
                       : type == ChatType::SHORT_TEXT ? getShorttxt()
                                                      : getLongtxt();
  const auto found = std::ranges::find(items, chatId, &ChatMessageData::chatId);
  if (found == items.end()) return {};
  return *found;
}

const ChatDataConfig::Items& ChatDataConfig::getFoldedTxtOptions() {
  static const Items items = ItemsOf({"nice_bluff", "well_played", "that_hurts", "emoticon_angry",
                                      "emoticon_grumpy", "emoticon_sleepy"});
  return items;
}
const ChatDataConfig::Items& ChatDataConfig::getPlayerWonTxtOptions() {
  static const Items items =
      ItemsOf({"well_played", "money_money_money", "hahaha", "thanks", "emoticon_bigsmile",
               "emoticon_laughcry", "emoticon_moneyeyes", "emoticon_cool"});
  return items;
}
const ChatDataConfig::Items& ChatDataConfig::getPlayerLostTxtOptions() {
  static const Items items =
      ItemsOf({"nice_hand", "are_you_serious", "hahaha", "well_played", "emoticon_omg",
               "emoticon_wtf", "emoticon_suprised", "emoticon_meh"});
  return items;
}
const ChatDataConfig::Items& ChatDataConfig::getShowdownTxtOptions() {
  static const Items items = ItemsOf({"hahaha", "nice_bluff", "well_played", "that_hurts",
                                      "emoticon_omg", "emoticon_suprised", "emoticon_laughcry"});
  return items;
}
