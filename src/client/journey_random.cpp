#include <fmt/format.h>

#include <cstdio>
#include <random>
#include <sstream>

#include "client/journey.h"
#include "client/journey_screen.h"
#include "engine/drawing/screen.h"
#include "engine/input/touch.h"
#include "engine/scene/world.h"
#include "platform/device.h"

namespace {
/// Separate from the game's random numbers, so that the printed lines have the same effect in a
/// journey without the random step.
using Chance = std::mt19937_64;

int Whole(Chance& chance, int least, int most) {
  return least + int(chance() % uint64_t(most - least + 1));
}
template <class List>
const auto& OneOf(Chance& chance, const List& list) {
  return list[chance() % std::size(list)];
}

std::string TextOf(glm::vec2 place) { return fmt::format("{:.3f} {:.3f}", place.x, place.y); }
std::string AnyPlace(Chance& chance) {
  return TextOf({float(Whole(chance, 0, 999)) / 1000, float(Whole(chance, 0, 999)) / 1000});
}
/// Returns whether a tap on it does something: it is a building, or it listens to taps.
bool IsOfUse(const BoxCollider& box) {
  const auto* area = dynamic_cast<const TouchArea*>(&box);
  return !area || area->OnClick.HasListeners();
}
/// Returns a place where a tap does something.
std::string PlaceToPress(Chance& chance) {
  const glm::vec2 screen(Screen::Current().width(), Screen::Current().height());
  const std::vector<Ref<BoxCollider>> boxes = World::Current().FindAll<BoxCollider>();
  for (int tries = 0; tries < 50 && !boxes.empty(); ++tries) {
    const BoxCollider& box = *OneOf(chance, boxes);
    if (!IsOfUse(box)) continue;
    const glm::vec2 place = ScreenPointOf(box.object()) / screen;
    const bool isInside = place.x >= 0 && place.x < 1 && place.y >= 0 && place.y < 1;
    if (isInside && HitAt(place * screen) == &box) return TextOf(place);
  }
  return AnyPlace(chance);
}

/// Something that a player does or that happens to them, and how often. It is a line of a script,
/// in which BUTTON stands for a place where a tap does something, PLACE for any place, and 1..5 for
/// one of these numbers.
struct RandomAction {
  int often;
  const char* line;
};
constexpr RandomAction randomActions[] = {
    {44, "tap BUTTON"},
    {6, "tap PLACE"},
    {8, "drag BUTTON -1500..1500 -300..300"},
    {1, "type BUTTON \"ann\""},
    {1, "type BUTTON \"Jürgen 🤠\""},
    {1, "type BUTTON \"<b>[FF0000]%s\""},
    {5, "key back"},
    {2, "key enter"},
    {12, "after 1..5"},
    {1, "after 20..40"},
    {2, "device pause 1..600"},
    {2, "start"},
    {3, "server lost"},
    {3, "server late 1..30"},
    {3, "server cut"},
    {6, "server odd 0..999999"},
    {4, "server garbled 0..999999"},
    {2, "server away"},
    {1, "server killed"},
    {8, "server back"},
    {1, R"(server {"cutLinks": true})"},
    {1, R"(server {"answers": {"v1.0/heartbeat/heartbeat.json": 502}})"},
    {2, R"(server {"answers": null})"},
};

/// No delay, a good line and a bad one.
constexpr const char* latencies[] = {"latency 0 0", "latency 0.05 0.3", "latency 0.3 2 5"};

std::string RandomLine(Chance& chance) {
  int all = 0;
  for (const RandomAction& action : randomActions) all += action.often;
  int left = Whole(chance, 1, all);
  const RandomAction* action = randomActions;
  while ((left -= action->often) > 0) ++action;

  std::istringstream words(action->line);
  std::string line;
  for (std::string word; words >> word; line += (line.empty() ? "" : " ") + word) {
    int least = 0, most = 0;
    if (word == "BUTTON") word = PlaceToPress(chance);
    else if (word == "PLACE") word = AnyPlace(chance);
    else if (std::sscanf(word.c_str(), "%d..%d", &least, &most) == 2)
      word = std::to_string(Whole(chance, least, most));
  }
  return line;
}
}  // namespace

/// Chooses a line to the server for the whole evening.
bool Journey::BeginRandomSteps(const Words& words) {
  Chance chance(std::stoull(words[1]));
  steps_.push_front({step_->place, words, &Journey::AddRandomStep});
  AddPrintedStep(OneOf(chance, latencies));
  return true;
}

/// Adds one random line and then itself again, so that each line is chosen when it is its turn.
bool Journey::AddRandomStep(const Words& words) {
  const int left = std::stoi(words[0]);
  if (left == 0) return true;
  Chance chance(std::stoull(words[1]) * 1'000'003 + uint64_t(left));
  steps_.push_front({step_->place, {std::to_string(left - 1), words[1]}, step_->action});
  const bool hasEnded = Device::Instance().quitting();
  const std::string line = !hasEnded ? RandomLine(chance) : isEndExpected_ ? "start" : "ended";
  AddPrintedStep(line);
  return true;
}

void Journey::AddPrintedStep(const std::string& line) {
  fmt::print("{}\n", line);
  std::fflush(stdout);
  steps_.push_front(Read(line, step_->place + ": " + line));
}
