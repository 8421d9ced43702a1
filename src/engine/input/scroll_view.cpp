#include "engine/input/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/input/input.h"
#include "engine/input/slider.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "engine/scene/world.h"

template class ClassTable<ScrollView, Field<&ScrollView::bar>, Field<&ScrollView::ends>,
                          Field<&ScrollView::fromEnd>, Field<&ScrollView::snap>>;

namespace {
constexpr float wheelStep = 120;     // UI pixels per step
constexpr float centeringRate = 12;  // the remaining way shrinks by exp(-centeringRate * seconds)
constexpr float minKnobLength = 48;
constexpr float edge = 2;  // in UI pixels; closer to an end, the view counts as being there

/// Calls a function for each entry that the content's layout places. Other contents have none.
template <class Function>
void ForEntries(const Object& content, Function&& function) {
  if (!content.Get<ChildLayout>()) return;
  for (const auto& child : content.children())
    if (child->activeSelf() && !child->dying()) function(*child);
}
/// Entries that were added since the last frame have no place until this is called.
void LayOutContent(const Object& content) {
  if (const auto layout = content.Get<ChildLayout>()) layout->Layout();
}
}  // namespace

void ScrollView::OnCreate() {
  auto& area = object().GetOrAdd<TouchArea>();
  area.OnWheel.Add(this, &ScrollView::OnWheelTurned);
  area.OnPress.Add(this, &ScrollView::OnHeldChanged);
  SetPosition(fromEnd ? 1 : 0);
  bar->OnPress.Add(this, [this](bool held) {
    dragged_ = true;
    OnHeldChanged(held);
    if (!held) Input::Instance().SetFocus(nullptr);  // so that keys turn the wheel again
  });
  bar->OnChange.Add(this, [this] {
    if (bar->value() == shown_) return;
    const Range range = Limits();
    ScrollTo(range.least + float(bar->value()) * range.Length());
  });
}
void ScrollView::OnEnable() {
  LayoutOnDraw(*this, [this] { UpdatePosition(); });
}

bool ScrollView::CanScroll() const {
  LayOutContent(*target);
  return Length() > ViewLength();
}
double ScrollView::position() const {
  const Range range = Limits();
  if (scrolled_ - range.least < edge) return 0;
  if (range.most - scrolled_ < edge) return 1;
  return (scrolled_ - range.least) / range.Length();
}
void ScrollView::SetPosition(double position) {
  LayOutContent(*target);
  centeringEntry_ = nullptr;
  Glide({0, 0});
  const Range range = Limits();
  ScrollTo(range.least + (std::isnan(position) ? 0 : float(position)) * range.Length());
}
void ScrollView::Center(Object& entry, bool atOnce) {
  LayOutContent(*target);
  Glide({0, 0});
  centeringEntry_ = entry;
  isCenteringInstant_ = atOnce;
  if (atOnce) ScrollTo(MiddleOf(entry) - ViewLength() / 2);
}

float ScrollView::Length() const { return target->size()[Axis()] + 2 * ends; }
float ScrollView::ViewLength() const { return target->parent()->size()[Axis()]; }
ScrollView::Range ScrollView::Limits() const {
  const float more = Length() - ViewLength();
  Range range{fromEnd ? std::min(more, 0.0f) : 0, fromEnd ? more : std::max(more, 0.0f)};
  if (!snap) return range;
  range = {INFINITY, -INFINITY};
  ForEntries(*target, [&](const Object& entry) {
    const float place = MiddleOf(entry) - ViewLength() / 2;
    range = {std::min(range.least, place), std::max(range.most, place)};
  });
  return range.most < range.least ? Range{0, 0} : range;
}
float ScrollView::MiddleOf(const Object& entry) const {
  float middle = Length() / 2;
  for (const Object* one = &entry; one && one != target.Get(); one = one->parent())
    middle += Axis() == 0 ? one->pose.position.x : -one->pose.position.y;
  return middle;
}
float ScrollView::AnchorPosition() const {
  if (anchor_ == ScrollAnchor::Start) return Limits().least;
  if (anchor_ == ScrollAnchor::End) return Limits().most;
  if (!anchorEntry_ || !anchorEntry_->activeSelf()) return lastAnchorPosition_;
  return MiddleOf(*anchorEntry_) -
         anchorEntry_->size()[Axis()] * anchorEntry_->pose.scale[Axis()] / 2;
}
Ref<Object> ScrollView::EntryAt(float place) const {
  const Object* nearest = nullptr;
  float least = INFINITY;
  ForEntries(*target, [&](const Object& entry) {
    const float away = std::abs(MiddleOf(entry) - place);
    if (away < least) nearest = &entry, least = away;
  });
  return const_cast<Object*>(nearest);
}

