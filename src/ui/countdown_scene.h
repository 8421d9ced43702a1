#pragma once

#include "engine/component.h"

class CountdownLabel;

/// Shows the engine at work: a button that starts a countdown.
class CountdownScene : public Component {
 private:
  void OnCreate() override;
  void StartCountdown();
  void OnFinished();

  Ref<CountdownLabel> countdown;
  Ref<Object> startButton;
};
