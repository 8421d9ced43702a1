#include "engine/drawing/gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"

template class ClassTable<Gauge, Field<&Gauge::fill>>;

void Gauge::OnEnable() { Show(); }
void Gauge::SetValue(float value) {
  value_ = std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
  Show();
}
void Gauge::Show() {
  if (!fill) return;
  const float margin = fill->place().left.value_or(0), height = fill->size().y;
  const float whole = object().size().x - 2 * margin;
  fill->SetActive(value_ > 0);
  fill->SetSize({std::min(std::max(whole * value_, height), whole), height});
  fill->SetPlace(fill->place());
}