void ScrollView::ScrollTo(float place) {
  const Range range = Limits();
  scrolled_ = std::clamp(place, range.least, range.most);
  if (range.Length() < 1) anchor_ = fromEnd ? ScrollAnchor::End : ScrollAnchor::Start;
  else if (range.most - scrolled_ < edge) anchor_ = ScrollAnchor::End;
  // At the start of a chat, older messages may still be added above.
  else if (scrolled_ - range.least < edge && !fromEnd) anchor_ = ScrollAnchor::Start;
  else anchor_ = ScrollAnchor::Entry;
  anchorEntry_ = anchor_ == ScrollAnchor::Entry ? EntryInMiddle() : nullptr;
  lastAnchorPosition_ = AnchorPosition();
}

void ScrollView::Move(glm::vec2 pixels) {
  if (dragging()) {
    dragged_ = true;
    centeringEntry_ = nullptr;
  }
  const float before = scrolled_;
  ScrollTo(scrolled_ - pixels.x + pixels.y);
  if (scrolled_ == before && !dragging()) Glide({0, 0});
}
void ScrollView::OnWheelTurned(float steps) {
  if (!snap) {
    centeringEntry_ = nullptr;
    return Glide(RemainingGlide() + mask * glm::vec2(steps, -steps) * wheelStep);
  }
  const Ref<Object> from = centeringEntry_ ? centeringEntry_ : EntryInMiddle();
  if (from) Center(*EntryAt(MiddleOf(*from) - steps * from->size()[Axis()]));
}
void ScrollView::OnHeldChanged(bool held) {
  if (held) return void(centeringEntry_ = nullptr);
  const glm::vec2 glides = RemainingGlide();
  if (snap && dragged_)
    if (const auto entry = EntryAt(scrolled_ + ViewLength() / 2 - glides.x + glides.y))
      Center(*entry);
  dragged_ = false;
}

void ScrollView::OnFrame() {
  DragObject::OnFrame();
  if (!centeringEntry_) return;
  const Range range = Limits();
  const float place = MiddleOf(*centeringEntry_) - ViewLength() / 2;
  const float way = std::clamp(place, range.least, range.most) - scrolled_;
  if (std::abs(way) >= 0.5f) {
    const float seconds = float(World::Current().unscaledFrameTime());
    return ScrollTo(scrolled_ + way * (1 - std::exp(-centeringRate * seconds)));
  }
  ScrollTo(place);
  centeringEntry_ = nullptr;
}

void ScrollView::UpdatePosition() {
  if (centeringEntry_ && isCenteringInstant_)
    ScrollTo(MiddleOf(*centeringEntry_) - ViewLength() / 2);
  else ScrollTo(scrolled_ + AnchorPosition() - lastAnchorPosition_);
  const float start = (Length() - ViewLength()) / 2 - std::round(scrolled_);
  target->pose.position[Axis()] = Axis() == 0 ? start : -start;

  if (const auto entry = snap && !centeringEntry_ && !dragged_ ? EntryInMiddle() : nullptr)
    if (std::abs(MiddleOf(*entry) - ViewLength() / 2 - scrolled_) > 1) Center(*entry);
  ShowBar();
}
void ScrollView::ShowBar() {
  const bool moves = Limits().Length() >= 1;
  ListenForDrags(moves);
  bar->object().SetActive(moves);
  if (!moves) return;
  const float whole = bar->object().size()[Axis()];
  bar->SetKnobLength(std::min(std::max(whole * ViewLength() / Length(), minKnobLength), whole));
  shown_ = position();
  bar->SetValue(shown_);
}
