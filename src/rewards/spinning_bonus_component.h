#pragma once

#include <vector>

#include "ui/popups/popup_base.h"

class CheckMarkComponent;
class Label;
class Sprite;
class TouchArea;

/// One mark in the row that leads to the jackpot.
class SpinningBonusCheck : public Component {
 public:
  void Toggle(bool on);
  void Pop();

 private:
  Ref<Object> Check;
  Ref<Sprite> Background;
};

/// The popup with the state of the bonus wheel: the progress to the jackpot and the time until the
/// next free spin. Its argument says whether the marks appear one by one.
class SpinningBonusComponent : public PopupBase {
 public:
  void CustomStart(const Value& animate) override;

 private:
  void OnCreate() override;
  void OnFrame() override;
  void SetContent();
  Routine SetChecks(int progress, bool animate);
  void OnCheckRemindMe(bool on);
  void OnClickSpin();
  void OnSpinNow();

  Ref<Object> HolderContent, HolderSparkles, LoadingSprite;
  Ref<Label> MessageLabel, CooldownMessage, title;
  Ref<Sprite> header;
  Ref<TouchArea> SpinButton;
  std::vector<Ref<SpinningBonusCheck>> CheckMarks;
  Ref<SpinningBonusCheck> CheckJackpot;
  Ref<CheckMarkComponent> CheckRemindMe;
  bool animates_ = false;
};
