#include "poker/table/hand_records.h"

#include "engine/data/records.h"

PokerNewHandData::PokerNewHandData(const Json& payload) {
  payload.TryGet("roundsStarted", roundsStarted);
  for (const Json& chips : payload["playerChips"].items())
    playerData.push_back({int(playerData.size()), chips.As<int64_t>()});
}

PokerDealerIndexData::PokerDealerIndexData(const Json& payload) {
  payload.TryGet("dealer_index", dealerIndex);
}

PokerCardsData::PokerCardsData(const Json& payload) {
  payload.TryGet("name", name);
  dealSequence = ReadValues<int>(payload["deal_sequence"]);
  payload.TryGet("playerindex", playerIndex);
  cards = ReadCards(payload["cards"]);
  payload.TryGet("animationTime", animationTime);
  payload.TryGet("dealer_index", dealerIndex);
  payload.TryGet("small_blind_index", smallBlindIndex);
  payload.TryGet("big_blind_index", bigBlindIndex);
  payload.TryGet("small_blind", smallBlind);
  payload.TryGet("big_blind", bigBlind);
  payload.TryGet("min_bet", minBet);
  payload.TryGet("side_bet", sideBet);
}

PokerMoveData::PokerMoveData(const Json& payload) {
  payload.TryGet("index", index);
  payload.TryGet("name", name);
  type = PokerPlayer::Action(payload.Get<int>("type"));
  payload.TryGet("money", money);
  payload.TryGet("costCall", costCall);
  payload.TryGet("chipsLeft", chipsLeft);
  payload.TryGet("can_check", canCheck);
}

PokerNewRoundData::PokerNewRoundData(const Json& payload) {
  payload.TryGet("name", name);
  payload.TryGet("round", round);
  cards = ReadCards(payload["cards"]);
}

PokerShowOrHideCardsData::PokerShowOrHideCardsData(const Json& payload) {
  payload.TryGet("index", index);
  payload.TryGet("name", name);
  payload.TryGet("time", time);
}

PokerCardsRevealedData::PokerCardsRevealedData(const Json& payload) {
  payload.TryGet("index", index);
  payload.TryGet("name", name);
  cards = ReadCards(payload["cards"]);
}
