#include "localserver/player.h"
#include "localserver/poker_table.h"

// "news" of a table, by user:
//   {"1001": {"seat": 0, "since": 1700000000, "token": "..", "changes": [..], "result": {..}}}
// The login of the token doesn't know of the changes, a later one does.

namespace {
Json Told(std::string_view command, const Json& payload) {
  return Json::Object({{"command", std::string(command)}, {"payload", payload}});
}
void Tell(Backend& backend, const PokerTable& table, int64_t userId, const Json& told) {
  Send(backend, table.room, userId, told.Get("command", ""), told["payload"]);
}
/// To add to.
Json NewsFor(Backend& backend, PokerTable& table, const PokerSeat& seat) {
  const std::string token = backend.PlayerOf(seat.userId).Get("token", "");
  Json news = table.NewsOf(seat.userId);
  if (!news || news.Get("token", "") != token)
    news = Json::Object({{"token", token}, {"changes", Json::List()}});
  news.Add("seat", table.IndexOf(seat));
  news.Add("since", backend.Now());
  table.news.Add(std::to_string(seat.userId), news);
  return news;
}
}  // namespace

void TellLater(Backend& backend, PokerTable& table, const PokerSeat& seat, std::string_view command,
               const Json& payload) {
  if (seat.lostSince == 0) return Send(backend, table.room, seat.userId, command, payload);
  NewsFor(backend, table, seat)["changes"].Append(Told(command, payload));
}
void TellResult(Backend& backend, PokerTable& table, const PokerSeat& seat, int64_t prize,
                std::string_view command, const Json& payload) {
  Send(backend, table.room, seat.userId, command, payload);
  NewsFor(backend, table, seat).Add("result", Told(command, payload));
  backend.PlayerOf(seat.userId)["tables"].Add(table.room, prize);
}

void TellNews(Backend& backend, PokerTable& table, const Json& player) {
  const auto userId = player.Get<int64_t>("userId");
  Json news = table.NewsOf(userId);
  if (!news) return;
  if (news.Get("token", "") == player.Get("token", ""))
    for (const Json& change : news["changes"].items()) Tell(backend, table, userId, change);
  news.Add("changes", Json::List());
  if (!news.Has("result")) return ForgetNews(backend, table, userId);
  Tell(backend, table, userId, news["result"]);
  KeepTable(backend, table);
}
void ForgetNews(Backend& backend, PokerTable& table, int64_t userId) {
  if (!table.NewsOf(userId)) return;
  table.news.Remove(std::to_string(userId));
  KeepTable(backend, table);
}
