#pragma once

#include <string>
#include <vector>

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "world/region.h"

class SelectableMapIcon;
struct Recommendation;

/// The world map: the regions' maps side by side, with a sign on every area and on every saloon
/// that stands by itself. The player drags it sideways; while he is elsewhere it hangs above the
/// screen.
class WorldMapComponent : public Component {
 public:
  Event<Ref<RegionLocation>> OnRegionLocationSelected;
  Event<Ref<Area>> OnAreaSelected;
  Event<> OnShown;  // it has come up and covers what lies below it

  std::vector<TemplateRef> regionComponentResourceObjects;  // the regions' maps, left to right
  float maxRight = 0;  // how far right its left edge may come, in its parent

  /// Makes the map of the world that the navigation controller holds.
  void Init();
  int pixelWidth() const { return pixelWidth_; }

  bool visible() const { return worldMapVisible_; }
  void SetVisible(bool visible);                   // it slides, when there is anything to do
  void SetInstantVisible(bool visible);            // at once, in any case
  void NoteHidden() { worldMapVisible_ = false; }  // somebody else moves it away
  void DoShow();
  void DoHide();
  /// Turns to the place of an area or a saloon, unless it is in sight.
  void LookAt(const std::string& uid);

  bool scrollEnabled() const { return scrollEnabled_; }
  void EnableScroll();
  void DisableScroll();

  /// Colours the signs of all areas anew, and chooses the one that suits the player best.
  void CheckTargetArea();
  void InitiateTargetArea();  // points him there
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
  float WithinEnds(float x) const;

  int pixelWidth_ = 0;
  bool inited_ = false;
  bool scrollEnabled_ = false;
  bool worldMapVisible_ = true;
  Ref<Area> targetArea_;  // stays until a better one is found
};
