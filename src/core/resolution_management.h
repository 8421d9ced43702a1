#pragma once

#include "engine/manager.h"
#include "engine/screen.h"

/// Chooses the resolution of the screen and keeps the player's choice of full screen.
class ResolutionManagement : public Manager<ResolutionManagement> {
 public:
  Event<> OnComplete;  // a decision has been applied

  void Init();  // at the start
  void ToggleFullscreen();
  bool getFullscreenSave() const;  // yes until the player chose otherwise
  bool IsCurrentResolution(const Resolution& resolution) const;

 private:
  void FindBestResolution(bool ignoreCurrentResolution);
};
