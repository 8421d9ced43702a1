#pragma once

#include <cstdint>
#include <vector>

/// The amounts on the slider of a raise, from the least to the whole stack: many small steps first,
/// then fewer large ones. The base is the room's unit for them; without one there are only the two.
std::vector<int64_t> RaiseAmounts(int64_t base, int64_t least, int64_t stack);

/// What a raise by so many quarters of the pot costs: the call, and that part of the pot as it is
/// after the call. A half goes to the even neighbour.
int64_t PotRaise(int64_t call, int64_t pot, int quarters);
