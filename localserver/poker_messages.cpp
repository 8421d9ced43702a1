#include "localserver/poker_messages.h"

#include <algorithm>
#include <cmath>

#include "localserver/big_wins.h"
#include "localserver/people.h"

namespace {
Json HandOf(const Backend& backend, const PokerTable& table, const PokerPlayerInfo& player,
            int order) {
  const PokerSeat& seat = table.seats.at(size_t(player.SeatIndex));
  const User user = FindUser(backend, seat.userId);
  Json wins = Json::List();
  const std::vector<PokerPotInfo>& pots = table.game.CurrentChipsPerPot;
  for (size_t pot = 0; pot < pots.size(); ++pot)
    for (const PokerHandInfo& winner : pots[pot].Winners)
      if (winner.PlayerInfo.Get() == &player)
        wins.Append(Json::Object({{"win_amount", winner.AmountPlayerGets}, {"pot_index", pot}}));
  Json hand = Json::Object({{"index", player.SeatIndex},
                            {"userId", seat.userId},
                            {"name", NameOf(backend, seat)},
                            {"avatarUrl", AvatarOf(backend, user)},
                            {"hatId", HatAt(backend, table, user)},
                            {"winnerOrder", order},
                            {"betted", player.TotalBet},
                            {"win", wins}});
  if (!table.revealedSeats.contains(player.SeatIndex)) {
    hand.Add("pocketcards", CardsToJson({CardInfo(), CardInfo()}));
    return hand;
  }
  const PokerHandInfo best = PokerHandData::GetHandValue(table.game.TableCards, player.HandCards);
  std::vector<CardInfo> cards = best.CardsForResult;
  cards.insert(cards.end(), best.SideCards.begin(), best.SideCards.end());
  hand.Add("hand_type", std::string(Hands::NameOf(best.HandValue).word));
  hand.Add("pocketcards", CardsToJson(player.HandCards));
  hand.Add("cards", CardsToJson(cards));
  return hand;
}
}  // namespace

int ActionCode(PokerAction action) {
  switch (action) {
    case PokerAction::SMALLBLIND:
      return 1;
    case PokerAction::BIGBLIND:
      return 2;
    case PokerAction::CALL:
    case PokerAction::CHECK:
      return 3;
    case PokerAction::BET:
    case PokerAction::RAISE:
      return 4;
    case PokerAction::FOLD:
      return 5;
    default:
      return 0;
  }
}
std::string NameOf(const Backend& backend, const PokerSeat& seat) {
  return FindUser(backend, seat.userId).nickname();
}

Json SeatToJson(const Backend& backend, const PokerTable& table, const PokerSeat& seat,
                bool isForOwner) {
  const User user = FindUser(backend, seat.userId);
  Json looks = user ? user.looks().Clone() : Json::Object();  // none: merged during an all-in
  looks.Add("hatId", HatAt(backend, table, user));
  Json player = Json::Object(
      {{"phpId", seat.userId},
       {"index", table.IndexOf(seat)},
       {"user_id", seat.isPlayer ? seat.userId : -seat.userId},
       {"chips", seat.info->Stack},
       {"chipsDeducted", seat.price},
       {"chipsBroughtToTable", seat.brought},
       {"autoTopoffBank", isForOwner ? seat.unconfirmedTopOff : 0},
       {"handbetamount", table.isPlaying ? seat.info->RoundBet : 0},
       {"hascards", table.IsInHand(seat)},
       {"isAway", seat.isAway()},
       {"isInRebuyMode", isForOwner && seat.rebuyUntil > 0},
       {"playerData", Json::Object({{"dsvId", seat.userId},
                                    {"nickname", user.nickname()},
                                    {"level", user.level()},
                                    {"gender", user.gender()},
                                    {"chipsBank", user.chips()},
                                    {"isElite", user.state["user"].Get<int>("isElite")},
                                    {"avatarUrl", AvatarOf(backend, user)},
                                    {"badgeData", BadgesOf(backend, user)},
                                    {"looks", looks}})}});
  if (isForOwner && table.IsInHand(seat))
    player.Add("playerCards", CardsToJson(seat.info->HandCards));
  return player;
}

