#include "ui/widgets/set_ui_gradient.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"

template class ClassTable<SetUIGradient, Field<&SetUIGradient::color1>,
                          Field<&SetUIGradient::color2>>;

void SetUIGradient::OnCreate() {
  auto& gradient = object().Require<Gradient>();
  gradient.bottom = color1;
  gradient.top = color2;
}
