#include "engine/drawing/particle_emitter.h"

#include <algorithm>

#include "engine/drawing/canvas.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<
    ParticleEmitter, Field<&ParticleEmitter::pictures>, Field<&ParticleEmitter::plays>,
    Field<&ParticleEmitter::burst>, Field<&ParticleEmitter::rate>, Field<&ParticleEmitter::seconds>,
    Field<&ParticleEmitter::life>, Field<&ParticleEmitter::speed>, Field<&ParticleEmitter::degrees>,
    Field<&ParticleEmitter::spread>, Field<&ParticleEmitter::gravity>,
    Field<&ParticleEmitter::spin>, Field<&ParticleEmitter::size>, Field<&ParticleEmitter::sizes>,
    Field<&ParticleEmitter::colors>>;

namespace {
constexpr size_t maxParticles = 500;

uint64_t NextSeed() {
  static uint64_t last = 0;
  return ++last;
}

float Interpolate(float a, float b, float part) { return a + (b - a) * part; }
/// Returns a particle's value at a part (0 to 1) of its life, over which the list is spread evenly.
template <class T>
T ValueOverLife(const std::vector<T>& list, float part, T usual) {
  if (list.empty()) return usual;
  const float place = part * float(list.size() - 1);
  const size_t before = std::min(size_t(place), list.size() - 1);
  return Interpolate(list[before], list[std::min(before + 1, list.size() - 1)],
                     place - float(before));
}
}  // namespace

void Parse(const std::string& text, Range& to) {
  const size_t blank = text.find(' ');
  Parse(text.substr(0, blank), to.least);
  to.most = to.least;
  if (blank != text.npos) Parse(text.substr(blank + 1), to.most);
}

ParticleEmitter::ParticleEmitter() : chance_(NextSeed()) {}

void ParticleEmitter::OnEnable() {
  if (!plays) return;
  Clear();
  Play();
}
void ParticleEmitter::Play() {
  running_ = true;
  time_ = due_ = 0;
  for (int i = 0; i < burst; ++i) Emit(0);
}

void ParticleEmitter::OnFrame() {
  const double passed = World::Current().frameTime();
  for (Particle& particle : particles_) particle.age += passed;
  std::erase_if(particles_, [](const Particle& one) { return one.age >= one.life; });
  if (!running_) return;
  const double lasts = seconds > 0 ? std::min(passed, seconds - time_) : passed;
  time_ += passed;
  due_ += std::min(lasts * rate, double(maxParticles));
  for (; due_ > 1 - 1e-6; --due_) Emit(passed - lasts + (due_ - 1) / rate);
  if (seconds > 0 && time_ >= seconds) running_ = false;
}
float ParticleEmitter::RandomInRange(const Range& range) {
  return Interpolate(range.least, range.most, float(chance_.NextFraction()));
}
void ParticleEmitter::Emit(double age) {
  if (!emits || pictures.empty() || particles_.size() >= maxParticles) return;
  const glm::vec2 area = object().size();
  const float way = RandomInRange({degrees - spread / 2, degrees + spread / 2});
  particles_.push_back(
      {size_t(chance_.Below(int(pictures.size()))),
       {RandomInRange({-area.x / 2, area.x / 2}), RandomInRange({-area.y / 2, area.y / 2})},
       Pose::Rotated({RandomInRange(speed), 0}, way),
       RandomInRange(spin),
       RandomInRange(size),
       age,
       RandomInRange(life)});
}

void ParticleEmitter::Draw(Canvas& canvas, const Pose& world, Color tint) const {
  for (const Particle& one : particles_) {
    const auto age = float(one.age), part = float(one.age / one.life);
    const glm::vec2 fallen(0, -gravity * age * age / 2);
    const float shown = one.size * ValueOverLife(sizes, part, 1.0f);
    canvas.DrawPicture(
        pictures[one.picture],
        world * Pose{{one.from + one.speed * age + fallen, 0}, one.spin * age, {shown, shown}},
        {0, 0}, ValueOverLife(colors, part, Color()) * tint);
  }
}
