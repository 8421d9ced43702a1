#include "ui/widgets/location_timer.h"

#include "core/localization_controller.h"
#include "core/ui_tools.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/time_manager.h"

template class ClassTable<LocationTimer>;

Label& LocationTimer::TimeText() {
  if (!timeText_) timeText_ = object().Require<Label>();
  return *timeText_;
}
/// Starts or stops the timer. A stopped one is disabled, because the maps contain hundreds of them.
void LocationTimer::Run(double end, bool isCountdown) {
  end_ = end;
  isCountdown_ = isCountdown;
  SetEnabled(end != 0);
}

void LocationTimer::StarTimer(double timeLeft) {
  if (timeLeft <= 0) return TimeText().SetText(LocalizationController::Text("area_tba"));
  Run(TimeManager::Instance().getUnixTimeSeconds() + timeLeft, true);
  OnFrame();
}
void LocationTimer::ShowUntil(const std::string& text, double moment) {
  TimeText().SetText(text);
  Run(moment, false);
}
void LocationTimer::StopTimer(const std::string& replaceText) {
  TimeText().SetText(replaceText.empty() ? "00:00:00" : replaceText);
  Run(0, false);
  if (replaceText.empty()) OnTimeZero();  // may start the next countdown
}
void LocationTimer::OnFrame() {
  if (end_ == 0) return;
  const double left = end_ - TimeManager::Instance().getUnixTimeSeconds();
  if (left < 0) StopTimer("");  // not at 0: only now has the awaited event begun
  else if (isCountdown_) TimeText().SetText(UITools::FormatTimeSeconds(left));
}
