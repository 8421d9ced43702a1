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

  std::vector<TemplateRef> regionComponentResourceObjects;  // the regions' maps, left to right
  float maxRight = 0;  // how far right its left edge may come, in its parent

  /// Makes the map of the world that the navigation controller holds.
  void Init();
  int pixelWidth() const { return mPixelWidth; }

  bool visible() const { return mWorldMapVisible; }
  void SetVisible(bool visible);                   // it slides, when there is anything to do
  void SetInstantVisible(bool visible);            // at once, in any case
  void NoteHidden() { mWorldMapVisible = false; }  // somebody else moves it away
  void DoShow();
  void DoHide();

  bool scrollEnabled() const { return mScrollEnabled; }
  void EnableScroll();
  void DisableScroll();

  /// Colours the signs of all areas anew, and chooses the one that suits the player best.
  void CheckTargetArea();
  void InitiateTargetArea();  // points him there
  const Ref<Area>& targetArea() const { return mTargetArea; }

 private:
  void OnStart() override;
  void OnLateFrame() override;

  void AddRegionMap(const TemplateRef& resource, Recommendation& recommendation);
  template <class Sign>
  Sign& AddSign(const TemplateRef& resource, const Component& place);
  void HandleWorldMapRegionLocationLabelReleased(Ref<SelectableMapIcon> source);
  void HandleWorldMapAreaLabelReleased(Ref<SelectableMapIcon> source);
  Tween Slide(float y, double seconds);
  void OnDoShowFinished();
  void SetDraggable(bool draggable);

  static constexpr int mRegionMapLayer = 11;

  int mPixelWidth = 0;
  bool mInited = false;
  bool mScrollEnabled = false;
  bool mWorldMapVisible = true;
  Ref<Area> mTargetArea;  // stays until a better one is found
};
