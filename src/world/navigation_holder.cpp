#include "world/navigation_holder.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/template.h"

template class ClassTable<NavigationDot, Field<&NavigationDot::off>, Field<&NavigationDot::on>>;
template class ClassTable<NavigationHolder, Field<&NavigationHolder::dot>,
                          Field<&NavigationHolder::DOT_WIDTH>>;

void NavigationDot::Show(bool current) {
  off->object().SetActive(!current);
  on->object().SetActive(current);
}

void NavigationHolder::OnCreate() {
  dot->object().SetActive(false);
  dots_ = {dot};
}
void NavigationHolder::SetNavigation(int pages) {
  object().SetActive(pages >= 2);
  if (pages < 2) return;
  while (int(dots_.size()) < pages)
    dots_.push_back(Copy(dot->object(), object()).Get<NavigationDot>());
  for (int i = 0; i < int(dots_.size()); ++i) {
    Object& one = dots_[size_t(i)]->object();
    one.SetActive(i < pages);
    one.pose.position.x = float(i * DOT_WIDTH);
    one.pose.position.y = 0;
  }
  object().pose.position.x = float(-DOT_WIDTH * (pages - 1)) / 2;
}
void NavigationHolder::SetPage(int page) {
  for (const auto& one : dots_) one->SetInactive();
  dots_.at(size_t(page))->SetActive();
}
