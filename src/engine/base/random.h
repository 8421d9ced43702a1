#pragma once

#include <cstddef>
#include <cstdint>

/// The random numbers of the game. All depend on one seed, so that equal seeds give equal runs.
namespace Random {
void Seed(uint64_t seed);

int NextInt(int least, int end);  // least <= result < end; least if the range is empty
float NextFloat(float least, float most);

/// Returns a random element of a list, which must not be empty.
template <class List>
auto& OneOf(List& list) {
  return list.at(size_t(NextInt(0, int(list.size()))));
}
}  // namespace Random

/// A separate random generator: no other draw changes its sequence, and its state can be saved.
class RandomSource {
 public:
  explicit RandomSource(uint64_t seed) : state_(seed) {}

  int Below(int end);     // 0 <= result < end; 0 if end isn't positive
  double NextFraction();  // 0 <= result < 1

  uint64_t state() const { return state_; }
  void SetState(uint64_t state) { state_ = state; }

 private:
  uint64_t Next();

  uint64_t state_;
};
