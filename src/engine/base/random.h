#pragma once

#include <cstddef>
#include <cstdint>

/// Everything that the game leaves to chance, from one seed: equal seeds give equal runs.
namespace Random {
void Seed(uint64_t seed);

int Whole(int least, int end);  // below end; least when nothing lies between them
float Real(float least, float most);

/// One of a list that is not empty.
template <class List>
auto& OneOf(List& list) {
  return list.at(size_t(Whole(0, int(list.size()))));
}
}  // namespace Random

/// Chance of one's own, which no other draw disturbs and which can be kept.
class RandomSource {
 public:
  explicit RandomSource(uint64_t seed) : state_(seed) {}

  int Below(int end);  // from 0 on; also 0 when there is nothing below the end
  double Share();      // from 0 up to 1, without it

  uint64_t state() const { return state_; }
  void SetState(uint64_t state) { state_ = state; }

 private:
  uint64_t Next();

  uint64_t state_;
};
