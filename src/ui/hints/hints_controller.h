#pragma once

#include <string>

#include "engine/manager.h"

/// The tutorial and the hints.
class HintsController : public Manager<HintsController> {
 public:
  enum class TutorialTypes { REGULAR, SHORT, FREEDOM };

  TutorialTypes tutorialType = TutorialTypes::REGULAR;
  bool SendStarterFlowAnalytics = false;

  void Init() {}
  void StartTutorial() {}
  bool IsTutorialActive() const { return false; }
  void SendSFAnalyticEvent(const std::string& /*tutorialName*/) {}
};
