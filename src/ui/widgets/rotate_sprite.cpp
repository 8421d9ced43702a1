#include "ui/widgets/rotate_sprite.h"

#include "engine/scene/class_table.h"

template class ClassTable<RotateSprite, Field<&RotateSprite::rSpeed>>;

void RotateSprite::OnFrame() { object().pose.degrees += rSpeed; }
