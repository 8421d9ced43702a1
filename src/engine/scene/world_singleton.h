#pragma once

#include <memory>

#include "engine/scene/world.h"

/// Returns the T of the current world and creates it on first use. Each new world, and so each
/// test, gets a new one.
template <class T>
T& WorldSingleton() {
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
