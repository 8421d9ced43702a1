#pragma once

#include <cstdint>

#include "engine/drawing/picture.h"

// Operations on pixels that SDL lacks or that it does too slowly. All surfaces are ARGB8888.

inline uint32_t* PixelRow(const SDL_Surface& surface, int y) {
  return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface.pixels) + y * surface.pitch);
}
Surface NewPixels(int width, int height);  // transparent

/// Gives transparent pixels the colour of a neighbour, otherwise scaled pictures get dark edges.
void SpreadColors(SDL_Surface& surface);

/// Returns a smaller copy. Each of its pixels is the mean of all those that it covers.
Surface Averaged(const SDL_Surface& from, int width, int height);

/// The size, rotation and mirroring of a picture on the screen.
struct PictureTransform {
  int width, height;  // before the rotation
  float degrees;      // anticlockwise
  bool flipX, flipY;

  auto operator<=>(const PictureTransform&) const = default;
};
/// Returns a turned copy with the same centre. Whole pixels stay whole at right angles. The
/// outermost pixels of `from` must be transparent, because they soften the edges.
Surface Rotated(const SDL_Surface& from, const PictureTransform& transform);
