#include "ui/popups/small_info_popup.h"

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"

template class ClassTable<SmallInfoPopup, Tap<&SmallInfoPopup::close>>;

void SmallInfoPopup::OnEnable() {
  object().pose.scale = {1, 1};
  TweenScale(object(), {0, 0}, 0.5).From().Name("popup");
}
void SmallInfoPopup::close() { object().SetActive(false); }
