#include "engine/base/random.h"

#include <random>

namespace {
std::mt19937_64 numbers{std::random_device{}()};
}  // namespace

void Random::Seed(uint64_t seed) { numbers.seed(seed); }

// Without the distributions of the standard library: their results may change with its version.
int Random::NextInt(int least, int end) {
  if (end <= least) return least;
  return int(least + int64_t(numbers() % uint64_t(int64_t(end) - least)));
}
float Random::NextFloat(float least, float most) {
  return least + (most - least) * float(numbers() >> 40) / float(1 << 24);
}

// SplitMix64: hashes a counter.
uint64_t RandomSource::Next() {
  uint64_t number = state_ += 0x9E3779B97F4A7C15;
  number = (number ^ number >> 30) * 0xBF58476D1CE4E5B9;
  number = (number ^ number >> 27) * 0x94D049BB133111EB;
  return number ^ number >> 31;
}
int RandomSource::Below(int end) { return end > 0 ? int(Next() % uint64_t(end)) : 0; }
double RandomSource::NextFraction() { return double(Next() >> 11) / double(uint64_t(1) << 53); }
