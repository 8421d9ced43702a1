#include "world/navigation_holder.h"

#include <ranges>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"

template class ClassTable<NavigationDot, Field<&NavigationDot::off>, Field<&NavigationDot::on>>;
template class ClassTable<NavigationHolder, Field<&NavigationHolder::dot>,
                          Field<&NavigationHolder::DOT_WIDTH>>;

void NavigationDot::Show(bool current) {
  off->object().SetActive(!current);
  on->object().SetActive(current);
}

void NavigationHolder::SetNavigation(int pages) {
  object().SetActive(pages >= 2);
  if (pages < 2) return;
  dot.Show(std::views::iota(0, pages), [this](NavigationDot& one, int page) {
    one.object().pose.position = {page * DOT_WIDTH, 0, 0};
  });
  object().pose.position.x = float(-DOT_WIDTH * (pages - 1)) / 2;
}
void NavigationHolder::SetPage(int page) {
  for (const auto& one : dot.Shown()) page-- == 0 ? one->SetActive() : one->SetInactive();
}