Json OpenCardsToJson(const PokerPlayerInfo& player) {
  return Json::Object({{"index", player.SeatIndex}, {"cards", CardsToJson(player.HandCards)}});
}
Json TurnToJson(const PokerTable& table) {
  const PokerGameData& game = table.game;
  const PokerTurn turn = TurnOf(game);
  const int64_t pot = ChipsInPots(game);
  return Json::Object({{"index", game.CurrentPlayersTurn->SeatIndex},
                       {"costCall", turn.costCall},
                       {"minRaise", turn.minRaise},
                       {"chipAmount", game.CurrentPlayersTurn->Stack},
                       {"potAmount", pot},
                       {"betAmount", pot},
                       {"turntime", table.rules().Get<int>("userDecisionTime")},
                       {"raiseSteps", game.bigBlindAmount}});
}

Json RoomToJson(const Backend& backend, PokerTable& table, int64_t userId, int seat) {
  const PokerGameData& game = table.game;
  Json players = Json::List();
  for (const PokerSeat& one : table.seats)
    if (one.userId != 0) players.Append(SeatToJson(backend, table, one, one.userId == userId));
  Json room = Json::Object({{"seats", table.seats.size()},
                            {"dealer", game.DealerIndex},
                            {"smallblind", game.smallBlindAmount},
                            {"bigblind", game.bigBlindAmount},
                            {"potSize", table.isPlaying ? ChipsInPots(game) : 0},
                            {"tableCards", CardsToJson(game.TableCards)},
                            {"playerData", players}});
  const double left = std::max(table.turnEnds - backend.Now(), 0.0);
  const bool isInTurn = table.turnEnds > 0;
  room.Add("setPlayerInTurnIndex", isInTurn ? game.CurrentPlayersTurn->SeatIndex : -1);
  room.Add("setPlayerInTurnTime", isInTurn ? int64_t(std::round(left * 1000)) : 0);
  if (isInTurn) room.Add("turnInfo", TurnToJson(table));
  room.Add("tourneyStarted", table.isTournament() && table.startedAt > 0);
  room.Add("spinAndPlayPrize", table.prize);
  room.Add("dealVersion", "v2");
  return Json::Object({{"seatIndex", seat}, {"initRoomData", room}});
}

Json DivisionToJson(const Backend& backend, const PokerTable& table, const PokerRefund& refund) {
  const PokerGameData& game = table.game;
  std::vector<Shared<PokerPlayerInfo>> left;
  for (const Shared<PokerPlayerInfo>& player : game.Players)
    if (!player->Folded) left.push_back(player);
  std::ranges::sort(left, std::greater(), [](const Shared<PokerPlayerInfo>& player) {
    return player->LastHandResult.Strength;
  });
  Json winners = Json::List(), results = Json::List(), chips = Json::List();
  for (const Shared<PokerPlayerInfo>& player : left) {
    const Json hand = HandOf(backend, table, *player, int(results.size()));
    results.Append(hand);
    if (hand["win"].size() > 0) winners.Append(hand);
  }
  for (const PokerSeat& seat : table.seats)
    if (seat.userId != 0)
      chips.Append(Json::Object({{"index", table.IndexOf(seat)}, {"chipsLeft", seat.info->Stack}}));
  return Json::Object({{"players", winners},
                       {"handResult", results},
                       {"playersChipsValue", chips},
                       {"MaxBettingPlayerGetsBackAtIndex", refund.seat},
                       {"MaxBettingPlayerGetsBack", refund.chips},
                       {"roundsStarted", int(game.RoundState) + 1},
                       {"tableCards", CardsToJson(game.TableCards)}});
}

Json StatusToJson(int seat, std::string_view status, bool on) {
  return Json::Object({{"index", seat}, {"type", std::string(status)}, {"mode", on}});
}
