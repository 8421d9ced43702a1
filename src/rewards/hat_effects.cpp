#include "rewards/hat_effects.h"

#include "engine/base/random.h"
#include "engine/drawing/particle_emitter.h"
#include "engine/drawing/skeleton.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "shop/hat_component.h"
#include "ui/sound_engine.h"

template class ClassTable<ChameleonEffect, Field<&ChameleonEffect::isShifting>,
                          Field<&ChameleonEffect::speedValue>, Field<&ChameleonEffect::eyeSlot>,
                          Field<&ChameleonEffect::eyeAttachments>,
                          Field<&ChameleonEffect::colorValues>>;
template class ClassTable<CannonEffect, Field<&CannonEffect::particles>>;
template class ClassTable<StatusTwinkelParticle, Field<&StatusTwinkelParticle::maxSize>,
                          Field<&StatusTwinkelParticle::minInactiveTime>,
                          Field<&StatusTwinkelParticle::maxInactiveTime>>;

// The chameleon.

void ChameleonEffect::OnStart() {
  skeleton_ = object().Require<Skeleton>();
  hat_ = object().Require<HatComponent>();
  Blink();
  ColorSwitch();
}
bool ChameleonEffect::IsWinning() const {
  return skeleton_->animation() == hat_->GetAnimationStateName(1);
}
void ChameleonEffect::OnFixedStep() {
  if (HatComponent::AreFrozen()) return;
  constexpr float step = 10, twiceRound = 720;
  constexpr float seconds = 0.02f;
  if (IsWinning()) targetHue_ += step;
  if (isShifting) currentHue_ += (targetHue_ - currentHue_) * std::min(seconds * speedValue, 1.0f);
  skeleton_->hue = currentHue_;
  if (targetHue_ >= twiceRound) targetHue_ = 0;
}
Routine ChameleonEffect::Blink() {
  while (!eyeAttachments.empty()) {
    co_await Seconds(Random::NextFloat(0.25f, 1.5f));
    if (HatComponent::AreFrozen()) continue;
    const std::string eyes = Random::OneOf(eyeAttachments);
    skeleton_->SetSlotPicture(eyeSlot, eyes);
    if (eyes != "chameleon_wink") continue;
    co_await Seconds(Random::NextFloat(0.1f, 0.15f));
    skeleton_->SetSlotPicture(eyeSlot, eyeAttachments[0]);
    co_await Seconds(Random::NextFloat(1.15f, 1.3f));
  }
}
Routine ChameleonEffect::ColorSwitch() {
  while (true) {
    co_await Seconds(15);
    std::vector<int> others;
    for (const int color : colorValues)
      if (float(color) != targetHue_) others.push_back(color);
    if (!others.empty() && !IsWinning()) targetHue_ = float(Random::OneOf(others));
  }
}

// The cannon.

void CannonEffect::OnEnable() {
  particles->Require<ParticleEmitter>().Stop();
  WaitDelay();
}
Routine CannonEffect::WaitDelay() {
  const Ref<Skeleton> cannon = object().Require<Skeleton>();
  while (true) {
    cannon->SetAnimation("none", false);
    co_await Seconds(Random::NextInt(10, 20));
    if (HatComponent::AreFrozen()) continue;
    cannon->SetAnimation("cannonfire", false);
    particles->Require<ParticleEmitter>().Play();
    SoundEngine::PlayAudioFromResource("cannon", 0.4f, 0.7f);
    co_await Seconds(1);
  }
}

// Twinkles.

void StatusTwinkelParticle::OnCreate() { object().pose.scale = {0, 0}; }
Routine StatusTwinkelParticle::Twinkle() {
  while (true) {
    co_await Seconds(Random::NextFloat(minInactiveTime, maxInactiveTime));
    if (HatComponent::AreFrozen() && object().GetAbove<HatComponent>()) continue;
    TweenScale(object(), {maxSize, maxSize}, 0.65).Ease(Easing::OutBack).Name("grow");
    TweenScale(object(), {0, 0}, 0.65).Delay(0.55).Ease(Easing::OutCubic).Name("shrink");
    co_await Seconds(1.3);
  }
}
