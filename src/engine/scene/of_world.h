#pragma once

#include <memory>

#include "engine/scene/world.h"

/// The T that belongs to the present world, made when it is first asked for.
/// A new world, as every test has one, begins with a new one.
template <class T>
T& OfWorld() {
  static Ref<Object> world;
  static std::unique_ptr<T> own;
  Object& root = World::Current().root();
  if (world.Get() != &root) {
    own.reset();
    world = root;
    own = std::make_unique<T>();
  }
  return *own;
}
