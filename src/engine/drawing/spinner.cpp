#include "engine/drawing/spinner.h"

#include <cmath>

#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<Spinner, Field<&Spinner::turnSeconds>>;

void Spinner::OnFrame() {
  const double turns = World::Current().unscaledTime() / turnSeconds;
  object().pose.degrees = float(-360 * (turns - std::floor(turns)));
}
