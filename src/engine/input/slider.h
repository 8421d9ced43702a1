#pragma once

#include <cstdint>

#include "engine/input/touch.h"

class Widget;

/// Chooses a value from 0 to 1 with a knob that follows the pointer along a track:
///
///   <slider name="Amount" places="25" change="ChangeValue"/>
///
/// Once it was pressed, the arrow keys, Home and End move it, too.
class Slider : public TouchArea {
 public:
  Event<> OnChange;  // raised once for each new value, also if it is set by code

  /// The value, rounded to the nearest of `places` equally spaced ones; 0 if there is only one.
  double value() const;
  void SetValue(double value);    // clamped to 0..1
  void SetPlaces(int64_t count);  // 0: any value is possible
  /// The length along the track. On a scroll bar, it shows how much of the content is in view.
  void SetKnobLength(float length);

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKey(Key key) override;
  void Press(bool held);
  void FollowPointer();
  void NotifyIfChanged(double before);  // raises OnChange if the value has changed
  void Show();
  float PositionOnTrack(glm::vec2 point) const;  // the position along the track, from its middle
  float KnobLength() const;
  float KnobTravel() const;  // how far the knob can move

  Ref<Object> knob;
  Ref<Object> fill;  // from the start of the track to the knob
  Ref<Widget> over;  // the hover light of the knob
  int64_t places = 0;
  bool downwards = false;  // vertical, with 0 at the top

  double value_ = 0;  // as it was set, not rounded to a place
  float grip_ = 0;    // from the pointer to the middle of the held knob
};
