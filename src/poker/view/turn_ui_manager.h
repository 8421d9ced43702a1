#pragma once

#include "poker/view/sliding_bar.h"

class Button;
class GUIButtonRaise;
class Label;
struct PokerTurnStartData;

/// The bar for the local player's turn: fold, check or call, bet or raise. The decision is sent to
/// PokerEvents, and the bar is hidden.
class TurnUIManager : public SlidingBar {
 public:
  /// Shows the bar until the turn's time is over, or until Hide() if the turn has no time limit.
  /// `betPlaced`: a player has bet in this round.
  void Show(const PokerTurnStartData& turn, bool betPlaced);
  void Hide();
  bool isPushOrFold = false;  // shows only one button besides fold: call, or push

 private:
  void FoldPressed();
  void CallPressed();

  Ref<Button> buttonFold, buttonCall;
  Ref<Label> callLabel;
  Ref<GUIButtonRaise> raise;
};
