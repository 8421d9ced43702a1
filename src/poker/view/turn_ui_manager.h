#pragma once

#include "poker/view/sliding_bar.h"

class Button;
class GUIButtonRaise;
class Label;
struct PokerTurnStartData;

/// The decisions of the local player's turn: fold, check or call, bet or raise. What he chooses
/// goes to the table's hub, and the bar goes down.
class TurnUIManager : public SlidingBar {
 public:
  /// For as long as the turn lasts; without a length until the room goes on. `betPlaced` says that
  /// somebody has bet in this round.
  void Show(const PokerTurnStartData& turn, bool betPlaced);
  void Hide();
  bool isPushOrFold = false;  // one button calls or pushes: never two that do the same

 private:
  void FoldPressed();
  void CallPressed();

  Ref<Button> buttonFold, buttonCall;
  Ref<Label> callLabel;
  Ref<GUIButtonRaise> raise;
};
