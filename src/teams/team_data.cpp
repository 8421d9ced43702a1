#include "teams/team_data.h"

#include <algorithm>

#include "core/typed_text.h"

namespace {
constexpr int mottoLines = 3;

const TeamMemberData* MemberIn(const std::vector<TeamMemberData>& all, int64_t userId) {
  const auto found = std::ranges::find(all, userId, &TeamMemberData::UserId);
  return found == all.end() ? nullptr : &*found;
}
/// Adds a pair, or replaces the value if the key is already in the list.
template <class Key, class T>
void PutPair(std::vector<std::pair<Key, T>>& list, Key key, T value) {
  const auto known = std::ranges::find(list, key, &std::pair<Key, T>::first);
  if (known == list.end()) list.emplace_back(std::move(key), std::move(value));
  else known->second = std::move(value);
}
}  // namespace

TeamMemberData ReadTeamMember(const Json& data) {
  TeamMemberData member;
  data.TryGet("userId", member.UserId);
  member.Name = CleanName(data.Get("nickname", ""));
  data.TryGet("level", member.Level);
  data.TryGet("rank", member.Rank);
  data.TryGet("memberRank", member.MemberRank);
  data.TryGet("contribution", member.Contributed);
  data.TryGet("chips", member.Chips);
  data.TryGet("hatId", member.HatId);
  data.TryGet("avatarImageId", member.AvatarImageId);
  data.TryGet("avatarImageUrl", member.AvatarImageUrl);
  data.TryGet("lastSeenTime", member.LastSeenTime);
  return member;
}

const TeamMemberData* TeamData::Member(int64_t userId) const {
  return MemberIn(TeamMembers, userId);
}
TeamMemberData* TeamData::Member(int64_t userId) {
  return const_cast<TeamMemberData*>(MemberIn(TeamMembers, userId));
}
int64_t TeamData::Bank() const {
  int64_t sum = 0;
  for (const TeamMemberData& member : TeamMembers)
    if (__builtin_add_overflow(sum, member.Chips, &sum)) return INT64_MAX;
  return sum;
}

TeamData ReadTeam(const Json& message) {
  TeamData team;
  message.TryGet("memberCount", team.memberCount);
  message.TryGet("chips", team.chips);
  const Json data = message.Has("teamData") ? message["teamData"]
                    : message.Has("team")   ? message["team"]
                                            : message;
  data.TryGet("teamId", team.TeamId);
  team.Name = CleanEscapedName(data.Get("name", ""));
  team.Description = CleanEscapedText(data.Get("description", ""), mottoLines);
  const int type = data.Get("type", int(TeamData::TeamType::CLOSED));
  if (type >= 0 && type < int(TeamData::TeamType::CLOSED)) team.Type = TeamData::TeamType(type);
  data.TryGet("minChips", team.RequiredChips);
  data.TryGet("minLevel", team.RequiredLevel);
  data.TryGet("tag", team.Tag);
  data.TryGet("avatarImageId", team.AvatarImageId);
  data.TryGet("avatarImageUrl", team.AvatarImageUrl);
  data.TryGet("maxMembers", team.MaxMembers);
  data.TryGet("locationId", team.LocationId);
  for (const Json& one : data["members"].items()) {
    const TeamMemberData member = ReadTeamMember(one);
    if (one.IsObject() && !team.Member(member.UserId)) team.TeamMembers.push_back(member);
  }
  for (const Json& trophy : data["trophies"].items())
    if (const std::string key = trophy.Get("trophyKey", ""); !key.empty())
      PutPair(team.Trophies, key, trophy.Get<int>("amount"));
  return team;
}

const char* KeyOf(TeamData::TeamType type) {
  constexpr const char* keys[] = {"pokerteam_type_open", "pokerteam_type_inviteonly",
                                  "pokerteam_type_closed"};
  return keys[std::clamp(int(type), 0, 2)];
}

TeamConfig ReadTeamConfig(const Json& reply) {
  TeamConfig config;
  reply["config"].TryGet("createPriceValue", config.CreatePriceValue);
  reply["config"].TryGet("createPriceType", config.CreatePriceType);
  reply["config"].TryGet("maxMembers", config.MaxMembers);
  constexpr size_t maxRanks = 20;
  for (const Json& one : reply["ranks"].items()) {
    const auto rank = one.Get<size_t>("rank", maxRanks);
    if (rank >= maxRanks) continue;
    if (rank >= config.Ranks.size()) config.Ranks.resize(rank + 1);
    config.Ranks[rank] = one.Get("name", "");
  }
  for (const Json& one : reply["locations"].items())
    config.Locations.push_back({one.Get("team_location_id", int64_t(-1)),
                                one.Get("name", "UNKNOWN"), one.Get("language_key_name", "UNKNOWN"),
                                one.Get("order", 0)});
  for (const Json& one : reply["avatarImageList"].items())
    if (one.IsObject())
      PutPair(config.Avatars, one.Get<int64_t>("imageId"), one.Get("imageUrl", ""));
  return config;
}
