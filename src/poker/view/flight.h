#pragma once

#include <functional>
#include <glm/vec3.hpp>

#include "engine/scene/tween.h"

/// The movement of a card or a stack of chips. The piece is placed at its target first; the flight
/// then shows it coming from somewhere else:
///
///   stack.SetWorldPosition(target);
///   Flight{.from = origin, .seconds = 0.3}.Start(stack, table_.id(), this, &Chips::Landed, seat);
///
/// A piece has one flight at a time: a new one replaces the running one, whose landing is never
/// reported. Without a duration the piece lands within the call.
struct Flight {
  glm::vec3 from;  // world position
  double seconds = 0;
  double delay = 0;                    // before it starts
  float scale = 0;                     // at the start; 0: the same as at the target
  std::function<void()> onStart = {};  // called after the delay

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
