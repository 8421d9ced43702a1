#include "engine/input/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/input/button.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"

template class ClassTable<Slider, Field<&Slider::knob>, Optional<&Slider::fill>,
                          Field<&Slider::over>, Field<&Slider::places>, Field<&Slider::downwards>,
                          Signal<&Slider::OnChange>>;

void Slider::OnCreate() {
  OnPress.Add(this, &Slider::Press);
  OnDrag.Add(this, [this](glm::vec2) { FollowPointer(); });
  OnHover.Add(this, [this](bool) { ShowHover(*this, *over); });
}
void Slider::OnEnable() {
  ShowDisabled(*this);
  LayoutOnDraw(*this, [this] { Show(); });  // the track may have another length now
}
void Slider::OnDisable() {
  TouchArea::OnDisable();
  ShowDisabled(*this);
}

double Slider::value() const {
  if (places <= 0) return value_;
  const double last = double(places - 1);
  return last == 0 ? 0 : std::round(value_ * last) / last;
}
void Slider::SetValue(double newValue) {
  const double before = value();
  value_ = std::isnan(newValue) ? 0 : std::clamp(newValue, 0.0, 1.0);
  NotifyIfChanged(before);
}
void Slider::SetPlaces(int64_t count) {
  const double before = value();
  places = count;
  NotifyIfChanged(before);
}
void Slider::NotifyIfChanged(double before) {
  Show();
  if (value() != before) OnChange();
}

float Slider::PositionOnTrack(glm::vec2 point) const { return downwards ? -point.y : point.x; }
float Slider::KnobLength() const { return downwards ? knob->size().y : knob->size().x; }
float Slider::KnobTravel() const {
  const glm::vec2 free = object().size() - knob->size();
  return std::max(downwards ? free.y : free.x, 0.0f);
}
void Slider::SetKnobLength(float length) {
  const glm::vec2 size = knob->size();
  knob->SetSize(downwards ? glm::vec2(size.x, length) : glm::vec2(length, size.y));
  Show();
}
void Slider::Show() {
  const float at = (float(value()) - 0.5f) * KnobTravel();
  glm::vec3& place = knob->pose.position;
  if (downwards) place.y = -at;
  else place.x = at;
  if (!fill) return;
  const float start = fill->place().left.value_or(0) - object().size().x / 2;
  fill->SetSize({std::max(at - start, 0.0f), fill->size().y});
}

void Slider::Press(bool held) {
  ShowHover(*this, *over);
  if (!held) return;
  Input::Instance().SetFocus(this);
  grip_ = PositionOnTrack(glm::vec2(knob->pose.position)) - PositionOnTrack(LocalPointerPosition());
  if (std::abs(grip_) > KnobLength() / 2) grip_ = 0;  // beside the knob: it moves to the pointer
  FollowPointer();
}
void Slider::FollowPointer() {
  if (const float way = KnobTravel(); way > 0)
    SetValue((PositionOnTrack(LocalPointerPosition()) + grip_) / way + 0.5);
}
void Slider::OnKey(Key key) {
  const auto step = [&](double sign) {
    // At least a tenth of the knob's length, which is a good step for a scroll bar, too.
    const double next = places > 1 ? 1 / double(places - 1) : 0;
    SetValue(value() + sign * std::max(next, 0.1 * KnobLength() / std::max(KnobTravel(), 1.0f)));
  };
  if (key == Key::Home) SetValue(0);
  if (key == Key::End) SetValue(1);
  if (key == Key::Left || key == (downwards ? Key::Up : Key::Down)) step(-1);
  if (key == Key::Right || key == (downwards ? Key::Down : Key::Up)) step(1);
}
