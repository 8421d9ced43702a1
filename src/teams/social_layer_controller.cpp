#include "teams/social_layer_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<SocialLayerController>;
