#include "world/light_group.h"

#include <algorithm>

#include "engine/scene/class_table.h"
#include "world/light_strip.h"

template class ClassTable<LightGroup, Field<&LightGroup::UID>, Field<&LightGroup::AType>,
                          Field<&LightGroup::Randomize>>;

void LightGroup::Init() {
  mLightStrips = object().GetAllBelow<LightStrip>();
  for (const auto& strip : mLightStrips) {
    strip->Init();
    int& longest = mStripLengthPerIndex[strip->Index];
    longest = std::max(longest, strip->TotalLights());
  }
  object().name = "Group_" + UID;
}
void LightGroup::Play() {
  if (mIsPlaying || !Active()) return;
  mIsPlaying = true;
  Cycle();
}
void LightGroup::Stop() {
  mIsPlaying = false;
  StopRoutines();
  for (const auto& strip : mLightStrips) strip->Stop();
}
void LightGroup::PlayAll(AnimationType type) {
  for (const auto& strip : mLightStrips) strip->Play(mStripLengthPerIndex.at(strip->Index), type);
}
Routine LightGroup::Cycle() {
  PlayAll(AType);
  for (int type = int(AType); Randomize;) {
    co_await Seconds(6);
    type = (type + 1) % 4;
    PlayAll(AnimationType(type));
  }
}
