#pragma once

#include <cstdint>

#include "engine/input/touch.h"

class Widget;

/// Chooses a value from 0 to 1 with a knob that follows the pointer along a track:
///
///   <slider name="Amount" places="25" change="ChangeValue"/>
///
/// Once it was pressed, the arrow keys, Home and End move it too.
class Slider : public TouchArea {
 public:
  Event<> OnChange;  // once for each new value, also for one set by code

  /// Of so many places, equally far apart, that of the nearest; of a single one 0.
  double value() const;
  void SetValue(double value);    // held to 0..1
  void SetPlaces(int64_t count);  // 0: it may stand anywhere
  /// Along the track. A bar shows by it how much of something is seen.
  void SetKnobLength(float length);

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKey(Key key) override;
  void Press(bool held);
  void FollowPointer();
  void Tell(double before);  // if the value is another by now
  void Show();
  float Along(glm::vec2 point) const;  // the track, from its middle
  float KnobLength() const;
  float Way() const;  // of the knob, from one end to the other

  Ref<Object> knob;
  Ref<Object> fill;  // from the beginning of the track to the knob
  Ref<Widget> over;  // the light over the knob
  int64_t places = 0;
  bool downwards = false;  // 0 is above

  double value_ = 0;  // as it was set
  float grip_ = 0;    // from the pointer to the middle of the knob that it holds
};
