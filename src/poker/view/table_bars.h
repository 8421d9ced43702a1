#pragma once

#include "poker/view/sliding_bar.h"

class TimerComponent;

/// Asks the player for some seconds whether the table may see his cards.
class ShowHideUIManager : public SlidingBar {
 public:
  void Show(int time);
  void Hide();

 private:
  void ShowCardsPressed();
  void HideCardsPressed();

  Ref<TimerComponent> timer;
};

/// Stands there while the player sits out.
class SitOutManager : public SlidingBar {
 public:
  void Show() { Slide(true); }
  void Hide() { Slide(false); }
};

/// Tells the player that he sits out, and takes him back. A second press counts after three
/// seconds: the first may have been lost.
class AwayDialogueComponent : public Component {
 private:
  void OnEnable() override;
  void PlayerIsBack();

  Ref<Object> awayMessage, gettingBackMessage;
  TableContext table_{*this};
};
