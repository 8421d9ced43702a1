#include "world/light_beams.h"

#include "engine/base/random.h"
#include "engine/scene/class_table.h"
#include "engine/scene/object.h"
#include "engine/scene/tween.h"

template class ClassTable<LightBeams, Field<&LightBeams::LightBeam>>;

void LightBeams::Init() {
  for (const auto& beam : LightBeam) orgRotation_.push_back(beam->pose.degrees);
}
void LightBeams::Play() {
  if (isActive_ || !Active()) return;
  isActive_ = true;
  Reset();
  constexpr float swings[] = {-20, 20, 30};  // degrees; further beams stand still
  for (size_t i = 0; i < LightBeam.size() && i < std::size(swings); ++i) {
    Object& beam = *LightBeam[i];
    const float start = beam.pose.degrees, end = start + swings[i];
    TweenRotation(beam, end, 4)
        .Delay(Random::NextFloat(0, 1))
        .Name("swing")
        .OnEnd(this, [&beam, start] {
          TweenRotation(beam, start, 4).Ease(Easing::InOutQuad).PingPong().Endless("swing");
        });
  }
}
void LightBeams::Reset() {
  for (size_t i = 0; i < orgRotation_.size(); ++i) {
    StopTween(*LightBeam[i], "swing");
    LightBeam[i]->pose.degrees = orgRotation_[i];
  }
}
void LightBeams::OnDisable() {
  isActive_ = false;
  Reset();
}
