#include "world/location_locked_component.h"

#include "core/localization_controller.h"
#include "engine/base/text.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "world/region.h"

template class ClassTable<LocationLockedComponent, Field<&LocationLockedComponent::txtTitle>,
                          Field<&LocationLockedComponent::txtLevelReq>>;

void LocationLockedComponent::OnCreate() {
  UserGameInfo::Instance().OnLanguageChanged.Add(this, &LocationLockedComponent::UpdateText);
  UpdateText();
}
void LocationLockedComponent::SetLocation(Location& location) {
  location_ = location;
  if (object().Active())
    UpdateText();  // otherwise OnCreate writes it when the plate is first shown
}
void LocationLockedComponent::UpdateText() {
  if (!location_) return;
  const auto text = [](const std::string& key) { return LocalizationController::Text(key); };
  if (location_->type() == Location::LocationType::CASHGAME_SALOON && location_->pokerTemplate)
    txtTitle->SetText(std::to_string(location_->pokerTemplate->seatCount) + " " +
                      text("area_playerscaps") + "\n" + text("area_cashgame"));
  else txtTitle->SetText(Upper(text(location_->typeKey())));
  txtLevelReq->SetText(text("area_level") + " " + std::to_string(location_->reqLevel()));
}
