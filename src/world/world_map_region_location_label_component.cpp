#include "world/world_map_region_location_label_component.h"

#include <fmt/format.h>

#include "core/external_image_loader.h"
#include "core/localization_controller.h"
#include "engine/base/text.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "world/buy_in_text.h"

template class ClassTable<WorldMapRegionLocationLabelComponent,
                          Field<&WorldMapRegionLocationLabelComponent::label_one>,
                          Field<&WorldMapRegionLocationLabelComponent::label_two>,
                          Field<&WorldMapRegionLocationLabelComponent::label_two_shadow>,
                          Field<&WorldMapRegionLocationLabelComponent::babe>,
                          Field<&WorldMapRegionLocationLabelComponent::balloon>,
                          Field<&WorldMapRegionLocationLabelComponent::lockIcon>,
                          Field<&WorldMapRegionLocationLabelComponent::blackjackIcon>,
                          Field<&WorldMapRegionLocationLabelComponent::DotNormal>,
                          Field<&WorldMapRegionLocationLabelComponent::DotExternal>,
                          Field<&WorldMapRegionLocationLabelComponent::DotSpinAndPlay>,
                          Field<&WorldMapRegionLocationLabelComponent::DotChallenges>,
                          Op<&WorldMapRegionLocationLabelComponent::MarkArea>,
                          Op<&WorldMapRegionLocationLabelComponent::ResetDepth>>;

namespace {
using Type = Location::LocationType;
using Access = Location::ACCESS_FLAG;

/// Returns the price range, such as "$100 - $5K"; "" for challenges, which are free.
std::string PriceOf(const Location& location) {
  switch (location.type()) {
    case Type::THREE_STRIKE_CHALLENGE_SALOON:
      return "";
    case Type::BLACKJACK_SALOON:
      return BuyInRange(location.minBet(), location.maxBet());
    case Type::SPIN_AND_PLAY_SALOON:
      return BuyInRange(location.spinPlayMinBuyin(), location.spinPlayMaxBuyin());
    default:
      return BuyInRange(location.minBuyin(), location.maxBuyin());
  }
}
}  // namespace

void WorldMapRegionLocationLabelComponent::OnCreate() {
  auto& player = UserGameInfo::Instance();
  player.OnSaloonMaintenance.Add(this, &WorldMapRegionLocationLabelComponent::CheckBuildingStatus);
  player.OnLevelChanged.Add(this, &WorldMapRegionLocationLabelComponent::OnLevelUp);
  for (const Ref<Object>& part : {babe, balloon, lockIcon, blackjackIcon, DotNormal, DotSpinAndPlay,
                                  DotChallenges, Ref<Object>(DotExternal->object())})
    part->SetActive(false);
}
void WorldMapRegionLocationLabelComponent::OnStart() {
  if (!location_) {
    LogError("mLocation not set!");
    return SetEnabled(false);
  }
  DragParent();
  UserGameInfo::Instance().OnLanguageChanged.Add(this,
                                                 &WorldMapRegionLocationLabelComponent::UpdateText);
  LoadIcon();
  UpdateText();
}

/// Loads the saloon's own picture, if it has one.
void WorldMapRegionLocationLabelComponent::LoadIcon() {
  if (!location_->pokerTemplate) return;
  const std::string url = WithoutBackslashes(location_->pokerTemplate->locationIconUrl);
  if (url.empty()) return;
  ExternalImageLoader::Instance().LoadImageFromWWWOrCache(
      url, {this, &WorldMapRegionLocationLabelComponent::ShowIcon});
}
void WorldMapRegionLocationLabelComponent::ShowIcon(Shared<Picture> icon) {
  DotExternal->picture = icon;
  if (location_) UpdateText();
}

void WorldMapRegionLocationLabelComponent::UpdateText() {
  if (!location_) return;
  const Type type = location_->type();
  const Access access = location_->accessFlag();
  const bool isChallenge = type == Type::THREE_STRIKE_CHALLENGE_SALOON;
  const bool isSpin = type == Type::SPIN_AND_PLAY_SALOON;
  const bool isLocked = access == Access::NO_ACCESS;

  Open(location_->accessible());
  DotExternal->object().SetActive(bool(DotExternal->picture));
  DotNormal->SetActive(!DotExternal->picture && !isSpin);
  DotSpinAndPlay->SetActive(isSpin);
  DotChallenges->SetActive(isChallenge);
  blackjackIcon->SetActive(type == Type::BLACKJACK_SALOON && !isLocked);
  lockIcon->SetActive(isLocked && !isChallenge);

  std::string line = PriceOf(*location_);
  if (access == Access::NO_ACCES_COMINGSOON)
    line = LocalizationController::Text("worldmap_comingsoon");
  if (access == Access::NO_ACCES_MAINTENANCE) line = "Maintenance";
  if (isLocked && !isChallenge)
    line =
        fmt::format("{} {}", LocalizationController::Text("worldmap_level"), location_->reqLevel());
  ShowName(*label_one, LocalizationController::Text(location_->languageKeyName()));
  label_two->SetText(line);
  label_two_shadow->SetText(location_->closedByServer() ? "" : line);
}

void WorldMapRegionLocationLabelComponent::OnLevelUp(int) { CheckBuildingStatus(); }
void WorldMapRegionLocationLabelComponent::CheckBuildingStatus() {
  if (!location_) return Log(LogLevel::Warning, "mLocation is Null: " + object().name);
  location_->checkLocationAccess();
  UpdateText();  // even without a change here: another component may have checked the access before
}

/// Locked saloons ignore taps, except for challenges, which can always be entered.
void WorldMapRegionLocationLabelComponent::OnClick() {
  if (!location_ || location_->closedByServer()) return;
  if (location_->accessible() || location_->type() == Type::THREE_STRIKE_CHALLENGE_SALOON)
    SelectableMapIcon::OnClick();
}

void WorldMapRegionLocationLabelComponent::MarkArea(bool on) {
  if (on) Appear(*babe, *balloon, 1.5);
  babe->SetActive(on);
  balloon->SetActive(true);
}
void WorldMapRegionLocationLabelComponent::ResetDepth() {
  babe->Find("Traveller")->Require<Sprite>().depth = 3;
}
