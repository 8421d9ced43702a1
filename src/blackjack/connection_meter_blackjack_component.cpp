#include "blackjack/connection_meter_blackjack_component.h"

#include <array>

#include "blackjack/blackjack_event_handler.h"
#include "core/localization_controller.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<ConnectionMeterBlackjackComponent,
                          Field<&ConnectionMeterBlackjackComponent::frontSprite>,
                          Field<&ConnectionMeterBlackjackComponent::cross>,
                          Field<&ConnectionMeterBlackjackComponent::goMessage>,
                          Field<&ConnectionMeterBlackjackComponent::txtMessage>>;

namespace {
/// Pairs of a quality and the part of the meter that is lit below it.
constexpr std::array<std::pair<float, float>, 4> bjMeterSteps{
    {{0.4f, 0.2f}, {0.7f, 0.4f}, {0.85f, 0.6f}, {0.95f, 0.8f}}};
}  // namespace

void ConnectionMeterBlackjackComponent::OnCreate() { Show(1, false, nullptr); }
void ConnectionMeterBlackjackComponent::OnStart() {
  BlackjackEventHandler& hub = BlackjackEventHandler::Instance();
  hub.OnSfStatusReport.Add(this, &ConnectionMeterBlackjackComponent::OnSfStatusReport);
  hub.OnSfResponseTimeReport.Add(this, &ConnectionMeterBlackjackComponent::OnConnectionChanged);
}

void ConnectionMeterBlackjackComponent::OnSfStatusReport(ConnectionState state) {
  state_ = state;
  if (state == ConnectionState::DISCONNECTED || state == ConnectionState::ERROR)
    Show(0, true, "connection_status_2");
}
void ConnectionMeterBlackjackComponent::OnConnectionChanged(float response) {
  if (state_ != ConnectionState::ONLINE) return;
  const float quality = 1 - response;
  float fill = quality > 0 ? 1 : 0;
  for (const auto& [below, part] : bjMeterSteps)
    if (fill == 1 && quality < below) fill = part;
  Show(fill, false, quality < 0.7f ? "connection_status_1" : nullptr);
}
void ConnectionMeterBlackjackComponent::Show(float fill, bool lost, const char* message) {
  frontSprite->fill = fill;
  frontSprite->color = PaletteColor(fill > 0.4f ? "lilac" : "chilli");
  cross->SetActive(lost);
  goMessage->SetActive(message);
  if (message) txtMessage->SetText(LocalizationController::Localize(*txtMessage, message));
}
