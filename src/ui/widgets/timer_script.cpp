#include "ui/widgets/timer_script.h"

#include "core/ui_tools.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"

template class ClassTable<TimerScript>;

void TimerScript::OnCreate() { timeText_ = object().Require<Label>(); }
void TimerScript::SetTimeLeft(double seconds) {
  timeLeft_ = seconds;
  active_ = true;
}

void TimerScript::OnFrame() {
  if (!active_) return;
  timeLeft_ -= World::Current().unscaledFrameTime();
  if (timeLeft_ > 0)
    return timeText_->SetText(UITools::FormatTimeSeconds(std::nearbyint(timeLeft_)));
  active_ = false;
  OnTimeZero();
}
