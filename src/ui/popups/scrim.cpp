#include "ui/popups/scrim.h"

#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "ui/top_bar_controller.h"

template class ClassTable<Scrim>;

void Scrim::OnEnable() {
  if (object().layer == Layer::Over)
    object().Require<TouchArea>().size = object().size() * 2.0f;  // far over every edge
  LayoutOnDraw(*this, [this] { Fit(); });
}
/// The bar may come while it is shown, with the first map.
void Scrim::Fit() {
  Place place = object().place();
  const float bar = TopBarController::Instance().BarHeight();
  if (place.top == bar) return;
  place.top = bar;
  object().SetPlace(place);
}
