#pragma once

#include "engine/component.h"

/// The login screen, and then the loading bar.
class LoadingAndLoginComponent : public Component {
 public:
  Event<> OnPlaySelected, OnFbSelected, OnEmailSelected;
  Event<> OnLoadingDone;

  bool IsProcessDataDone = false;  // all start-up data are there
  bool IsFakeLoadingDone = false;  // the first map is shown
  bool LoadingDone() const { return loadingDone_; }
  bool ageLockActive() const { return false; }

  void showLoginButtons() {}
  void showLoadingGameWithChip() {}
  void ShowAgelock() {}

 private:
  void OnFrame() override;
  void PlaySelected() { OnPlaySelected(); }

  bool loadingDone_ = false;
};
