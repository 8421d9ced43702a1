#include "ui/loading/login_scenery.h"

#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"

template class ClassTable<LoginScenery, Field<&LoginScenery::Bird>, Field<&LoginScenery::Wheel>,
                          Field<&LoginScenery::Stars>>;

void LoginScenery::OnStart() {
  double delay = 0;
  for (const Ref<Widget>& star : Stars) {
    star->SetAlpha(0);
    TweenAlpha(*star, 1, 1.2)
        .Delay(delay += 1.7)
        .Ease(Easing::InOutSine)
        .PingPong()
        .Endless("twinkle");
  }
}

void LoginScenery::OnFrame() {
  const double time = World::Current().unscaledTime();
  Wheel->pose.degrees = float(std::fmod(-24 * time, 360));

  // The hawk crosses the sky in half a minute and beats its wings now and then.
  const double progress = std::fmod(time / 30 + 0.3, 1);
  Bird->pose.position = {1100 - 2200 * progress, 165 + 36 * std::sin(progress * 9), 0};
  const bool beats = std::fmod(time, 6) < 1.5;
  Bird->pose.scale.y = beats ? float(std::cos(time * 4 * M_PI)) * 0.6f + 0.4f : 1;
}
