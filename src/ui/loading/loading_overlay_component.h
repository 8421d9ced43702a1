#pragma once

#include <string>

#include "engine/component.h"

/// The full-screen loading overlay, with its restart screen and its connection-problem panel.
class LoadingOverlayComponent : public Component {
 public:
  void SetIsActive(bool active) { isActive_ = active; }  // it turns and counts its time
  void EnableRestartScreen(const std::string& message);
  void EnableConnectionProblemPopup(const std::string& message);
  void DisableConnectionProblemPopup();

 private:
  bool isActive_ = false;
};
