#pragma once

#include <string>
#include <vector>

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "world/region.h"

class SelectableMapIcon;
struct Recommendation;

/// The world map: the regions' maps side by side, with a sign on every area and on every saloon
/// outside the areas. The player can drag it sideways. While hidden, it is parked above the screen.
class WorldMapComponent : public Component {
 public:
  Event<Ref<RegionLocation>> OnRegionLocationSelected;
  Event<Ref<Area>> OnAreaSelected;
  Event<> OnShown;  // the map has slid in and covers everything below it

  std::vector<TemplateRef> regionComponentResourceObjects;  // the regions' maps, left to right
  float maxRight = 0;  // the largest x of the map's left edge, in its parent

  /// Builds the map from the world's data in PlayerNavigationController.
  void Init();
  int pixelWidth() const { return pixelWidth_; }

  bool visible() const { return worldMapVisible_; }
  void SetVisible(bool visible);                   // slides the map, if its visibility changes
  void SetInstantVisible(bool visible);            // without an animation, even if nothing changes
  void MarkHidden() { worldMapVisible_ = false; }  // for callers that move the map away themselves
  void DoShow();
  void DoHide();

  bool scrollEnabled() const { return scrollEnabled_; }
  void EnableScroll();
  void DisableScroll();

  /// Updates the signs of all areas and finds the one that suits the player best.
  void CheckTargetArea();
  void InitiateTargetArea();  // marks that area's sign
  const Ref<Area>& targetArea() const { return targetArea_; }

 private:
  void OnStart() override;
  void OnLateFrame() override;

  void AddRegionMap(const TemplateRef& resource, Recommendation& recommendation);
  template <class Sign>
  Sign& AddSign(std::string_view resource, const Component& place);
  void HandleWorldMapRegionLocationLabelReleased(Ref<SelectableMapIcon> source);
  void HandleWorldMapAreaLabelReleased(Ref<SelectableMapIcon> source);
  Tween Slide(float y, double seconds);
  void OnDoShowFinished();
  void SetDraggable(bool draggable);

  int pixelWidth_ = 0;
  bool inited_ = false;
  bool scrollEnabled_ = false;
  bool worldMapVisible_ = true;
  Ref<Area> targetArea_;  // the previous one is kept if no area suits the player
};
