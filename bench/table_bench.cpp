// Compares drawing a poker table, at rest and while everything on it moves, to drawing it without
// rotated pictures. Also measures the engine's work for four tables. With a folder as argument, it
// saves pictures of every motion instead.

#include <fmt/format.h>

#include <fstream>

#include "analytics/analytics_handler.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/network/http.h"
#include "engine/scene/template.h"
#include "engine/text/language.h"
#include "measure.h"
#include "net/external_communicator.h"
#include "net/item_service.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/bet_info_manager.h"
#include "poker/view/cards_manager.h"
#include "poker/view/characters_manager.h"
#include "poker/view/chips_manager.h"
#include "poker/view/player_info_manager.h"
#include "poker/view/poker_particles.h"
#include "poker/view/poker_positions.h"
#include "shop/shop_controller.h"

namespace {
constexpr double maxRestRatio = 1.5, maxMotionRatio = 2.5, maxWorkRatio = 0.2;
constexpr int rounds = 11, frames = 40;

/// Fills the shop with what the players wear.
void FillShop() {
  std::string items;
  for (int hat = 101; hat <= 126; ++hat)
    items += fmt::format(
        R"({{"itemId":{0},"image":{0}{1}}},)", hat,
        hat == 108 || hat == 109 ? fmt::format(R"(,"animatedAssetIdentifier":"hat_{}")", hat) : "");
  const char* const colors[] = {"4B6FA8", "C93A33", "6E8F5A", "2FA59A",
                                "E8DCC8", "B5663A", "7A5A8E", "C9A04A"};
  for (int i = 0; i < 8; ++i)
    items += fmt::format(R"({{"itemId":{},"shirtColor":"{}"}},)", 501 + i, colors[i]);
  for (int pin = 601; pin <= 612; ++pin)
    items += fmt::format(R"({{"itemId":{0},"image":{0}}},)", pin);
  items.pop_back();
  ShopController::Instance().Init();
  ExternalCommunicator::Instance().itemService().OnItemDataRecieved(
      Json::Parse(fmt::format(R"({{"itemListVersionHash":"a","itemList":[{}]}})", items)));
}

struct TableScene {
  TableScene(int number, int seats)
      : view(World::Current().root().AddObject(fmt::format("Table {}", number))) {
    view.SetLayer(Layer::Table);
    view.pose.position.y = float(15 - 15 * number);
    PokerEventHandler::Instance().AddPokerEvents(view.id(), number);
    hub = PokerEventHandler::Instance().GetPokerEvents(view.id());
    Object& backdrop = Instantiate("ex_assets/SaloonBackdrops/r1_backdrop", view);
    backdrop.pose.position = {0, 0, 0};
    PokerPositionManager::Instance().init(seats, view);
    const auto add = [&](const char* name) -> Object& { return Instantiate(name, view); };
    chips = add("pokerroom/managers/Manager - Chips").Get<ChipsManager>();
    cards = add("pokerroom/managers/Manager - Cards").Get<CardsManager>();
    figures = add("pokerroom/managers/Manager - Characters").Get<CharactersManager>();
    flames = add("particles/PokerParticles").Get<PokerParticles>();
    Object& hud = view.AddObject("HUD");
    hud.SetLayer(Layer::TableHud);
    hud.Add<UIRoot>();
    hud.Add<Panel>();
    boxes = AddChild("parts/player_boxes", hud).Get<PlayerInfoManager>();
    bets = AddChild("parts/bet_labels", hud).Get<BetInfoManager>();
    cards->InitCards();
    chips->InitChips();
    figures->InitCharacters();
    figures->ShowDealer();
    bets->Init();
    hub->OnShowBetLabel.Add(&view, [this](int seat, int64_t amount, const Ref<Object>& at) {
      bets->ShowBetLabel(seat, amount, at);
    });
    hub->OnUpdateBetLabel.Add(
        &view, [this](int seat, int64_t amount) { bets->UpdateBetLabel(seat, amount); });
    hub->OnHideBetLabel.Add(&view, [this](int seat) { bets->HideBetLabel(seat); });
    bets->TogglePot(true);
    bets->AddToPot(39'100);
    bets->UpdatePot(3);
    for (int seat = 0; seat < seats; ++seat) Seat(seat, seats);
  }
  void Seat(int seat, int seats) {
    static const char* const names[] = {
        "Ines", "Wade", "Joaquin", "Clementine", "Mara", "Teo", "Dolores de la Vega", "Birdie"};
    static const int hats[] = {106, 104, 115, 101, 105, 108, 109, 102};
    own = seats == 8 ? 3 : seats == 5 ? 2 : 1;
    PokerPlayer player;
    player.playerNickname = names[seat];
    player.playerDsvId = seat + 1;
    player.playerLevel = 9 + 3 * seat;
    player.chips = 22'100 * (seat + 1) * (seat + 1);
    static const int64_t banks[] = {600'000, 0, 6'000'000, 0, 200'000'000, 0, 2'000'000'000, 0};
    player.chipsBank = banks[seat];
    player.isElite = seat == 7;
    player.playerHatId = hats[seat];
    figures->ShowCharacter(seat, seat % 2 ? "male" : "female", hats[seat], 501 + seat, 601 + seat);
    boxes->ShowInfo(seat, player, seat == own);
  }
  void Deal(int seats, bool instant) {
    double delay = 0;
    for (int card = 0; card < 2; ++card)
      for (int seat = 0; seat < seats; ++seat, delay += 0.07)
        cards->CardToPlayer(seat, seat == own ? PokerCard(3, 12 - card) : PokerCard(), seat == own,
                            instant, seat == own, 0.18, delay);
  }

  Object& view;
  Ref<PokerEvents> hub;
  Ref<ChipsManager> chips;
  Ref<CardsManager> cards;
  Ref<CharactersManager> figures;
  Ref<PokerParticles> flames;
  Ref<PlayerInfoManager> boxes;
  Ref<BetInfoManager> bets;
  int own = 0;
};
const std::vector<PokerCard> board{{2, 11}, {0, 8}, {3, 2}, {1, 5}, {3, 6}};

void Run(double seconds) {
  for (double time = 0; time < seconds; time += 1.0 / 60) World::Current().Frame(1.0 / 60);
}

// Pictures.

void Save(MemoryScreen& screen, const std::string& file) {
  screen.Draw();
  screen.Draw();  // texts are sharp from the second time on
  std::ofstream(file, std::ios::binary) << screen.Capture()->Png();
}
void SaveAll(const std::string& folder) {
  MemoryScreen screen(1920, 1080);
  World world;
  FakeHttp http;
  FillShop();
  TableScene table(1, 8);
  const auto strip = [&](const char* name, double seconds, auto begin) {
    begin();
    for (int i = 0; i < 10; ++i) {
      Run(seconds / 10);
      Save(screen, fmt::format("{}/{}-{}.png", folder, name, i));
    }
  };
  Run(0.1);
  strip("deal", 1.4, [&] { table.Deal(8, false); });
  strip("bet", 0.8, [&] {
    for (int seat = 0; seat < 8; ++seat) {
      table.chips->PlaceBet(seat, 400 << seat, seat == 2, false);
      table.figures->PlayPlaceChips(seat);
      table.boxes->ShowStatus(
          seat, "action", true,
          std::array{"call", "fold", "allin", "", "check", "raise", "bet", "call"}[size_t(seat)]);
    }
  });
  strip("fold", 0.8, [&] {
    table.figures->PlayFold(0);
    table.cards->PlayerToDealer(0, false, false);
    table.hub->SetBetLabelColor(0, "fold");
    table.boxes->ShowStatus(6, "isBigstackbully", true);
    table.boxes->ShowStatus(5, "onFire", true);
    table.flames->ShowOnFire(5);
    table.boxes->ShowStatus(1, "away", true);
    table.boxes->StartTimer(3, 8, 10);
    table.boxes->UpdateHandValueIndicator(3, "PAIR");
  });
  strip("pot", 0.5, [&] { table.chips->PotChips(false); });
  strip("board", 1.4, [&] { table.cards->CardsOnTable(board, false); });
  strip("show", 0.4, [&] {
    table.cards->ShowCards(7, {{2, 10}, {1, 11}});
    table.cards->ShowCards(1, {{0, 3}, {1, 12}});
    table.cards->ShowCards(5, {{0, 9}, {1, 0}});
    table.cards->HighlightCards({{{2, 11}, {1, 11}, {3, 2}}});
  });
  strip("win", 1.4, [&] {
    table.boxes->ShowWinner(7, "pair");
    table.boxes->ShowWinner(6, "straightflush");
    table.figures->PlayGimme(7);
    table.figures->PlayGimme(6);
    table.figures->PlayHatWinAnimation(6);
    table.figures->PlayHatWinAnimation(5);
    table.chips->GiveChips({{7, 20'000}, {6, 19'000}}, false);
  });
  strip("clean", 0.7, [&] {
    table.figures->PlayDealerGrab();
    table.cards->CleanTable(false);
  });
  strip("leave", 1.8, [&] { table.figures->RemoveCharacter(4, false); });
}

/// Saves a picture with every bet, card and position of the dealer's button at the same time.
void SaveFull(const std::string& folder, int seats, int lines) {
  MemoryScreen screen(lines * 16 / 9, lines);
  World world;
  FakeHttp http;
  FillShop();
  TableScene table(1, seats);
  table.Deal(seats, true);
  table.cards->CardsOnTable(board, true);
  const PokerPositions& layout =
      *PokerPositionManager::Instance().GetPokerPosition(table.view.id());
  for (int seat = 0; seat < seats; ++seat) {
    table.chips->PlaceBet(seat, 118'300, false, true);
    if (seat != table.own && seat % 2 == 0) table.cards->ShowCards(seat, {{0, 8}, {2, 10}});
    Instantiate("pokerroom/objects/ButtonDealer", table.view)
        .SetWorldPosition(layout.GetDealerButtonPosition(seat));
  }
  Instantiate("pokerroom/objects/ButtonDealer", table.view)
      .SetWorldPosition(layout.GetDealerButtonStartPosition());
  table.boxes->UpdateHandValueIndicator(table.own, "Drei Karten einer Art");
  Run(0.5);
  Save(screen, fmt::format("{}/full-{}-{}.png", folder, seats, lines));

  SetLanguage("DE");
  const char* const statuses[] = {"isBigstackbully", "onFire", "needChips", "busted", "away"};
  const char* const actions[] = {"call", "raise", "check", "allin", "fold"};
  for (int seat = 0; seat < seats; ++seat) {
    table.boxes->ShowStatus(seat, statuses[seat % 5], true);
    table.boxes->ShowStatus(seat, "action", true, actions[seat % 4]);
  }
  Run(0.1);
  Save(screen, fmt::format("{}/german-{}-{}.png", folder, seats, lines));
}

// Times.

/// Deals and gathers a hand again and again.
void DealAndGather(TableScene& table, int frame) {
  if (frame % 60 != 0) return;
  table.cards->CleanTable(true);
  table.chips->PotChips(true);
  table.Deal(8, false);
  table.cards->CardsOnTable(board, false);
  for (int seat = 0; seat < 8; ++seat) {
    table.chips->PlaceBet(seat, 500, false, false);
    table.figures->PlayGimme(seat);
  }
  table.figures->PlayDealerGrab();
}
/// Moves every card and stack, and turns every figure, so that nothing is the same as in the last
/// frame. As in the game, only figures turn while they move.
void MoveAll(const TableScene& table, int frame) {
  const float step = frame % 2 == 0 ? 0.05f : -0.05f;
  for (const auto& card : table.cards->object().children()) card->pose.position.x += step;
  for (const auto& stack : table.chips->object().children()) stack->pose.position.x += step;
  for (const auto& figure : table.figures->object().children()) figure->pose.degrees += 3;
}
bool Measure(int lines) {
  MemoryScreen screen(lines * 16 / 9, lines);
  World world;
  FakeHttp http;
  FillShop();
  std::vector<std::unique_ptr<TableScene>> tables;
  for (int number = 1; number <= 4; ++number)
    tables.push_back(std::make_unique<TableScene>(number, 8));
  TableScene& seen = *tables[0];
  Object& mover = seen.view.AddObject("Mover");  // so that a table at rest is drawn, too
  mover.Add<SpriteRenderer>().picture = "star";
  const auto draw = [&] {
    mover.pose.position.x = mover.pose.position.x > 0 ? -0.02f : 0.02f;
    screen.Draw();
  };
  const auto drawOften = [&] {
    std::vector<double> times;
    while (times.size() < frames) times.push_back(Milliseconds(draw));
    return Median(times);
  };

  // Other work on the machine slows down some rounds, so only times of the same round are compared.
  std::vector<double> straights, rests, moves, restRatios, moveRatios, workRatios;
  for (int round = 0; round < rounds; ++round) {
    seen.cards->CleanTable(true);
    seen.chips->PotChips(true);
    seen.Deal(8, true);
    seen.cards->CardsOnTable(board, true);
    for (int seat = 0; seat < 8; ++seat) seen.chips->PlaceBet(seat, 500, false, true);
    Run(1.5);  // until all arms are at rest
    const double atRest = drawOften();

    std::vector<std::pair<Object*, float>> turned;
    seen.view.ForEach([&](const Object& object) {
      auto& changed = const_cast<Object&>(object);
      turned.emplace_back(&changed, std::exchange(changed.pose.degrees, 0.0f));
    });
    const double straight = drawOften();
    for (const auto& [object, degrees] : turned) object->pose.degrees = degrees;

    std::vector<double> works, draws;
    for (int frame = 0; frame < frames; ++frame) {
      for (const auto& table : tables) DealAndGather(*table, frame);
      works.push_back(Milliseconds([&] { world.Frame(1.0 / 60); }));
      MoveAll(seen, frame);
      draws.push_back(Milliseconds(draw));
    }
    const double moving = Median(draws);
    straights.push_back(straight);
    rests.push_back(atRest);
    moves.push_back(moving);
    restRatios.push_back(atRest / straight);
    moveRatios.push_back(moving / straight);
    workRatios.push_back(Median(works) / moving);
  }
  const double rest = Median(restRatios), motion = Median(moveRatios), work = Median(workRatios);
  fmt::print(
      "{} lines: straight {:.2f} ms, at rest {:.2f} ({:.2f} times, at most {}), in motion {:.2f} "
      "({:.2f} times, at most {}); the work for four tables is {:.3f} of that (at most {})\n",
      lines, Median(straights), Median(rests), rest, maxRestRatio, Median(moves), motion,
      maxMotionRatio, work, maxWorkRatio);
  return rest <= maxRestRatio && motion <= maxMotionRatio && work <= maxWorkRatio;
}
}  // namespace

int main(int count, char** arguments) {
  Files::SetFolder("");
  Store::Reopen();
  if (count > 1) {
    for (const int seats : {2, 5, 8})
      for (const int lines : {720, 1080}) SaveFull(arguments[1], seats, lines);
    return SaveAll(arguments[1]), 0;
  }
  const bool small = Measure(720), large = Measure(1080);
  return !(small && large);
}
