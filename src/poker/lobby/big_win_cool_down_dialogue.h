#pragma once

#include <cstdint>

#include "ui/popups/popup_base.h"

class Label;
class TimerScript;

/// The dialogue about the pause before the player may return to a Big Win event. Paying gold ends
/// the pause at once. Its argument is a list: the seconds left, the price, the event's id. The
/// waiting table learns the outcome from PokerGamesController.
class BigWinCoolDownDialogue : public PopupBase {
 public:
  static void OpenFor(int64_t bigWinId, int seconds, const Tracked* owner);

  void CustomStart(const Value& argument) override;
  /// Gives up the seat, unless the pause is over.
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  void OnCreate() override;
  void OnFrame() override;
  void PlayPressed();
  void ClosePressed() { Close(); }
  void FinishCooldown();

  Ref<Label> goldAmountLabel;
  Ref<TimerScript> timer;

  int price_ = 0;
  int64_t bigWinId_ = -1;
  bool isOpen_ = false;
  bool isRequestPending_ = false;  // the request to end the pause is pending
  int unansweredCall_ = -1;        // the last request, if no answer arrived
};
