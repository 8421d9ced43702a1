#pragma once

#include "localserver/backend.h"

// Heartbeats bring the balance that the client shows. One that differs from the server's by the
// same amount twice is an error line, but for the tutorial, for who sits at a table, and for what
// is told here.

enum class DifferUntil {
  Equal,  // the client books piece by piece what the server has booked at once: a chest, a spin
  Login,  // it can't know of a change before: an answer got lost
};
void LetDiffer(Backend& backend, const Json& player, DifferUntil end);
