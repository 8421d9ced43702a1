#include "rewards/spinning_wheel_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<SpinningWheelController>;
