#pragma once

#include <vector>

#include "ui/popups/popup_base.h"

class Button;
class Label;
class Skeleton;

/// One of the five faces; the last one is the happiest.
class RateIcon : public Component {
 public:
  void Show(bool chosen);
  void Play();

 private:
  Ref<Skeleton> Emoticon;
};

/// Asks the player to rate the game. Good ratings lead to the store's page, bad ones to the support
/// team.
class RateGameComponent : public PopupBase {
 public:
  bool CustomCheck(const Value& argument) override;
  void CustomStart(const Value& argument) override;
  void Closed() override;

 private:
  void RateIconPressed(int rating);
  void RateUsPressed();
  void RateGood();
  void RateBad();

  Ref<Object> HolderMain, HolderGood, HolderBad;
  Ref<Button> ConfirmButton;
  Ref<Label> ConfirmButtonLabel;
  std::vector<Ref<RateIcon>> RateIcons;
  int chosenId_ = 0;
  bool isRated_ = false;
};
