#include "localserver/poker_messages.h"

namespace {
constexpr double secondsBetweenLines = 20;

// The clients' ids of chat lines, by occasion.
constexpr std::string_view greetings[] = {"howdy"};
constexpr std::string_view praise[] = {"nice_hand", "well_played", "emoticon_cool"};
constexpr std::string_view complaints[] = {"that_hurts",      "only_getting_bad_cards",
                                           "swearing",        "are_you_serious",
                                           "emoticon_grumpy", "emoticon_sad"};

std::string_view TypeOfLine(std::string_view id) {
  if (id.starts_with("emoticon_")) return "EMOTICON";
  return id == "that_hurts" || id == "only_getting_bad_cards" ? "LONG_TEXT" : "SHORT_TEXT";
}

/// Lets one of the bots for which `holds` is true say something after a moment, unless a bot has
/// just spoken.
template <size_t count, class Holds>
void ScheduleChatLine(Backend& backend, PokerTable& table, const std::string_view (&lines)[count],
                      double seconds, const Holds& holds) {
  if (table.line.due > 0 || backend.Now() + seconds - table.lastLine < secondsBetweenLines) return;
  std::vector<const PokerSeat*> speakers;
  for (const PokerSeat& seat : table.seats)
    if (seat.isBot() && holds(seat)) speakers.push_back(&seat);
  if (speakers.empty()) return;
  SavedRandom random(backend);
  table.line = {speakers[size_t(random.Below(int(speakers.size())))]->userId,
                lines[random.Below(count)], backend.Now() + seconds};
}
bool Anybody(const PokerSeat&) { return true; }
}  // namespace

void Greet(Backend& backend, PokerTable& table) {
  if (table.privacy != tutorialTable)  // there the client lets the bots greet
    ScheduleChatLine(backend, table, greetings, 3, Anybody);
}
void GreetBack(Backend& backend, PokerTable& table, std::string_view id) {
  if (id == greetings[0]) ScheduleChatLine(backend, table, greetings, 2, Anybody);
}

void CommentHand(Backend& backend, PokerTable& table) {
  const PokerGameData& game = table.game;
  for (const PokerHandInfo& winner : game.CurrentChipsPerPot.at(0).Winners) {
    const PokerSeat& seat = table.seats.at(size_t(winner.PlayerInfo->SeatIndex));
    if (winner.HandValue < Hands::HandValue::FULL_HOUSE || seat.userId == 0) continue;
    Send(backend, table.room, "onPublicNotificationSend",
         Json::Object(
             {{"message", "winninghand_" + std::string(Hands::NameOf(winner.HandValue).word)},
              {"messageType", "mtWinningHand"},
              {"nickname", NameOf(backend, seat)},
              {"seatIndex", table.IndexOf(seat)},
              {"userId", seat.userId}}));
    ScheduleChatLine(backend, table, praise, 1,
                     [&](const PokerSeat& other) { return &other != &seat; });
  }
  if (SavedRandom(backend).Below(3) == 0)
    ScheduleChatLine(backend, table, complaints, 1, [&](const PokerSeat& seat) {
      return !seat.info->Folded && seat.wins == 0 &&
             seat.info->TotalBet >= 20 * game.bigBlindAmount;
    });
}

void SendDueChatLine(Backend& backend, PokerTable& table) {
  if (table.line.due == 0 || backend.Now() < table.line.due) return;
  const PokerTable::Line line = std::exchange(table.line, {});
  const PokerSeat* seat = table.SeatOf(line.userId);
  if (!seat) return;  // the bot has left
  table.lastLine = backend.Now();
  Send(backend, table.room, "onEmotionSend",
       Json::Object({{"userId", seat->userId},
                     {"seatIndex", table.IndexOf(*seat)},
                     {"nickname", NameOf(backend, *seat)},
                     {"chatId", std::string(line.id)},
                     {"chatType", std::string(TypeOfLine(line.id))}}));
}
