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
  wait_ = Random::Whole(5, 10);
  nods_ = false;
}
void AnimateHead::OnFrame() {
  if (!rest_ || nods_) return;
  wait_ -= World::Current().unscaledFrameTime();
  if (wait_ <= 0) Nod();
}
void AnimateHead::Nod() {
  nods_ = true;
  constexpr double way = 0.25;
  const double hold = Random::Real(1, 3);
  const int least = Random::Whole(-20, -10);
  const float tilt = float(Random::Whole(least, Random::Whole(10, 20)));
  // In UI pixels, like everything in the figure.
  const glm::vec2 shift(Random::Real(-4.5f, 4.5f), Random::Real(0, 9)), rest(rest_->position);
  const auto linear = [](Tween tween) { return tween.Ease(Easing::Linear); };
  TweenSequence()
      .Append(linear(TweenRotation(object(), rest_->degrees + tilt, way)))
      .Insert(0, linear(TweenPosition(object(), rest + shift, way)))
      .Wait(hold)
      .Append(linear(TweenRotation(object(), rest_->degrees, way)))
      .Insert(way + hold, linear(TweenPosition(object(), rest, way)))
      .Call(this, &AnimateHead::WaitForNext);
}
