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

void BlackjackEventQueue::EndCurrentIn(double seconds) {
  if (ActionData* event = current()) event->endsAt = UITools::UnixTimeNow() + seconds;
}
void BlackjackEventQueue::RemoveIfExpired() {
  const ActionData* event = current();
  if (event && event->endsAt != 0 && event->endsAt < UITools::UnixTimeNow()) RemoveCurrent();
}
