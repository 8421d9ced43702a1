#include "world/world_map_area_label_component.h"

#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "ui/hints/hint_position.h"
#include "world/buy_in_text.h"

using Sign = WorldMapAreaLabelComponent;
template class ClassTable<Sign, Field<&Sign::label_one>, Field<&Sign::label_two>,
                          Field<&Sign::label_two_shadow>, Field<&Sign::button_one>,
                          Field<&Sign::babe>, Field<&Sign::balloon>, Field<&Sign::lockIcon>>;

namespace {
constexpr glm::vec2 scaleDown{0.8f, 0.8f};
constexpr Color quietColor{183, 174, 218};  // of a name that leads nowhere yet
constexpr int64_t shortenFrom = 10000;
const char* const punchName = "worldMapPunch";
}  // namespace

void Sign::OnCreate() {
  button_one->pose.scale = scaleDown;
  Open(false);
  for (const Ref<Object>& part : {babe, balloon, lockIcon}) part->SetActive(false);
}
void Sign::OnStart() {
  if (!mArea) {
    LogError("Area not set!");
    return SetEnabled(false);
  }
  DragParent();
  if (mArea->uid() == "r0a1") object().GetOrAdd<HintPosition>().AddName("EnterFirstArea");
  UserGameInfo::Instance().OnLanguageChanged.Add(this, &Sign::Write);
  Write();
}

void Sign::Write() {
  if (!mArea) return;
  label_one->SetText(LocalizationController::Text(mArea->languageKey));
  comingSoon = mArea->locations().empty();
  lockIcon->SetActive(comingSoon);
  if (comingSoon) label_one->color = label_two->color = quietColor;
  const int64_t least = mArea->minBuyIn(), most = mArea->maxBuyin();
  const std::string line = comingSoon ? LocalizationController::Text("worldmap_comingsoon")
                                      : BuyInText(least, most, 0, shortenFrom);
  label_two->SetText(line);
  label_two_shadow->SetText(comingSoon || least >= most ? line : "");
}

void Sign::MarkArea(bool on, bool addDelay) {
  if (std::exchange(markStatus, on) == on) return;
  StopTweens(*button_one);
  button_one->pose.scale = on ? glm::vec2(1, 1) : scaleDown;
  if (on)
    return void(Appear(*babe, *balloon, addDelay ? 1.5 : 0).OnEnd(this, &Sign::StartPunchScale));
  for (const Ref<Object>& part : {babe, balloon}) {
    StopTweens(*part);  // or the end of one would begin the next
    part->SetActive(false);
  }
}
void Sign::StartPunchScale() {
  PunchScale(*button_one, {0.25f, 0.25f}, 1).Delay(1).Endless(punchName);
}

void Sign::OnClick() {
  if (!comingSoon) SelectableMapIcon::OnClick();
}
