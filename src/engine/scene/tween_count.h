#pragma once

#include <cstddef>

/// Returns how many tweens the current world has, so that tests can find leaked ones.
size_t CountTweens();
