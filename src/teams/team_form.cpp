#include "teams/team_form.h"

#include <algorithm>

#include "core/typed_text.h"
#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "teams/stepper.h"
#include "teams/team_controller.h"
#include "teams/team_picker.h"
#include "ui/widgets/remote_picture.h"

template class ClassTable<TeamForm, Field<&TeamForm::DescriptionInput>, Field<&TeamForm::Avatar>,
                          Field<&TeamForm::AvatarButton>, Field<&TeamForm::NoAvatarSprite>,
                          Field<&TeamForm::Rules>, Field<&TeamForm::LocationLabel>,
                          Field<&TeamForm::typeSelection>, Field<&TeamForm::RequiredChipsSelection>,
                          Field<&TeamForm::RequiredLevelSelection>,
                          Field<&TeamForm::BrowserAvatars>, Field<&TeamForm::BrowserLocations>,
                          Tap<&TeamForm::AvatarPressed>, Tap<&TeamForm::LocationPressed>>;

std::string UnescapedInput(const TextField& field) {
  const std::string text = field.value();
  return DecodeEscapes(text).value_or(text);
}
std::string EmblemAddress(int64_t id) {
  for (const auto& [known, address] : TeamController::Instance().config().Avatars)
    if (known == id) return address;
  return "";
}

void TeamForm::Fill(const TeamData& team, bool isMaster) {
  for (const Ref<Object>& part : {AvatarButton, Rules})
    for (const Ref<TouchArea>& area : part->GetAllBelow<TouchArea>()) area->SetEnabled(isMaster);
  DescriptionInput->SetValue(team.Description);
  typeSelection->SetInfo(team.Type);
  requiredChips_ = team.RequiredChips;
  requiredLevel_ = team.RequiredLevel;
  RequiredChipsSelection->SetValue(team.RequiredChips);
  UpdateLimits();
  RequiredLevelSelection->SetValue(team.RequiredLevel);
  SetAvatar(team.AvatarImageId);
  SetLocation(team.LocationId);
  BrowserAvatars->ClosePressed();
  BrowserLocations->ClosePressed();
}
/// Requirements can't exceed what the player has, except that the team's current ones may be kept.
void TeamForm::UpdateLimits() {
  const UserGameInfo& player = UserGameInfo::Instance();
  RequiredChipsSelection->SetLimits(0, std::max(requiredChips_, player.chips()));
  RequiredLevelSelection->SetLimits(0, std::max(requiredLevel_, player.level()));
}
TeamData TeamForm::Read() const {
  TeamData team;
  team.Description = UnescapedInput(*DescriptionInput);
  team.Type = typeSelection->type();
  team.RequiredChips = RequiredChipsSelection->value();
  team.RequiredLevel = int(RequiredLevelSelection->value());
  team.AvatarImageId = avatarId_;
  team.LocationId = locationId_;
  return team;
}

void TeamForm::AvatarPressed() { BrowserAvatars->Open(avatarId_, {this, &TeamForm::SetAvatar}); }
void TeamForm::LocationPressed() {
  BrowserLocations->Open(locationId_, {this, &TeamForm::SetLocation});
}
void TeamForm::SetAvatar(int64_t id) {
  avatarId_ = id;
  Avatar->object().SetActive(id != 0);
  NoAvatarSprite->SetActive(id == 0);
  Avatar->Show(EmblemAddress(id));
}
void TeamForm::SetLocation(int64_t id) {
  locationId_ = id;
  LocationLabel->SetKey(TeamController::Instance().PlaceKey(id));
}
