#pragma once

#include <vector>

#include "world/light_group.h"

class Widget;

/// One lamp.
class LightPoint : public Component {
 public:
  bool IsEnabled = false;

  void Init(int place);
  void Toggle(bool on);

 private:
  bool Invisible = false;  // a gap in the strip: never lights up
  Ref<Widget> sprite_;
};

/// A row of lamps.
class LightStrip : public Component {
 public:
  int Index = 0;  // strips of a group with the same index keep in step

  void Init();
  int TotalLights() const { return int(lightPoints_.size()); }
  /// Plays a pattern until Stop is called. It runs over the given number of places, even if the
  /// strip has fewer lamps, so that strips of different lengths keep in step.
  void Play(int simulateLightsAmount, LightGroup::AnimationType type);
  void Stop();  // also switches off all lamps

 private:
  Routine OneByOne();
  Routine TravelRepeat();
  Routine TravelOpposite();
  Routine BlinkAlternating();
  void Toggle(int place, bool on);
  void Invert(int place);

  float MoveSpeed = 0.5f;  // seconds per step

  std::vector<Ref<LightPoint>> lightPoints_;
  int simulateLightsAmount_ = 0;
  bool alternatingToggle_ = false;  // whether the odd lamps are inverted next
};
