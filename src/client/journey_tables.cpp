#include "client/journey_tables.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <vector>

#include "client/journey_screen.h"
#include "client/journey_server.h"
#include "core/ui_tools.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"
#include "net/external_communicator.h"
#include "net/user_game_info.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_games_controller.h"
#include "poker/view/bet_info_manager.h"
#include "poker/view/card_component.h"
#include "poker/view/gui_element_player_info.h"
#include "poker/view/player_info_manager.h"
#include "poker/view/poker_gui_manager.h"
#include "poker/view/poker_view_component.h"
#include "poker/view/table_context.h"
#include "rewards/currency_counter.h"

namespace {
constexpr double secondsBetweenChecks = 0.25, maxSeconds = 5;

struct Fact {
  std::string what, shown, expected;
};

std::string SortedText(std::vector<std::string> parts) {
  std::ranges::sort(parts);
  return fmt::format("{}", fmt::join(parts, " "));
}
std::string SeatText(int seat) { return seat < 0 ? "nobody" : fmt::format("seat {}", seat); }
std::string CardsText(const Json& cards) {
  std::vector<std::string> texts;
  for (const PokerCard& card : ReadCards(cards)) texts.push_back(card.ToString());
  return SortedText(texts);
}
/// Returns the cards on the board or, without `isTable`, the player's own.
std::string ShownCards(const Object& view, bool isTable) {
  std::vector<std::string> texts;
  for (const Ref<CardComponent>& card : view.GetAllBelow<CardComponent>(true))
    if (card->isTable == isTable && (isTable || card->isMe))
      texts.push_back(PokerCard(card->suit, card->value).ToString());
  return SortedText(texts);
}

/// Adds what is shown at a table, and what its room tells a client that enters it.
void AddFacts(std::vector<Fact>& facts, const PokerController& table, const Json& room) {
  const PokerViewComponent& view = *table.view;
  const PokerGUIManager& hud = *view.GUIManager;
  const auto add = [&](const std::string& what, std::string shown, std::string expected) {
    facts.push_back(
        {fmt::format("table {}: {}", table.gameId, what), std::move(shown), std::move(expected)});
  };

  std::vector<std::string> stacks(room.Get<size_t>("seats"), "none"), bets, shownBets;
  for (const Json& player : room["playerData"].items()) {
    const int seat = player.Get<int>("index");
    stacks.at(size_t(seat)) = UITools::StringFormatCurrency(player.Get<int64_t>("chips"));
    const auto bet = player.Get<int64_t>("handbetamount");
    if (bet > 0) bets.push_back(TableAmount(bet));
    if (seat == table.playerSeatIndex && player.Get<bool>("hascards"))
      add("the player's cards", ShownCards(view.object(), false), CardsText(player["playerCards"]));
  }
  int seatInTurn = -1;
  for (int seat = 0; seat < int(stacks.size()); ++seat) {
    const auto box = hud.playerInfoManager->GetInfoBox(view.convertSeatIndex(seat));
    add("the stack at " + SeatText(seat),
        box ? box->object().FindNearest("Chips")->Require<Label>().Text() : "none",
        stacks[size_t(seat)]);
    if (box && box->object().FindNearest("TimeBar")->activeSelf()) seatInTurn = seat;
  }
  add("the turn", SeatText(seatInTurn), SeatText(room.Get<int>("setPlayerInTurnIndex")));
  for (const Ref<GUIElementBetInfo>& bet : hud.object().GetAllBelow<GUIElementBetInfo>(true))
    shownBets.push_back(bet->object().Require<Label>().Text());
  add("the bets", SortedText(shownBets), SortedText(bets));
  if (const auto pot = room.Get<int64_t>("potSize"); pot > 0)
    add("the pot", hud.object().Require<GUIElementPotInfo>().object().Require<Label>().Text(),
        TableAmount(pot));
  add("the board", ShownCards(view.object(), true), CardsText(room["tableCards"]));
}

std::vector<Fact> FindFacts(JourneyServer& server) {
  const int64_t account = UserGameInfo::Instance().userId;
  const Json rooms = server.PokerRoomsOf(account);
  std::vector<Fact> facts;
  bool isCaughtUp = true;
  for (const Ref<PokerController>& table : PokerGamesController::Instance().pokerGames()) {
    isCaughtUp = isCaughtUp && table->IsCaughtUp();
    if (const Json room = rooms[table->gameId]["initRoomData"]; room && table->IsCaughtUp())
      AddFacts(facts, *table, room);
  }
  // Calls whose answers got lost may have changed it.
  const auto& calls = ExternalCommunicator::Instance().GetCmdQueue();
  if (isCaughtUp && !facts.empty() && std::ranges::all_of(calls, &CMDDataHolder::isSettled))
    facts.push_back(
        {"the balance", ShownText<ChipsButtonComponent>(),
         UITools::StringFormatCurrency(server.PlayerOf(account)["user"].Get<int64_t>("chips"))});
  return facts;
}
}  // namespace

void TableMonitor::Check(JourneyServer& server) {
  seconds_ += World::Current().unscaledFrameTime();
  if (seconds_ < secondsBetweenChecks) return;
  const double seconds = std::exchange(seconds_, 0);
  if (!server.isClientInSync()) return differences_.clear();
  if (!PokerGamesController::HasInstance() || server.IsLineBusy()) return;
  for (const auto& [what, shown, expected] : FindFacts(server)) {
    Difference& difference = differences_[what];
    if (shown == expected || difference.expected != expected) difference = {expected};
    else if ((difference.seconds += seconds) > maxSeconds)
      throw std::runtime_error(
          fmt::format("{}: \"{}\" is shown instead of \"{}\"", what, shown, expected));
  }
}
