#pragma once

#include <cstdint>
#include <vector>

/// Returns the amounts on the raise slider, from the minimum to the whole stack: first many small
/// steps, then fewer large ones. `base` is the room's unit for the steps; if it is less than 1,
/// only the minimum and the stack are returned.
std::vector<int64_t> RaiseAmounts(int64_t base, int64_t minimum, int64_t stack);

/// Returns the price of a raise by so many quarters of the pot: the call, plus that share of the
/// pot after the call. Rounds half to even.
int64_t PotRaise(int64_t call, int64_t pot, int quarters);
