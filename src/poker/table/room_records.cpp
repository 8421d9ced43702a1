#include "poker/table/room_records.h"

#include "engine/base/log.h"

PokerTurnStartData::PokerTurnStartData(const Json& payload) {
  payload.Take("index", index);
  payload.Take("name", name);
  payload.Take("turntime", turnTime);
  payload.Take("chipAmount", chipAmount);
  payload.Take("potAmount", potAmount);
  payload.Take("betAmount", betAmount);
  payload.Take("costCall", costCall);
  payload.Take("minRaise", minRaise);
  payload.Take("maxRaise", maxRaise);
  payload.Take("raiseSteps", raiseSteps);
}

PokerRoomData::PokerRoomData(const Json& payload) {
  const Json state = payload["initRoomData"];
  if (!state.IsObject()) {
    LogError("the room has told no state");
    return;
  }
  roomData = state;
  payload.Take("name", name);
  payload.Take("seatIndex", seatIndex);
  state.Take("dealVersion", dealVersion);
  state.Take("isTutorial", isTutorialGame);
  state.Take("tourneyStarted", tourneyStarted);
  state.Take("spinAndPlayPrize", spinAndPlayPrize);
  state.Take("rematchCost", rematchCost);

  state.Take("seats", seats);
  playerData = ReadPlayers(state["playerData"]);
  playersToSetOnTable = ReadPlayers(state["playersToSetOnTable"]);
  hasCards = !playerData.empty() && playerData.back().hasCards;

  state.Take("dealer", dealer);
  state.Take("smallblind", smallBlind);
  state.Take("bigblind", bigBlind);
  state.Take("handbetamount", handBetAmount);
  state.Take("potSize", potSize);
  state.Take("roundsStarted", roundsStarted);
  tableCards = ReadCards(state["tableCards"]);
  state.Take("setPlayerInTurnIndex", setPlayerInTurnIndex);
  state.Take("setPlayerInTurnTime", setPlayerInTurnTime);
  if (const Json turn = state["turnInfo"]; turn.IsObject()) turnData = PokerTurnStartData(turn);
}
