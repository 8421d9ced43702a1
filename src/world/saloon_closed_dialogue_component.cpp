#include "world/saloon_closed_dialogue_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<SaloonClosedDialogueComponent,
                          Tap<&SaloonClosedDialogueComponent::ButtonPressedOke>>;
