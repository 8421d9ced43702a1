#include "ui/popups/frame_fit.h"

#include <cmath>

#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"

template class ClassTable<FrameFit, Optional<&FrameFit::table>>;

void FrameFit::OnEnable() {
  if (!table) table = object().Require<Table>();
  LayoutOnDraw(*this, [this] { Fit(); });
}
void FrameFit::Fit() {
  table->Layout();
  Object* frame = table->object().parent();
  while (frame && frame->name != "Frame") frame = frame->parent();
  if (!frame) return;  // the template is shown on its own
  const float height = frame->size().y - table->object().size().y + table->whole().y;
  const float even = std::ceil(height / 6) * 6;  // keeps its edges on whole pixels
  if (frame->size().y == even) return;
  frame->SetSize({frame->size().x, even});
  table->Layout();
}
