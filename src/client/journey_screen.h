#pragma once

#include <glm/vec2.hpp>
#include <string>

class BoxCollider;
class Object;

// What a journey finds on the screen. Points are screen pixels, from the lower left.

/// Whether the player sees something of the object; one without pictures needs to be active.
bool IsVisible(const Object& object);
/// The first visible object of that name, or of a path such as "Row3/BuyButton".
Object* FindVisible(const std::string& path);
/// The middle of what can be pressed of an object.
glm::vec2 ScreenPointOf(const Object& object);
/// What a tap at a point reaches; none when nothing takes it.
const BoxCollider* HitAt(glm::vec2 point);
