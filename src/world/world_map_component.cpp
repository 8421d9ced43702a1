#include "world/world_map_component.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/drawing/widget.h"
#include "engine/input/drag_object.h"
#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "net/user_game_info.h"
#include "world/player_navigation_controller.h"
#include "world/recommendation.h"
#include "world/world_map_area_label_component.h"
#include "world/world_map_place.h"
#include "world/world_map_region_component.h"
#include "world/world_map_region_location_label_component.h"

template class ClassTable<WorldMapComponent>;

namespace {
constexpr float hiddenY = 1150;
constexpr int panelDepth = 10;
}  // namespace

void WorldMapComponent::OnStart() {
  if (!inited_) Init();
}
void WorldMapComponent::Init() {
  if (regionComponentResourceObjects.empty())
    return LogError("No region map resources have been set!");
  if (!PlayerNavigationController::Instance().data()) return LogError("No nav data has been set!");
  object().GetOrAdd<Panel>().depth = panelDepth;
  Recommendation recommendation;
  std::set<std::string_view> added;  // a region that the server sent twice gets one map
  for (const TemplateRef& resource : regionComponentResourceObjects)
    if (added.insert(resource).second) AddRegionMap(resource, recommendation);
  if (recommendation.area && !UserGameInfo::Instance().IsInTutorial())
    recommendation.area->MarkAreaLabel(true, true);
  object().SetLayer(Layer::Map);
  inited_ = true;
}

void WorldMapComponent::AddRegionMap(const TemplateRef& resource, Recommendation& recommendation) {
  Object& made = AddChild(resource, object());
  made.pose.position = {float(pixelWidth_), 0, 0};
  if (const auto background = made.Find("Background")) pixelWidth_ += int(background->size().x);
  auto& map = made.Require<WorldMapRegionComponent>();
  const Ref<Region> region =
      FindByUid(PlayerNavigationController::Instance().data()->regions(), map.uid);
  if (!region) return LogError("No data was found for region: " + map.uid);
  map.SetRegion(region);

  for (const auto& place : made.GetAllBelow<WorldMapRegionLocationComponent>()) {
    const auto location = FindByUid(region->locations(), place->uid);
    if (!location) {
      Log(LogLevel::Warning, fmt::format("Couldn't find data for region location: {}, {}",
                                         place->uid, place->object().name));
      continue;
    }
    place->SetLocation(location);
    auto& sign = AddSign<WorldMapRegionLocationLabelComponent>("map/RegionLocationLabel", *place);
    sign.SetLocation(location);
    sign.Clicked.Add(this, &WorldMapComponent::HandleWorldMapRegionLocationLabelReleased);
  }
  for (const auto& place : made.GetAllBelow<WorldMapRegionAreaComponent>()) {
    const auto area = FindByUid(region->areas(), place->uid);
    if (!area) {
      Log(LogLevel::Warning,
          fmt::format("Couldn't find data for area: {}, {}", place->uid, place->object().name));
      continue;
    }
    place->SetArea(area);
    auto& sign = AddSign<WorldMapAreaLabelComponent>("map/RegionAreaLabel", *place);
    sign.SetArea(area);
    sign.Clicked.Add(this, &WorldMapComponent::HandleWorldMapAreaLabelReleased);
    area->OnOpenAreaLabel.Add(&sign, &WorldMapAreaLabelComponent::Open);
    area->MarkAreaLabel.Add(&sign, &WorldMapAreaLabelComponent::MarkArea);
    recommendation.Consider(*area);
  }
}
template <class Sign>
Sign& WorldMapComponent::AddSign(std::string_view resource, const Component& place) {
  Object& made = AddChild(resource, object());
  made.name = "Sign: " + place.object().name;
  made.SetWorldPosition(place.object().WorldPosition());
  return made.Require<Sign>();
}

void WorldMapComponent::HandleWorldMapRegionLocationLabelReleased(Ref<SelectableMapIcon> source) {
  const auto& sign = dynamic_cast<WorldMapRegionLocationLabelComponent&>(*source);
  Log(LogLevel::Info, "Region location selected: " + sign.location()->uid());
  OnRegionLocationSelected(sign.location());
}
void WorldMapComponent::HandleWorldMapAreaLabelReleased(Ref<SelectableMapIcon> source) {
  OnAreaSelected(dynamic_cast<WorldMapAreaLabelComponent&>(*source).area());
}

void WorldMapComponent::CheckTargetArea() {
  const Shared<NavData> world = PlayerNavigationController::Instance().data();
  if (!world) return;
  Recommendation recommendation;
  for (const Ref<Area>& area : world->areas()) {
    area->MarkAreaLabel(false, false);
    recommendation.Consider(*area);
  }
  if (recommendation.area) targetArea_ = recommendation.area;
}
void WorldMapComponent::InitiateTargetArea() {
  if (targetArea_ && !UserGameInfo::Instance().IsInTutorial())
    targetArea_->MarkAreaLabel(true, false);
}

void WorldMapComponent::SetVisible(bool visible) {
  if (visible == worldMapVisible_) return;
  if (visible) DoShow();
  else DoHide();
}
void WorldMapComponent::SetInstantVisible(bool visible) {
  StopTweens(object());
  SetDraggable(true);
  object().pose.position = {object().pose.position.x, visible ? 0 : hiddenY, 0};
  if (visible) {
    SelectableMapIcon::AllowClicks();
    CheckTargetArea();
    InitiateTargetArea();
  }
  worldMapVisible_ = visible;
}
void WorldMapComponent::DoShow() {
  SelectableMapIcon::AllowClicks();
  CheckTargetArea();
  Slide(0, 0.8).OnEnd(this, &WorldMapComponent::OnDoShowFinished);
  worldMapVisible_ = true;
}
void WorldMapComponent::OnDoShowFinished() {
  SetDraggable(true);
  InitiateTargetArea();
  OnShown();
}
void WorldMapComponent::DoHide() {
  SelectableMapIcon::AllowClicks(false);
  Slide(hiddenY, 1.2).OnEnd(this, &WorldMapComponent::SetDraggable, true);
  worldMapVisible_ = false;
}
Tween WorldMapComponent::Slide(float y, double seconds) {
  SetDraggable(false);
  StopTweens(object());
  return TweenPosition(object(), glm::vec3(object().pose.position.x, y, 0), seconds)
      .Ease(Easing::InSine);
}

void WorldMapComponent::EnableScroll() {
  if (std::exchange(scrollEnabled_, true)) return;
  auto& ground = object().GetOrAdd<TouchArea>();
  ground.size = {pixelWidth_, 1080};
  ground.centre = {float(pixelWidth_) / 2, 0};
  auto& drag = object().GetOrAdd<DragObject>();
  drag.mask = {1, 0};
  drag.momentum = true;
  SetDraggable(true);
}
void WorldMapComponent::DisableScroll() {
  scrollEnabled_ = false;
  SetDraggable(false);
}
/// The map can't be dragged while it slides. Its touch area stays active, so that taps never reach
/// the areas below it.
void WorldMapComponent::SetDraggable(bool draggable) {
  if (const auto drag = object().Get<DragObject>()) drag->SetEnabled(draggable && scrollEnabled_);
}

void WorldMapComponent::OnLateFrame() {
  if (!inited_ || !scrollEnabled()) return;
  float& x = object().pose.position.x;
  x = std::max(std::min(x, maxRight), -(float(pixelWidth_) + maxRight));
}
