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
