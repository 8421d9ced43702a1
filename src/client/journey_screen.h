#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/scene/world.h"
#include "engine/text/label.h"

class BoxCollider;

// Finds things on the screen for a journey. Points are screen pixels from the lower left.

/// Returns whether the player can see any part of the object. One without pictures counts as
/// visible while it is active.
bool IsVisible(const Object& object);
/// Returns the first visible object of that name, or of a path such as "Row3/BuyButton".
Object* FindVisible(const std::string& path);
/// Returns the centre of the part of an object that can be pressed.
glm::vec2 ScreenPointOf(const Object& object);
/// Returns what a tap at a point reaches; null if nothing takes it.
const BoxCollider* HitAt(glm::vec2 point);
/// Returns the text that is shown by a component of which there is only one.
template <class T>
std::string ShownText() {
  const T* component = World::Current().FindFirst<T>();
  return component ? component->object().template Require<Label>().Text() : "nothing";
}
