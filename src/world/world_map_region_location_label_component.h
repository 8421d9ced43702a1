#pragma once

#include "engine/drawing/picture.h"
#include "world/region.h"
#include "world/selectable_map_icon.h"

class Label;
class Texture;

/// The sign of a saloon on the world map itself: its name, its type, and its price or why it is
/// closed.
class WorldMapRegionLocationLabelComponent : public SelectableMapIcon {
 public:
  const Ref<RegionLocation>& location() const { return location_; }
  void SetLocation(const Ref<RegionLocation>& location) { location_ = location; }

 private:
  void OnCreate() override;
  void OnStart() override;
  void OnClick() override;

  void LoadIcon();
  void ShowIcon(Shared<Picture> icon);
  void UpdateText();
  void OnLevelUp(int level);
  void CheckBuildingStatus();

  // Called by the template. MarkArea shows the traveller; ResetDepth draws them in front of the
  // sign.
  void MarkArea(bool on);
  void ResetDepth();

  Ref<Label> label_one, label_two, label_two_shadow;
  Ref<Object> babe, balloon, lockIcon, blackjackIcon;
  Ref<Object> DotNormal, DotSpinAndPlay, DotChallenges;
  Ref<Texture> DotExternal;

  Ref<RegionLocation> location_;
};
