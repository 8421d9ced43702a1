#include "ui/loading/progress_bar.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<ProgressBar, Field<&ProgressBar::RewardLabel>, Field<&ProgressBar::Mask>,
                          Field<&ProgressBar::MaskColor>, Field<&ProgressBar::MinWidth>,
                          Field<&ProgressBar::MaxWidth>>;

void ProgressBar::SetProgress(int start, int current, int target, int64_t reward) {
  current_ = current;
  target_ = target;
  const double whole = double(target) - start;
  const double part = whole != 0 ? (double(current) - start) / whole : IsFilled();
  RewardLabel->SetText(std::to_string(reward));
  Mask->color = MaskColor;
  Mask->SetWidth(float(MaxWidth - std::nearbyint((MaxWidth - MinWidth) * part)));
}
