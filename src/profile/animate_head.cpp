#include "profile/animate_head.h"

#include "engine/base/random.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"

template class ClassTable<AnimateHead>;

void AnimateHead::StartAnimation() {
  StopTweens(object());
  if (!rest_) rest_ = object().pose;
  object().pose = *rest_;
  WaitForNext();
}
void AnimateHead::WaitForNext() {
  wait_ = Random::NextInt(5, 10);
  isNodding_ = false;
}
void AnimateHead::OnFrame() {
  if (!rest_ || isNodding_) return;
  wait_ -= World::Current().unscaledFrameTime();
  if (wait_ <= 0) Nod();
}
void AnimateHead::Nod() {
  isNodding_ = true;
  constexpr double moveSeconds = 0.25;
  const double hold = Random::NextFloat(1, 3);
  const int minTilt = Random::NextInt(-20, -10);
  const float tilt = float(Random::NextInt(minTilt, Random::NextInt(10, 20)));
  // In UI pixels, like everything in the figure.
  const glm::vec2 shift(Random::NextFloat(-4.5f, 4.5f), Random::NextFloat(0, 9)),
      rest(rest_->position);
  const auto linear = [](Tween tween) { return tween.Ease(Easing::Linear); };
  TweenSequence()
      .Append(linear(TweenRotation(object(), rest_->degrees + tilt, moveSeconds)))
      .Insert(0, linear(TweenPosition(object(), rest + shift, moveSeconds)))
      .Wait(hold)
      .Append(linear(TweenRotation(object(), rest_->degrees, moveSeconds)))
      .Insert(moveSeconds + hold, linear(TweenPosition(object(), rest, moveSeconds)))
      .Call(this, &AnimateHead::WaitForNext);
}
