#include "localserver/cards.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "hands/poker_card_data.h"

namespace {
/// Parses "10S" or "KD".
CardInfo CardOf(const std::string& text) {
  static const std::vector<std::string> values = {"2", "3",  "4", "5", "6", "7", "8",
                                                  "9", "10", "J", "Q", "K", "A"};
  const size_t suit = text.empty() ? text.npos : std::string("CDHS").find(text.back());
  const auto value =
      std::ranges::find(values, text.substr(0, std::max<size_t>(text.size(), 1) - 1));
  if (suit == text.npos || value == values.end())
    throw std::runtime_error("the next cards contain an unknown card: " + text);
  return {int(value - values.begin()) + 2, int(suit)};
}
struct RandomInUse {
  bool value = false;
};
}  // namespace

SavedRandom::SavedRandom(Backend& backend) : RandomSource(0), backend_(backend) {
  if (std::exchange(backend.Own<RandomInUse>().value, true))
    LogError("local server: two sources draw the same random numbers");
  const Json kept = backend.state()["kept"];
  SetState(uint64_t((kept.Has("chance") ? kept["chance"] : kept["seed"]).As<int64_t>()));
}
SavedRandom::~SavedRandom() {
  backend_.state()["kept"].Add("chance", int64_t(state()));
  backend_.Own<RandomInUse>().value = false;
}

RandomSource FixedRandom(const Backend& backend, int64_t userId, int64_t period) {
  uint64_t seed = uint64_t(backend.state()["kept"].Get<int64_t>("seed"));
  for (const int64_t part : {userId, period}) seed = seed * 1'000'003 + uint64_t(part);
  return RandomSource(seed);
}

Json CardToJson(const CardInfo& card) {
  const bool isHidden = card == CardInfo();
  return Json::Object(
      {{"suit", isHidden ? -1 : card.suit()}, {"value", isHidden ? -1 : card.value() - 2}});
}
Json CardsToJson(const std::vector<CardInfo>& cards) {
  Json list = Json::List();
  for (const CardInfo& card : cards) list.Append(CardToJson(card));
  return list;
}

std::vector<CardInfo> TakeNextCards(Backend& backend) {
  std::istringstream text(backend.state().Get("nextCards", ""));
  backend.state().Remove("nextCards");
  std::vector<CardInfo> cards;
  for (std::string card; text >> card;) cards.push_back(CardOf(card));
  return cards;
}

std::vector<CardInfo> ShuffledDeck(Backend& backend, int lowest, bool usesNextCards) {
  PokerCardData rest;
  if (usesNextCards) rest.ExcludedCards = TakeNextCards(backend);
  rest.Fill(lowest);
  SavedRandom random(backend);
  Shuffle(rest.Deck, random);
  std::vector<CardInfo> deck = rest.ExcludedCards;
  deck.insert(deck.end(), rest.Deck.begin(), rest.Deck.end());
  return deck;
}
