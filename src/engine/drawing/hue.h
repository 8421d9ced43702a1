#pragma once

#include <string>

#include "engine/drawing/picture.h"

/// One of the client's own pictures with its colours turned by so many degrees, in steps: all that
/// show it in the same colours share one copy.
Shared<Picture> InHue(const std::string& name, float degrees);
