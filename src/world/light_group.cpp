#include "world/light_group.h"

#include <algorithm>

#include "engine/scene/class_table.h"
#include "world/light_strip.h"

template class ClassTable<LightGroup, Field<&LightGroup::UID>, Field<&LightGroup::AType>,
                          Field<&LightGroup::Randomize>>;

void LightGroup::Init() {
  lightStrips_ = object().GetAllBelow<LightStrip>();
  for (const auto& strip : lightStrips_) {
    strip->Init();
    int& longest = stripLengthPerIndex_[strip->Index];
    longest = std::max(longest, strip->TotalLights());
  }
  object().name = "Group_" + UID;
}
void LightGroup::Play() {
  if (isPlaying_ || !Active()) return;
  isPlaying_ = true;
  Cycle();
}
void LightGroup::Stop() {
  isPlaying_ = false;
  StopRoutines();
  for (const auto& strip : lightStrips_) strip->Stop();
}
void LightGroup::PlayAll(AnimationType type) {
  for (const auto& strip : lightStrips_) strip->Play(stripLengthPerIndex_.at(strip->Index), type);
}
Routine LightGroup::Cycle() {
  PlayAll(AType);
  for (int type = int(AType); Randomize;) {
    co_await Seconds(6);
    type = (type + 1) % 4;
    PlayAll(AnimationType(type));
  }
}
