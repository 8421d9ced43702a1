#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/data/json.h"

/// A member of a team. Ranks are numbered from the top: 0 is the master, 1 an officer.
struct TeamMemberData {
  int64_t UserId = -1;
  std::string Name;
  int Level = 0;
  int Rank = 0;  // as sent by the backend; the rank in the team is MemberRank
  int MemberRank = 0;
  int64_t Contributed = 0;  // to the running challenge
  int64_t Chips = 0;
  int64_t HatId = 112;
  int64_t AvatarImageId = 0;
  std::string AvatarImageUrl;
  double LastSeenTime = 0;  // Unix time in seconds; 0: not known
};
TeamMemberData ReadTeamMember(const Json& data);

/// The client's data about a team.
struct TeamData {
  enum class TeamType { OPEN, INVITE_ONLY, CLOSED };

  std::string Name;
  TeamType Type = TeamType::CLOSED;
  int64_t RequiredChips = 0;
  int RequiredLevel = 0;
  int64_t LocationId = 0;
  int64_t TeamId = 0;  // below 1: there is no such team
  std::string Description;
  std::string Tag;
  int64_t AvatarImageId = 0;
  std::string AvatarImageUrl;
  int MaxMembers = 0;
  std::vector<TeamMemberData> TeamMembers;
  std::vector<std::pair<std::string, int>> Trophies;  // the number of each kind, such as "GOLD"
  // Counted by the server, because search results don't list the members.
  int memberCount = 0;
  int64_t chips = 0;

  const TeamMemberData* Member(int64_t userId) const;  // null: not a member
  TeamMemberData* Member(int64_t userId);
  int64_t Bank() const;  // the chips of all members together
};
/// Reads the team from "teamData" or "team" of the message, or from the message itself.
TeamData ReadTeam(const Json& message);
const char* KeyOf(TeamData::TeamType type);  // the type's language key

/// A place that teams can choose as their home.
struct TeamLocationData {
  int64_t LocationId = -1;
  std::string Name = "UNKNOWN";
  std::string LanguageKey = "UNKNOWN";
  int OrderId = 0;  // position in the list
};

/// The backend's settings for all teams.
struct TeamConfig {
  int64_t CreatePriceValue = 0;  // in gold
  std::string CreatePriceType;   // the currency, as the backend names it
  int MaxMembers = 0;
  std::vector<std::string> Ranks;  // their names, the master's first
  std::vector<TeamLocationData> Locations;
  std::vector<std::pair<int64_t, std::string>> Avatars;  // the emblems' ids and addresses
};
TeamConfig ReadTeamConfig(const Json& reply);
