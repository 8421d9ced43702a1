#pragma once

#include <string>
#include <vector>

#include "engine/component.h"

class AreaLocation;
class Label;
class Location;
class LocationTimer;
class Sprite;
class Texture;
class Widget;

/// The sign above a saloon: its name, what is played there and for how much. Locked saloons have a
/// plate in its place.
class LocationLabel : public Component {
 public:
  Event<Ref<AreaLocation>> OnSelected;  // once between two changes of the focus

  void SetLocation(AreaLocation& location);
  void updateLabel();  // writes the whole sign anew

 private:
  struct Row {
    Ref<Widget> icon;  // beside the text, or none
    Ref<Label> text;
  };

  void OnDisable() override;
  void init();
  void LabelPressed();
  void LeaderboardButtonPressed();
  void OnBigWinDataUpdated();
  void OnFocusUpdate(Ref<Location> location);
  void OnLocationUpdated();

  void ShowContent();
  void makeBigWin();
  void makeSitAndGo();
  void setSize();

  Ref<Sprite> BackgroundSprite, IconSprite, OutlineSprite, LockSprite, ContinueSprite;
  Ref<Texture> IconTexture;
  Ref<Label> LocNameLabel, LocTypeLabel, LocBuyinLabel, LocTimer;
  Ref<Object> LeaderboardButton;

  Ref<AreaLocation> mLocation;
  Ref<LocationTimer> mTimerScript;
  bool mHasFocus = false;  // it is the highest open cash game
  bool mClicked = false;   // and told so; the next change of the focus makes it answer again
};
