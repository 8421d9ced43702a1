#include "poker/table/room_records.h"

#include "engine/base/log.h"

PokerTurnStartData::PokerTurnStartData(const Json& payload) {
  payload.TryGet("index", index);
  payload.TryGet("name", name);
  payload.TryGet("turntime", turnTime);
  payload.TryGet("chipAmount", chipAmount);
  payload.TryGet("potAmount", potAmount);
  payload.TryGet("betAmount", betAmount);
  payload.TryGet("costCall", costCall);
  payload.TryGet("minRaise", minRaise);
  payload.TryGet("maxRaise", maxRaise);
  payload.TryGet("raiseSteps", raiseSteps);
}

PokerRoomData::PokerRoomData(const Json& payload) {
  const Json state = payload["initRoomData"];
  if (!state.IsObject()) {
    LogError("the room has sent no state");
    return;
  }
  roomData = state;
  payload.TryGet("name", name);
  payload.TryGet("seatIndex", seatIndex);
  state.TryGet("dealVersion", dealVersion);
  state.TryGet("isTutorial", isTutorialGame);
  state.TryGet("tourneyStarted", tourneyStarted);
  state.TryGet("spinAndPlayPrize", spinAndPlayPrize);
  state.TryGet("rematchCost", rematchCost);

  state.TryGet("seats", seats);
  playerData = ReadPlayers(state["playerData"]);
  playersToSetOnTable = ReadPlayers(state["playersToSetOnTable"]);
  hasCards = !playerData.empty() && playerData.back().hasCards;

  state.TryGet("dealer", dealer);
  state.TryGet("smallblind", smallBlind);
  state.TryGet("bigblind", bigBlind);
  state.TryGet("handbetamount", handBetAmount);
  state.TryGet("potSize", potSize);
  state.TryGet("roundsStarted", roundsStarted);
  tableCards = ReadCards(state["tableCards"]);
  state.TryGet("setPlayerInTurnIndex", setPlayerInTurnIndex);
  state.TryGet("setPlayerInTurnTime", setPlayerInTurnTime);
  if (const Json turn = state["turnInfo"]; turn.IsObject()) turnData = PokerTurnStartData(turn);
}
