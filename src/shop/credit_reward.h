#pragma once

#include <string>

#include "net/user_game_info.h"

/// The reason for a reward, as the game and analytics name it.
struct RewardReason {
  std::string reason;        // for the game: "achievement_reward"
  std::string transaction;   // for analytics, with chips and gold: "achievement_reward"
  std::string itemSource{};  // for analytics, with items: "achievement"; "": as `transaction`
};

/// Credits a reward that the backend has already booked: adds chips and gold to the balances and
/// items to the inventory, reports them to analytics and shows them flying to the counters. Items
/// that stand for an amount of chips or gold are credited as that amount; items missing from the
/// catalogue are skipped.
///
///   CreditReward({"gift", "accept_gift"},
///                {.chipsAmount = 250, .viewportPos = ViewportPointOf(row)});
void CreditReward(const RewardReason& why, GoldChipsXp reward);

/// Returns the object's position on the screen, from which a reward can fly to the counters; the
/// middle if no camera shows the object. `shift` is a fraction of the screen.
glm::vec3 ViewportPointOf(const Object& object, glm::vec2 shift = {0, 0});
