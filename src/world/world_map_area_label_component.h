#pragma once

#include "world/region.h"
#include "world/selectable_map_icon.h"

class Label;

/// The sign of an area: its name, and what its tables cost or that it isn't open yet. The one that
/// suits the player best is marked by a traveller and a balloon.
class WorldMapAreaLabelComponent : public SelectableMapIcon {
 public:
  const Ref<Area>& area() const { return area_; }
  void SetArea(const Ref<Area>& area) { area_ = area; }  // before it is first shown

  void MarkArea(bool on, bool addDelay);

 private:
  void OnCreate() override;
  void OnStart() override;
  void OnClick() override;
  void Write();
  void StartPunchScale();

  Ref<Label> label_one, label_two, label_two_shadow;
  Ref<Object> button_one, babe, balloon, lockIcon;

  Ref<Area> area_;
  bool comingSoon_ = false;
  bool markStatus_ = false;
};
