#include "poker/view/buttons_manager.h"

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "poker/view/poker_positions.h"
#include "ui/sound_engine.h"

template class ClassTable<ButtonsManager>;

void ButtonsManager::InitButtons() {
  button_ = AddChild("pokerroom/objects/ButtonDealer", object());
  button_->SetWorldPosition(table_.layout().GetDealerButtonStartPosition());
}
void ButtonsManager::MoveButton(int index, bool instant) {
  const glm::vec3 place = table_.layout().GetDealerButtonPosition(index);
  if (instant) {
    StopTween(*button_, "move");
    return button_->SetWorldPosition(place);
  }
  if (table_.isInView()) SoundEngine::PlayAudioFromResource("swipe");
  TweenWorldPosition(*button_, place, 0.3).Ease(Easing::Linear).Name("move").Id(table_.id());
}
