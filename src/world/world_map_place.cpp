#include "world/world_map_place.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "world/bind_by_uid.h"

template class ClassTable<WorldMapPlace, Field<&WorldMapPlace::uid>,
                          Optional<&WorldMapPlace::Houses>, Optional<&WorldMapPlace::Glow>,
                          Optional<&WorldMapPlace::Windows>>;
template class ClassTable<WorldMapRegionAreaComponent>;
template class ClassTable<WorldMapRegionLocationComponent>;

namespace {
constexpr Color dark{168, 160, 204};
}  // namespace

void WorldMapPlace::SwitchLights(bool open) {
  if (Houses) Houses->color = open ? Color() : dark;
  if (Windows) Windows->SetActive(open);
  if (!Glow) return;
  Glow->SetActive(open);
  auto& light = Glow->Require<Sprite>();
  light.SetAlpha(1);
  if (open) TweenAlpha(light, 0.7f, 2.5).Ease(Easing::InOutSine).PingPong().Endless("lamplight");
  else StopTween(*Glow, "lamplight");
}

void WorldMapRegionAreaComponent::SetArea(const Ref<Area>& area) {
  if (!BindByUid(*this, uid, area_, area, area->name)) return;
  area_->OnOpenAreaLabel.Add(this, &WorldMapRegionAreaComponent::SwitchLights);
}

void WorldMapRegionLocationComponent::SetLocation(const Ref<RegionLocation>& location) {
  if (!BindByUid(*this, uid, location_, location, location->name())) return;
  location_->ObjectUpdated.Add(
      this, [this](const Ref<INotifyWhenUpdated>&, const std::string&) { ShowAccess(); });
  ShowAccess();
}
void WorldMapRegionLocationComponent::ShowAccess() { SwitchLights(location_->accessible()); }
