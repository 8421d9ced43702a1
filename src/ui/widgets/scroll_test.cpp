#include "ui/widgets/scroll_test.h"

#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"

template class ClassTable<ScrollTest>;

void ScrollTest::OnStart() { uiTexture_ = object().Require<Texture>(); }
void ScrollTest::OnFrame() {
  Viewport& part = uiTexture_->part;
  part = {part.x, std::fmod(part.y + 0.03f, 1.0f), 2, 1};
}
