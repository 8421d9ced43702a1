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
  bool Invisible = false;  // it never lights
  Ref<Widget> sprite_;
};

/// A row of lamps.
class LightStrip : public Component {
 public:
  int Index = 0;  // strips of a group with the same one run in step

  void Init();
  int TotalLights() const { return int(lightPoints_.size()); }
  /// Runs the pattern over so many places, also those without a lamp, until it is stopped.
  void Play(int simulateLightsAmount, LightGroup::AnimationType type);
  void Stop();  // all lamps go dark

 private:
  Routine OneByOne();
  Routine TravelRepeat();
  Routine TravelOpposite();
  Routine BlinkAlternating();
  void Toggle(int place, bool on);
  void Invert(int place);

  float MoveSpeed = 0.5f;  // seconds of a step

  std::vector<Ref<LightPoint>> lightPoints_;
  int simulateLightsAmount_ = 0;
  bool alternatingToggle_ = false;  // the odd half is next
};
