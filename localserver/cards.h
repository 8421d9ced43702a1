#pragma once

#include <vector>

#include "engine/base/random.h"
#include "hands/card_info.h"
#include "localserver/backend.h"

/// The server's random numbers, which continue after a restart. The destructor saves the state, so
/// create one only for the draws at hand, SavedRandom(backend).Below(6). Two at a time would draw
/// the same numbers, which is logged as an error.
class SavedRandom : public RandomSource {
 public:
  explicit SavedRandom(Backend& backend);
  ~SavedRandom();
  SavedRandom(const SavedRandom&) = delete;
  SavedRandom& operator=(const SavedRandom&) = delete;

 private:
  Backend& backend_;
};

/// Returns random numbers that are always the same for a user and a period, to decide what a bot
/// does then.
RandomSource FixedRandom(const Backend& backend, int64_t userId, int64_t period);

/// Returns a card as messages tell it: the two has the value 0, and a hidden card -1 for both.
Json CardToJson(const CardInfo& card);
Json CardsToJson(const std::vector<CardInfo>& cards);

/// Returns the cards from `lowest` on, shuffled. If `usesNextCards`, a journey's "nextCards" come
/// first. Deals without a player leave them for the next one with a player, who gets the first
/// cards.
std::vector<CardInfo> ShuffledDeck(Backend& backend, int lowest = 2, bool usesNextCards = true);
/// Removes and returns a journey's "nextCards"; empty without any.
std::vector<CardInfo> TakeNextCards(Backend& backend);

template <class T>
void Shuffle(std::vector<T>& list, RandomSource& random) {
  for (size_t left = list.size(); left > 1; --left)
    std::swap(list[left - 1], list[size_t(random.Below(int(left)))]);
}
