#include "engine/base/random.h"

#include <random>

namespace {
std::mt19937_64 numbers{std::random_device{}()};
}  // namespace

void Random::Seed(uint64_t seed) { numbers.seed(seed); }

// Counted by hand: the distributions of the library may change with it.
int Random::Whole(int least, int end) {
  if (end <= least) return least;
  return int(least + int64_t(numbers() % uint64_t(int64_t(end) - least)));
}
float Random::Real(float least, float most) {
  return least + (most - least) * float(numbers() >> 40) / float(1 << 24);
}
