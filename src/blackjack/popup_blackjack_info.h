#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "blackjack/blackjack_template.h"
#include "engine/drawing/styles.h"
#include "ui/popups/popup_base.h"

class Label;
class PopupBlackjackButton;
class Sprite;

/// The popup before a game of blackjack, in which the player chooses the stakes.
class PopupBlackjackInfo : public PopupBase {
 public:
  void CustomStart(const Value& location) override;
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  void OnCreate() override;
  void ButtonChoosePressed(const std::string& type);
  void ButtonPlayPressed();
  void ButtonGetChipsPressed();
  void ClosePressed();

  std::vector<Ref<PopupBlackjackButton>> Buttons;  // Rookie, Novice, Expert
  Ref<Object> ButtonPlay, ButtonGetChips;

  std::string chosenType_;
};

/// The button of one group of stakes.
class PopupBlackjackButton : public Component {
 public:
  std::string ProfileName;

  void SetupButton(std::vector<BlackjackBet> bets, bool selected, bool bonus);
  void UpdateButton(bool selected);

 private:
  void ButtonPressed();

  Ref<Label> BetRange;
  Ref<Sprite> Outline, Background;
  Ref<Object> CheckMark, BonusFlag;

  std::vector<BlackjackBet> bets_;
  bool bonus_ = false;  // whether the group earns double experience
};
