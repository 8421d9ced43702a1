#include "engine/drawing/flip_book.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<FlipBook, Field<&FlipBook::pictures>, Field<&FlipBook::frames>,
                          Field<&FlipBook::framesPerSecond>, Field<&FlipBook::directionIndex>,
                          Field<&FlipBook::speed>, Field<&FlipBook::mirrored>>;

void FlipBook::OnFrame() {
  if (frames < 1) return;
  frame_ = std::fmod(frame_ + World::Current().frameTime() * framesPerSecond * speed, frames);
  if (frame_ < 0) frame_ += frames;  // played backwards
  const int frame = std::min(int(frame_), frames - 1);
  const bool over = mirrored && directionIndex > 4;
  const std::string picture =
      fmt::format("{}-{}-{}", pictures, over ? 8 - directionIndex : directionIndex, frame);
  if (const auto renderer = object().Get<SpriteRenderer>()) {
    renderer->picture = picture;
    if (mirrored) renderer->flipX = over;
  } else if (const auto sprite = object().Get<Sprite>()) {
    sprite->picture = picture;
  }
}
