#pragma once

#include <cstdint>

#include "ui/popups/popup_base.h"

class Label;
class Location;

/// The popup that asks the player to confirm leaving a table. Its argument is a list: the chips won
/// there, and the saloon. The table gets the answer from TopBarController.
class ExitSaloonComponent : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  void OnCreate() override;
  void Init(int64_t amount);
  void OfferSwitch();
  void OnExitFunction() { Leave(false); }
  void OnSwitchFunction();
  void OnExitAllFunction();
  void OnCancelFunction();
  void Leave(bool isSwitch);

  Ref<Label> subtitle, chipsAmount, tip;
  Ref<Object> winnings, switchBtn, leaveAllSaloons;

  Ref<Location> location_;
  int viewId_ = 0;
  bool open_ = false;  // waits for an answer
};
