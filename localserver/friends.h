#pragma once

#include <string>

#include "localserver/calls.h"

// Friends can be bots or other players of this server. A bot's friend code is its name, a player's
// is "referrerKey". Bots react after a while.

/// Makes two users friends and tells the players among them. `relation` is "fb" for friends from
/// Facebook.
void MakeFriends(Backend& backend, Player player, int64_t friendId,
                 const std::string& relation = "");
/// Puts another user's friend request into the player's inbox.
void WriteFriendRequest(Backend& backend, Player player, int64_t from);
bool AreFriends(const Player& player, int64_t userId);
/// Returns whether they are friends or in the same team.
bool KnowEachOther(const Backend& backend, const Player& player, int64_t userId);
/// Returns whether the player's request to another user is still open. A player who has deleted it
/// may be asked again; bots always answer.
bool IsFriendRequestOpen(const Backend& backend, const Player& player, int64_t userId);
/// Returns where the player can join a friend whose table isn't on this server: the friend's saloon
/// if the player has the level and chips for it, otherwise the most expensive cash game for which
/// they have both. Without the chips for any, returns the cheapest one, where the client offers
/// more chips.
int64_t SaloonForBoth(const Backend& backend, const Player& player, int64_t friendsSaloon);
/// Removes a user from the friends and referrals of all players.
void ForgetPlayer(Backend& backend, int64_t userId);

/// Returns a user as the player's lists show them.
Json FriendFacts(Backend& backend, const Player& player, int64_t userId);
/// Returns the user to whom a friend code belongs; 0 without one. Upper and lower case are the
/// same, spaces are ignored.
int64_t UserOfCode(const Backend& backend, const std::string& code);

/// Makes the player friends with the bots that they know on Facebook: [{"uid": "7001"}].
void MakeFacebookFriends(Backend& backend, Player player, const Json& known);

/// Adds the friend code, the gifts of each level and the number of online friends to the game data.
/// At the first call, the player gets their friend code.
void AddFriends(Backend& backend, Player player, Json gameData);
