#include "poker/table/hand_records.h"

#include "engine/data/records.h"

PokerNewHandData::PokerNewHandData(const Json& payload) {
  payload.Take("roundsStarted", roundsStarted);
  for (const Json& chips : payload["playerChips"].items())
    playerData.push_back({int(playerData.size()), chips.As<int64_t>()});
}

PokerDealerIndexData::PokerDealerIndexData(const Json& payload) {
  payload.Take("dealer_index", dealerIndex);
}

PokerCardsData::PokerCardsData(const Json& payload) {
  payload.Take("name", name);
  dealSequence = ReadValues<int>(payload["deal_sequence"]);
  payload.Take("playerindex", playerIndex);
  cards = ReadCards(payload["cards"]);
  payload.Take("animationTime", animationTime);
  payload.Take("dealer_index", dealerIndex);
  payload.Take("small_blind_index", smallBlindIndex);
  payload.Take("big_blind_index", bigBlindIndex);
  payload.Take("small_blind", smallBlind);
  payload.Take("big_blind", bigBlind);
  payload.Take("min_bet", minBet);
  payload.Take("side_bet", sideBet);
}

PokerMoveData::PokerMoveData(const Json& payload) {
  payload.Take("index", index);
  payload.Take("name", name);
  type = PokerPlayer::Action(payload.Get<int>("type"));
  payload.Take("money", money);
  payload.Take("costCall", costCall);
  payload.Take("chipsLeft", chipsLeft);
  payload.Take("can_check", canCheck);
}

PokerNewRoundData::PokerNewRoundData(const Json& payload) {
  payload.Take("name", name);
  payload.Take("round", round);
  cards = ReadCards(payload["cards"]);
}

PokerShowOrHideCardsData::PokerShowOrHideCardsData(const Json& payload) {
  payload.Take("index", index);
  payload.Take("name", name);
  payload.Take("time", time);
}

PokerCardsRevealedData::PokerCardsRevealedData(const Json& payload) {
  payload.Take("index", index);
  payload.Take("name", name);
  cards = ReadCards(payload["cards"]);
}
