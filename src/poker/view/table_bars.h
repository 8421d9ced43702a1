#pragma once

#include "poker/view/sliding_bar.h"

class TimerComponent;

/// The bar that asks the player for some seconds whether to show their cards.
class ShowHideUIManager : public SlidingBar {
 public:
  void Show(int time);
  void Hide();

 private:
  void ShowCardsPressed();
  void HideCardsPressed();

  Ref<TimerComponent> timer;
};

/// The bar that is shown while the player sits out.
class SitOutManager : public SlidingBar {
 public:
  void Show() { Slide(true); }
  void Hide() { Slide(false); }
};

/// Tells the player that they sit out, and brings them back when pressed. After three seconds it
/// can be pressed again, because the first request may have been lost.
class AwayDialogueComponent : public Component {
 private:
  void OnEnable() override;
  void PlayerIsBack();

  Ref<Object> awayMessage, gettingBackMessage;
  TableContext table_{*this};
};
