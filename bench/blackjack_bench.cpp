// Measures the house's share of ten million rounds that are played with the usual strategy, and
// compares opening the table to merely copying its templates.

#include <fmt/format.h>

#include <algorithm>

#include "blackjack/blackjack_controller.h"
#include "blackjack/blackjack_view_component.h"
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "localserver/blackjack_rules.h"
#include "localserver/files.h"
#include "measure.h"
#include "world/player_navigation_controller.h"

namespace {
constexpr int roundCount = 10'000'000;
constexpr int decks = 6, fewestCards = 75;

/// Returns the usual strategy's decision for these rules. The dealer's card has 2 to 11 points.
char Advice(const BlackjackRound& round, int id, const BlackjackOptions& options) {
  const std::vector<CardInfo>& cards = round.hands[size_t(id - 1)].cards;
  const BlackjackValue value = ValueOf(cards);
  const int total = value.best(), up = ValueOf({round.dealer[0]}).high;
  const bool isSoft = value.high != value.low && value.high <= 21;
  const auto isUp = [&](int from, int to) { return up >= from && up <= to; };
  if (options.split) {
    const int card = ValueOf({cards[0]}).high;
    if (card == 11 || card == 8 || (card == 9 && up != 7 && up < 10) || (card == 7 && isUp(2, 7)) ||
        (card == 6 && isUp(2, 6)) || (card == 4 && isUp(5, 6)) || (card <= 3 && isUp(2, 7)))
      return 'p';
  }
  if (isSoft) {
    const bool doubles = (total == 18 && isUp(3, 6)) || (total == 17 && isUp(3, 6)) ||
                         (total >= 15 && total <= 16 && isUp(4, 6)) ||
                         (total >= 13 && total <= 14 && isUp(5, 6));
    if (options.isDouble && doubles) return 'd';
    return total >= 19 || (total == 18 && up <= 8) ? 's' : 'h';
  }
  if (options.isDouble &&
      ((total == 11 && up <= 10) || (total == 10 && up <= 9) || (total == 9 && isUp(3, 6))))
    return 'd';
  return total >= 17 || (total >= 13 && up <= 6) || (total == 12 && isUp(4, 6)) ? 's' : 'h';
}

double HouseShare() {
  RandomSource chance(7);
  std::vector<CardInfo> shoe;
  for (int deck = 0; deck < decks; ++deck)
    for (int card = 0; card < 52; ++card) shoe.emplace_back(card % 13 + 2, card / 13);
  size_t left = 0;
  // The cards that are left come first. A drawn card is swapped to their end.
  const DrawCard draw = [&] {
    std::swap(shoe[size_t(chance.Below(int(left)))], shoe[left - 1]);
    return shoe[--left];
  };
  constexpr int64_t stake = 2;
  int64_t won = 0;
  for (int played = 0; played < roundCount; ++played) {
    if (left < fewestCards) left = shoe.size();
    BlackjackRound round = Deal(stake, draw);
    while (!IsOverAtOnce(round)) {
      const int id = HandToPlay(round);
      if (id == 0) break;
      const char advice = Advice(round, id, OptionsOf(round, id));
      if (advice == 'p') Split(round, id, draw);
      else if (advice == 'd') Double(round, id, draw);
      else if (advice == 's') Stand(round, id);
      else Hit(round, id, draw);
    }
    if (IsDealerNeeded(round)) PlayDealer(round, draw);
    for (int id = 1; id <= int(round.hands.size()); ++id)
      won += PaybackOf(round, id) - round.hands[size_t(id - 1)].bet;
  }
  return -double(won) / double(stake) / roundCount;
}

/// Returns the shortest time of several runs.
template <class Work>
double MinMilliseconds(Work&& work) {
  double best = 1e9;
  for (int run = 0; run < 15; ++run) best = std::min(best, Milliseconds(work));
  return best;
}
}  // namespace

int main() {
  SetLogSink([](LogLevel, std::string_view) {});
  const double share = HouseShare();
  fmt::print("{} rounds: the house keeps {:.3f} % of the first stakes\n", roundCount, share * 100);

  Files::SetFolder("");
  World world;
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  navigation.SetData(MakeShared<NavData>(ReadServerJson("world.json")));
  const double copies = MinMilliseconds([&] {
    Object& table = world.root().AddObject("table");
    const auto copy = [&](const char* name, int count = 1) {
      while (count-- > 0) Instantiate(name, table);
    };
    copy("ex_assets/SaloonBackdrops/r0l0_backdrop");
    copy("blackjack/managers/BlackjackPositions");
    copy("blackjack/gui/Blackjack UI");
    copy("pokerroom/objects/Card", 26);
    copy("blackjack/objects/BjChips", 16);
    copy("pokerroom/objects/Character", 2);
    table.Destroy();
    world.Frame(0);
  });
  const double opening = MinMilliseconds([&] {
    auto& controller = world.root().AddObject("controller").Add<BlackjackController>();
    auto& view = world.root().AddObject("view").Add<BlackjackViewComponent>();
    view.Init(controller, navigation.GetLocationByUid("r0l0"));
    world.Frame(0);
    view.DestroyView();
    controller.object().Destroy();
    world.Frame(0);
  });
  fmt::print("opening the table takes {:.1f} times as long as copying its templates\n",
             opening / copies);
  return share >= 0.001 && share <= 0.003 && opening <= 2 * copies ? 0 : 1;
}
