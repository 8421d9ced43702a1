#pragma once

#include <string>

#include "localserver/calls.h"

// Friends are the valley's people and the players of this server. Somebody's code is his name, a
// player's his "referrerKey". What friends do by themselves takes a while.

/// From now on they are friends, and each player hears of it. The relation "fb" comes from
/// Facebook.
void MakeFriends(Backend& backend, Json player, int64_t friendId, const std::string& relation = "");
/// Somebody would like to be his friend.
void WriteFriendRequest(Backend& backend, Json player, int64_t from);
bool AreFriends(const Json& player, int64_t userId);
/// Nobody has him in his lists any more.
void ForgetPlayer(Backend& backend, int64_t userId);

/// How a player sees somebody in his lists.
Json FriendFacts(Backend& backend, const Json& player, int64_t userId);
/// Whom a code belongs to; 0 when to nobody.
int64_t UserOfCode(const Backend& backend, const std::string& code);

/// Whom he knows on Facebook, [{"uid": "7001"}], are his friends here, too.
void MakeFacebookFriends(Backend& backend, Json player, const Json& known);

/// The part of the game data that tells of friends, gifts and codes. At his first game data the
/// player gets a code of his own.
void AddFriends(Backend& backend, Json player, Json gameData);
