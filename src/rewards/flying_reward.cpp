#include "rewards/flying_reward.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "engine/base/random.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"

template class ClassTable<FlyingReward, Field<&FlyingReward::sprite>>;

void FlyingReward::Fly(const RewardFlight& flight) {
  flight_ = flight;
  spin_ = flight.spins ? Random::NextFloat(2, 15) : 0;
  sprite->picture = flight.picture;
  sprite->color = flight.color;
  sprite->FitToContent();
  sprite->visible = !flight.spins;
  object().SetWorldPosition(flight.start);
  object().pose.degrees = 0;
  object().pose.scale = {flight.scale, flight.scale};
  object().SetActive(true);
  CallLater("burst", 0.1, [this] { Burst(); });
}
void FlyingReward::OnFrame() {
  object().pose.degrees += float(spin_ * World::Current().frameTime());
}

void FlyingReward::Burst() {
  sprite->visible = true;
  const float distance = flight_.scale * Random::NextFloat(0.25f, 1);
  const float angle = Random::NextFloat(0, 2 * std::numbers::pi_v<float>);
  const glm::vec3 by(distance * std::sin(angle), distance * std::cos(angle), 0);
  TweenWorldPosition(object(), object().WorldPosition() + by, 0.1)
      .Ease(Easing::Linear)
      .OnEnd(this, &FlyingReward::FlyToTarget);
}
/// Reads the target's position only now, because the counters may have moved.
void FlyingReward::FlyToTarget() {
  CallLater("leave", flight_.pause, [this] {
    const glm::vec3 to = flight_.target ? flight_.target->WorldPosition() : flight_.targetPos;
    TweenWorldPosition(object(), to, Random::NextFloat(0.6f, 0.8f))
        .Ease(Easing::InCirc)
        .OnEnd(this, &FlyingReward::Land);
  });
}
void FlyingReward::Land() {
  object().SetActive(false);
  std::exchange(flight_.onLanded, {})();
}
