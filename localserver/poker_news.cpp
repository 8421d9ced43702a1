#include "localserver/player.h"
#include "localserver/poker_table.h"
#include "localserver/world.h"

// "news" of a table, by user id:
//   {"1001": {"seat": 0, "since": 1700000000, "token": "..", "changes": [..], "result": {..}}}
// Only the login with this token needs the changes; a later one gets them with the game data.
//
// In the player's state: "postedResult": the room of the last result that went to the inbox

namespace {
Json StoredMessage(std::string_view command, const Json& payload) {
  return Json::Object({{"command", std::string(command)}, {"payload", payload}});
}
void SendStored(Backend& backend, const PokerTable& table, int64_t userId, const Json& message) {
  Send(backend, table.room, userId, message.Get("command", ""), message["payload"]);
}
/// Returns the news for the seat's player, to add to.
Json NewsFor(Backend& backend, PokerTable& table, const PokerSeat& seat) {
  const std::string token = backend.PlayerOf(seat.userId).token();
  Json news = table.NewsOf(seat.userId);
  if (!news || news.Get("token", "") != token)
    news = Json::Object({{"token", token}, {"changes", Json::List()}});
  news.Add("seat", table.IndexOf(seat));
  news.Add("since", backend.Now());
  table.news.Add(std::to_string(seat.userId), news);
  return news;
}
}  // namespace

void SendOrQueue(Backend& backend, PokerTable& table, const PokerSeat& seat,
                 std::string_view command, const Json& payload) {
  if (seat.lostSince == 0) return Send(backend, table.room, seat.userId, command, payload);
  NewsFor(backend, table, seat)["changes"].Append(StoredMessage(command, payload));
}
void SendResult(Backend& backend, PokerTable& table, const PokerSeat& seat, int64_t prize,
                std::string_view command, const Json& payload) {
  Send(backend, table.room, seat.userId, command, payload);
  NewsFor(backend, table, seat).Add("result", StoredMessage(command, payload));
  backend.PlayerOf(seat.userId).state["tables"].Add(table.room, prize);
}

void SendMissedMessages(Backend& backend, PokerTable& table, const Player& player) {
  const auto userId = player.id();
  Json news = table.NewsOf(userId);
  if (!news) return;
  if (news.Get("token", "") == player.token())
    for (const Json& change : news["changes"].items()) SendStored(backend, table, userId, change);
  news.Add("changes", Json::List());
  if (!news.Has("result")) return DeleteMissedMessages(backend, table, userId);
  SendStored(backend, table, userId, news["result"]);
  news.Add("since", backend.Now());
  SaveTable(backend, table);
}
void DeleteMissedMessages(Backend& backend, PokerTable& table, int64_t userId) {
  if (!table.NewsOf(userId)) return;
  table.news.Remove(std::to_string(userId));
  SaveTable(backend, table);
}

void PostResult(Backend& backend, Player player, const std::string& room, int64_t saloonId,
                const std::string& text, Json result) {
  const bool hasPrize = result.Get<int64_t>("chipsPrize") > 0;
  result.Add("goldPrize", 0);
  result.Add("languageKeyLocationName", SaloonOf(saloonId)["languageKeyName"]);
  player.state.Add("postedResult", room);
  AddToInbox(backend, player,
             Json::Object({{"type", hasPrize ? "big win" : "big win almost won"},
                           {"key", "BigWinResults"},
                           {"title", text},
                           {"languageKeyTitle", text},
                           {"languageKeyMessage", text + "_text"},
                           {"params", result}}));
}
const char* ClosedTableErrorKey(const Player& player, const std::string& room) {
  return !room.empty() && player.state.Get("postedResult", "") == room ? "error_result_posted"
                                                                       : "error_table_gone";
}
