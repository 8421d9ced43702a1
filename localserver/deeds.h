#pragma once

#include "localserver/backend.h"

// What a player has done, and what he is rewarded for. achievements.json lists the achievements;
// only the level that he is at is sent, at the end the last one as claimed.
//
// Player: "achievements": {"hands_won": 9}, "claimedLevels": {"hands_won": 1}

/// All of a player, for the game data.
Json AchievementsOf(const Backend& backend, const Json& player);
/// How many of his achievements have a claimed level.
int CompletedAchievements(const Json& player);
