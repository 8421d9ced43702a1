#pragma once

#include <cstddef>

/// How many tweens the present world has, for tests that look for ones left behind.
size_t CountTweens();
