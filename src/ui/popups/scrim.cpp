#include "ui/popups/scrim.h"

#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "ui/top_bar_controller.h"

template class ClassTable<Scrim>;

void Scrim::OnEnable() {
  if (object().layer == Layer::Over)
    object().Require<TouchArea>().size = object().size() * 2.0f;  // reaches beyond all edges
  LayoutOnDraw(*this, [this] { Fit(); });
}
/// Leaves out the top bar, which may appear while the scrim is shown.
void Scrim::Fit() {
  Place place = object().place();
  const float bar = TopBarController::Instance().BarHeight();
  if (place.top == bar) return;
  place.top = bar;
  object().SetPlace(place);
}
