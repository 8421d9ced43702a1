#pragma once

#include "world/region.h"
#include "world/selectable_map_icon.h"

class Label;

/// The sign of an area: its name, and its buy-ins or "Coming soon". A traveller and a speech
/// balloon mark the area that suits the player best.
class WorldMapAreaLabelComponent : public SelectableMapIcon {
 public:
  const Ref<Area>& area() const { return area_; }
  void SetArea(const Ref<Area>& area) { area_ = area; }  // call before the first frame

  void Open(bool toggle) override;
  void MarkArea(bool on, bool addDelay);

 private:
  void OnCreate() override;
  void OnStart() override;
  void OnClick() override;
  void UpdateText();
  void StartPunchScale();

  Ref<Label> label_one, label_two, label_two_shadow;
  Ref<Object> button_one, babe, balloon, lockIcon;

  Ref<Area> area_;
  bool comingSoon_ = false;
  bool markStatus_ = false;
};
