#pragma once

#include <string>

#include "engine/drawing/picture.h"

/// Returns a built-in picture with its colours turned by so many degrees, rounded to steps, so that
/// everything that shows the same colours shares one copy.
Shared<Picture> PictureInHue(const std::string& name, float degrees);
