#pragma once

#include "localserver/backend.h"

// Counts what players do, for their achievements and statistics. achievements.json lists the
// achievements. Clients only get the current level of each, or the last one when all are claimed.
//
// In the player's state: "achievements": {"hands_won": 9}, "claimedLevels": {"hands_won": 1}

/// Returns all achievements with the player's progress, for the game data. First counts the level
/// and the hats with which new players begin.
Json AchievementsOf(const Backend& backend, Player player);
/// Returns how many achievements have a claimed level.
int CompletedAchievements(const Player& player);
