#include "shop/shop_dialogue_container_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<ShopDialogueContainerComponent>;
