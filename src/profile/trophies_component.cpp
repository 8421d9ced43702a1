#include "profile/trophies_component.h"

#include <algorithm>
#include <cctype>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<TrophyComponent, Field<&TrophyComponent::TrophyType>,
                          Field<&TrophyComponent::sprite>, Field<&TrophyComponent::label>>;
template class ClassTable<TrophiesComponent, Optional<&TrophiesComponent::AddXFormat>,
                          Field<&TrophiesComponent::TrophyList>>;

namespace {
constexpr std::string_view trophyKinds[] = {"BRONZE", "SILVER", "GOLD", "PLATINUM", "DIAMOND"};
}  // namespace

std::string TrophyPicture(const std::string& trophyKey) {
  std::string key = trophyKey;
  std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  const auto kind = std::ranges::find(trophyKinds, key);
  return kind == std::end(trophyKinds) ? "" : "trophy0" + std::to_string(kind - trophyKinds + 1);
}

std::string GetAchievementBorderImage(int level) {
  return level >= 2 && level <= 9 ? "ach_border_0" + std::to_string(level) : "";
}

void TrophyComponent::SetTrophy(int amount, bool addXFormat) {
  sprite->picture = TrophyPicture(TrophyType);
  sprite->SetAlpha(amount < 1 ? 80 / 255.0f : 1);
  label->SetText(std::to_string(amount) + (addXFormat ? "x" : ""));
  label->object().SetActive(amount >= 1);
}
void TrophiesComponent::Init(const Json& counts) {
  for (const Ref<TrophyComponent>& trophy : TrophyList)
    trophy->SetTrophy(counts[trophy->TrophyType].AsNumber<int>().value_or(0), AddXFormat);
}
