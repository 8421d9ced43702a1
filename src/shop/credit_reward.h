#pragma once

#include <string>

#include "net/user_game_info.h"

/// Why the player receives something.
struct RewardReason {
  std::string reason;        // for the game: "achievement_reward"
  std::string transaction;   // for analytics, of chips and gold: "achievement_reward"
  std::string itemSource{};  // and of things: "achievement"; else as the transaction
};

/// Pays what the backend has booked: chips and gold into the balances, things into the inventory.
/// Analytics hear of it, and it flies to the counters. Items that stand for chips or gold are paid
/// as such; those that the catalogue lacks are left out.
///
///   CreditReward({"gift", "accept_gift"},
///                {.chipsAmount = 250, .viewportPos = ViewportPointOf(row)});
void CreditReward(const RewardReason& why, GoldChipsXp reward);

/// Where an object is seen, for rewards that start there, moved by parts of the screen; the middle
/// when no camera shows it.
glm::vec3 ViewportPointOf(const Object& object, glm::vec2 shift = {0, 0});
