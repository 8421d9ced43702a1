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

/// Asks what the player thinks of the game. Who likes it is led to the store's page, who doesn't to
/// the support team.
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
