#include "analytics/analytics_handler.h"
#include "poker/table/poker_client_server_service_component.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_games_controller.h"
#include "world/region.h"

using enum Location::LocationType;

// The events of a hand, which the view shows.

void PokerController::Q_OnNewHandStartedEvent(Json payload) {
  if (location->isTournament()) BeginTournament();
  OnNewHandStarted(PokerNewHandData(payload));
}
void PokerController::Q_OnDealerIndexEvent(Json payload) {
  OnDealerIndex(PokerDealerIndexData(payload));
}
void PokerController::Q_OnDealPlayerCardsEvent(Json payload) {
  OnDealCards(PokerCardsData(payload));
}
void PokerController::Q_OnPlayerTurnStartEvent(Json payload) {
  OnTurnStart(PokerTurnStartData(payload));
}
void PokerController::Q_OnPlayerMoveEvent(Json payload) {
  const PokerMoveData move(payload);
  if (move.index == playerSeatIndex)
    awaitsShowdown_ = move.chipsLeft == 0 && move.type != PokerPlayer::Action::FOLD;
  OnMove(move);
}
void PokerController::Q_OnNewRoundEvent(Json payload) { OnNewRound(PokerNewRoundData(payload)); }
void PokerController::Q_OnShowOrHideCardsEvent(Json payload) {
  OnShowOrHideCards(PokerShowOrHideCardsData(payload));
}
void PokerController::Q_OnPlayerCardsRevealedEvent(Json payload) {
  const PokerCardsRevealedData revealed(payload);
  if (revealed.index == playerSeatIndex) awaitsShowdown_ = true;
  OnPlayerCardsRevealed(revealed);
}
void PokerController::Q_OnDevideWinningsEvent(Json payload) {
  awaitsShowdown_ = false;
  OnDevideWin(PokerDevideWinningsData(payload));
}
void PokerController::Q_OnPlayerIsAwayEvent(Json payload) {
  OnPlayerIsAway(PokerPlayerAwayData(payload));
}

// The view shows these events at once, so they finish here.

void PokerController::Q_OnPlayerStatusEvent(Json payload) {
  OnPlayerStatus(PokerPlayerStatusData(payload));
  actionFinished();
}
void PokerController::Q_OnPlayerStatusBatchEvent(Json payload) {
  for (const Json& status : payload["statusList"].items())
    OnPlayerStatus(PokerPlayerStatusData(status));
  actionFinished();
}

// The player's decisions.

void PokerController::HandleOnPlayerAction(PokerPlayer::Action action, int64_t value) {
  using enum PokerPlayer::Action;
  using ConnectionState = BaseClientServerServiceComponent::ConnectionState;
  if (!IsInRoom()) {
    if (action == EXITROOM) LeaveWithoutRoom();
    else if (client_ && client_->sfsConnectionState() == ConnectionState::ONLINE)
      RestartPokerGame();
    return;
  }
  if (action == SHOWCARDS || action == HIDECARDS)
    return client_->SendShowOrHideCards(action == SHOWCARDS);
  if (action == ISBACK) return client_->SendPlayerBack();
  if (action != EXITROOM) return client_->SubmitUserDecision(action, value);
  if (location->type() == SIT_N_GO_TOURNAMENT_SALOON && !isTournyStarted)
    AnalyticsHandler::Instance().DeltaPlayerLeftTournament(
        location->facts(), gameId, PokerGamesController::Instance().timeWaiting,
        int(ActiveUsers.size()));
  HandleForceLeave();
}
void PokerController::HandleOnPauzeGame(bool on) { client_->PauzeGame(on); }
