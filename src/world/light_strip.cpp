#include "world/light_strip.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"

template class ClassTable<LightPoint, Field<&LightPoint::Invisible>>;
template class ClassTable<LightStrip, Field<&LightStrip::Index>, Field<&LightStrip::MoveSpeed>>;

void LightPoint::Init(int place) {
  object().name = "Light_" + std::to_string(place);
  sprite_ = object().Require<Widget>();
  sprite_->visible = false;
}
void LightPoint::Toggle(bool on) {
  if (Invisible) return;
  IsEnabled = on;
  sprite_->visible = on;
}

void LightStrip::Init() {
  lightPoints_ = object().GetAllBelow<LightPoint>();
  for (size_t i = 0; i < lightPoints_.size(); ++i) lightPoints_[i]->Init(int(i));
  object().name = "Strip_" + std::to_string(Index);
}
void LightStrip::Toggle(int place, bool on) {
  if (place >= 0 && place < TotalLights()) lightPoints_[size_t(place)]->Toggle(on);
}
void LightStrip::Invert(int place) {
  if (place < TotalLights()) Toggle(place, !lightPoints_[size_t(place)]->IsEnabled);
}
void LightStrip::Stop() {
  StopRoutines();
  for (const auto& light : lightPoints_) light->Toggle(false);
}

void LightStrip::Play(int simulateLightsAmount, LightGroup::AnimationType type) {
  Stop();
  simulateLightsAmount_ = simulateLightsAmount;
  if (simulateLightsAmount <= 0) return;  // otherwise the pattern would loop without ever waiting
  switch (type) {
    case LightGroup::AnimationType::ONE_BY_ONE:
      OneByOne();
      break;
    case LightGroup::AnimationType::TRAVEL_REPEAT:
      TravelRepeat();
      break;
    case LightGroup::AnimationType::TRAVEL_OPPOSITE:
      TravelOpposite();
      break;
    case LightGroup::AnimationType::BLINK_ALTERNATING:
      BlinkAlternating();
      break;
  }
}
Routine LightStrip::OneByOne() {
  for (bool on = true;; on = !on)
    for (int i = 0; i < simulateLightsAmount_; ++i) {
      Toggle(i, on);
      co_await Seconds(MoveSpeed / 2);
    }
}
/// Moves a group of five lit lamps along the strip.
Routine LightStrip::TravelRepeat() {
  while (true)
    for (int i = 0; i < simulateLightsAmount_ + 5; ++i) {
      Toggle(i, true);
      Toggle(i - 5, false);
      co_await Seconds(MoveSpeed / 2);
    }
}
/// Runs from the middle outwards. Needs an even number of places; the last one never changes.
Routine LightStrip::TravelOpposite() {
  simulateLightsAmount_ += simulateLightsAmount_ % 2;
  const int half = simulateLightsAmount_ / 2, middle = half - 1;
  while (true)
    for (int i = 0; i < half; ++i) {
      Invert(middle - i);
      if (i > 0) Invert(middle + i);
      co_await Seconds(MoveSpeed);
    }
}
Routine LightStrip::BlinkAlternating() {
  while (true) {
    for (int i = alternatingToggle_; i < TotalLights(); i += 2) Invert(i);
    alternatingToggle_ = !alternatingToggle_;
    co_await Seconds(MoveSpeed);
  }
}
