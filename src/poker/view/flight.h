#pragma once

#include <functional>
#include <glm/vec3.hpp>

#include "engine/scene/tween.h"

/// How a card or a stack of chips moves. It is put at its target first and is then seen to come
/// from somewhere else:
///
///   stack.SetWorldPosition(target);
///   Flight{.from = origin, .seconds = 0.3}.Start(stack, table_.id(), this, &Chips::Landed, seat);
///
/// Each piece has one flight: a new one takes the place of that under way, which then never lands.
/// Without a duration the piece lands within the call.
struct Flight {
  glm::vec3 from;  // in the world
  double seconds = 0;
  double delay = 0;                    // it waits where it comes from
  float scale = 0;                     // in its parent; 0: that which it has at the target
  std::function<void()> onStart = {};  // after the delay

  template <class Owner, class Handler, class... Args>
  void Start(Object& piece, uint32_t table, Owner* owner, Handler landing, Args... args) const {
    StopTween(piece, name);
    if (seconds > 0) Make(piece, table).OnEnd(owner, landing, args...);
    else std::invoke(landing, owner, args...);
  }

 private:
  static constexpr const char* name = "flight";

  Tween Make(Object& piece, uint32_t table) const;
};
