#include "ui/widgets/timer_component.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/class_table.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"

template class ClassTable<TimerComponent, Field<&TimerComponent::above30PercentColor>,
                          Field<&TimerComponent::below30PercentColor>, Field<&TimerComponent::mask>,
                          Field<&TimerComponent::time>, Field<&TimerComponent::maskSprite>>;

void TimerComponent::OnCreate() { maxProcessHeight_ = mask->ClipSize().x; }

void TimerComponent::StartTimer(float seconds, Callback<> onComplete) {
  onComplete_ = std::move(onComplete);
  timePassed_ = 0;
  duration_ = seconds;
}
void TimerComponent::StopTimer() { StartTimer(0, {}); }

void TimerComponent::OnFrame() {
  if (duration_ == 0) return;
  timePassed_ += World::Current().unscaledFrameTime();
  const double part = timePassed_ / duration_;
  time->SetText(std::to_string(int(std::max(duration_ - std::floor(timePassed_), 0.0))));
  mask->clipCenter.x = float(part) * maxProcessHeight_;
  maskSprite->color = part >= 0.7 ? below30PercentColor : above30PercentColor;
  if (timePassed_ < duration_) return;
  duration_ = 0;
  onComplete_();  // may start the next countdown
}
