#include "blackjack/blackjack_event_queue.h"

#include "blackjack/blackjack_command.h"
#include "blackjack/blackjack_controller.h"
#include "core/ui_tools.h"

void BlackjackEventQueue::ListenTo(BlackjackClientServerServiceComponent& client,
                                   const Tracked& listener) {
  using enum BlackjackCommand::Handling;
  for (const BlackjackCommand& command : BlackjackController::Commands()) {
    if (command.handling == Ignored) continue;
    (client.*command.event).Add(&listener, [this, &command](const Json& payload) {
      if (command.handling == AtOnce) return Replay(*command.operation, payload);
      Append({payload, command.operation});
      RemoveIfExpired();
      StartNext();
    });
  }
}
void BlackjackEventQueue::Poll() {
  if (++framesWaited_ < 15) return;
  framesWaited_ = 0;
  RemoveIfExpired();
  StartNext();
}

/// Sets the event's timeOut, which is a point in time, not a duration.
void BlackjackEventQueue::EndCurrentIn(double seconds) {
  if (ActionData* event = current()) event->timeOut = UITools::UnixTimeNow() + seconds;
}
void BlackjackEventQueue::RemoveIfExpired() {
  const ActionData* event = current();
  if (event && event->timeOut != 0 && event->timeOut < UITools::UnixTimeNow()) RemoveCurrent();
}
