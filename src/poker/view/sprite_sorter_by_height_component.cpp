#include "poker/view/sprite_sorter_by_height_component.h"

#include "engine/base/text.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"

template class ClassTable<SpriteSorterByHeightComponent>;

void SpriteSorterByHeightComponent::OnStart() {
  startHeight_ = object().WorldPosition().y;
  UpdateSortingOrder();
}
void SpriteSorterByHeightComponent::OnFixedStep() {
  if (object().WorldPosition().y != startHeight_) UpdateSortingOrder();
}
void SpriteSorterByHeightComponent::UpdateSortingOrder() {
  int order = -int(RoundToEven((object().WorldPosition().y + 540) * 20));
  if (order > 0 && order % 2 == 1) --order;
  object().Get<SpriteRenderer>()->depth = order;
}
