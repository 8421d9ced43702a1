#include "rewards/xp_button_component.h"

#include "core/external_image_loader.h"
#include "core/localization_controller.h"
#include "engine/base/text.h"
#include "engine/drawing/gauge.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"

template class ClassTable<XpButtonComponent, Field<&XpButtonComponent::icon>,
                          Field<&XpButtonComponent::hat>, Field<&XpButtonComponent::amountLevel>,
                          Field<&XpButtonComponent::fill>>;

void XpButtonComponent::OnStart() {
  UserGameInfo& player = UserGameInfo::Instance();
  player.OnXpChanged.Add(this, &XpButtonComponent::SetAmountXp);
  player.OnHatIdChanged.Add(this, &XpButtonComponent::OnHatIdChanged);
}

void XpButtonComponent::SetAmountLevel(int level) {
  amountLevel->SetText(
      LocalizationController::Localize(*amountLevel, "xpbutton_level", {std::to_string(level)}));
}
void XpButtonComponent::SetAmountXp(int64_t xp, int64_t xpNeeded) {
  fill->SetValue(xpNeeded > 0 ? float(xp) / float(xpNeeded) : 0);
}
void XpButtonComponent::AddAmount(int64_t xp) {
  UserGameInfo& player = UserGameInfo::Instance();
  player.SetXp(Sum(player.xp(), xp));
}

void XpButtonComponent::OnHatIdChanged(int64_t) { SetIcon(UserGameInfo::Instance().avatarUrl); }
void XpButtonComponent::SetIcon(const std::string& avatarUrl) {
  if (!cachedAvatarUrl_.empty() || avatarUrl.empty()) return;
  cachedAvatarUrl_ = avatarUrl;
  ExternalImageLoader::Instance().LoadImageFromWWWOrCache(
      ServerAddress(avatarUrl), {this, &XpButtonComponent::OnPicture},
      "avatar_" + std::to_string(UserGameInfo::Instance().userId), true);
}
void XpButtonComponent::OnPicture(Shared<Picture> picture) {
  if (!picture) return;
  icon->picture = picture;
  hat->SetActive(false);
}
