#pragma once

#include <vector>

#include "engine/base/random.h"
#include "localserver/backend.h"

/// The server's chance. It is kept: after a restart it goes on where it was. Make one for each
/// draw, or for some at once: Chance(backend).Below(6).
class Chance : public RandomSource {
 public:
  explicit Chance(Backend& backend);
  ~Chance();
  Chance(const Chance&) = delete;
  Chance& operator=(const Chance&) = delete;

 private:
  Backend& backend_;
};

/// Chance that is the same each time it is asked for: what somebody does in a period of time.
RandomSource ChanceOf(const Backend& backend, int64_t userId, int64_t period);

struct Card {
  int suit = -1;   // 0 to 3: clubs, diamonds, hearts, spades; -1 when it isn't to be known
  int value = -1;  // 0 to 12: two to ace

  Json ToJson() const { return Json::Object({{"suit", suit}, {"value", value}}); }
  friend bool operator==(const Card&, const Card&) = default;
};

/// All cards from a value on, each once, in a new order. Those that are laid for the next deal come
/// first, unless they are left for a deal with a player: the cards are dealt in a fixed order, the
/// player's own before all others.
std::vector<Card> ShuffledDeck(Backend& backend, int lowest = 0, bool takesLaid = true);
/// Those laid for the next deal, once. Without any, as always outside of journeys and tests, none.
std::vector<Card> TakeNextCards(Backend& backend);

template <class T>
void Shuffle(std::vector<T>& list, RandomSource& chance) {
  for (size_t left = list.size(); left > 1; --left)
    std::swap(list[left - 1], list[size_t(chance.Below(int(left)))]);
}
