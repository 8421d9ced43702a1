#include "world/bird_animation.h"

#include <glm/geometric.hpp>

#include "engine/base/random.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

using Path = BirdAnimation::Path;
template class RecordTable<Path, Field<&Path::a>, Field<&Path::b>>;
template class ClassTable<BirdAnimation, Field<&BirdAnimation::points>,
                          Field<&BirdAnimation::paths>, Field<&BirdAnimation::bird>>;

namespace {
constexpr float size = 65;
constexpr float unitsPerSecond = 1;
}  // namespace

void BirdAnimation::OnStart() { Fly(); }
void BirdAnimation::OnEnable() {
  if (onDelay_) Fly();  // hiding the map has ended the routine during its delay
}

Routine BirdAnimation::Fly() {
  onDelay_ = true;
  co_await Seconds(Random::NextInt(5, 7));
  onDelay_ = false;
  const Path path = Random::OneOf(paths);
  bird->pose.position = points.at(size_t(path.a))->pose.position;
  target_ = points.at(size_t(path.b));
  // The sprite faces left.
  const bool toTheRight = target_->WorldPosition().x >= bird->WorldPosition().x;
  bird->pose.scale = {toTheRight ? -size : size, size};
}

void BirdAnimation::OnFrame() {
  if (!target_) return;
  const glm::vec3 place = bird->WorldPosition(), way = target_->WorldPosition() - place;
  const float left = glm::length(way);
  const float step = float(World::Current().frameTime()) * unitsPerSecond;
  bird->SetWorldPosition(left <= step ? place + way : place + way * (step / left));
  if (left > step) return;
  target_ = nullptr;
  Fly();
}
