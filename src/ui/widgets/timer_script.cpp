#include "ui/widgets/timer_script.h"

#include <cmath>

#include "core/ui_tools.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"

template class ClassTable<TimerScript>;

void TimerScript::OnCreate() { timeText = object().Require<Label>(); }
void TimerScript::SetTimeLeft(double seconds) {
  _timeLeft = seconds;
  _active = true;
}

void TimerScript::OnFrame() {
  if (!_active) return;
  _timeLeft -= World::Current().unscaledFrameTime();
  if (_timeLeft > 0)
    return timeText->SetText(UITools::FormatTimeSeconds(std::nearbyint(_timeLeft)));
  _active = false;
  OnTimeZero();
}
