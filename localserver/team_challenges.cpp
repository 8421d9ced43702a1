#include <algorithm>
#include <array>
#include <cmath>

#include "localserver/balance.h"
#include "localserver/cards.h"
#include "localserver/people.h"
#include "localserver/player.h"
#include "localserver/poker.h"
#include "localserver/rooms.h"
#include "localserver/teams.h"

// What a whole team plays for: every three hours a new challenge begins. What its people will bring
// is known from the beginning, so the targets are set by it. The last two need players.

namespace {
constexpr int64_t period = 3 * 60 * 60, length = period - 15 * 60;
constexpr double announced = 5 * 60;             // before it begins
constexpr double claimable = 7 * 24 * 60 * 60.;  // after it has ended

int64_t UserId(const Json& player) { return player.Get<int64_t>("userId"); }

int64_t WholeShare(const Backend& backend, int64_t userId, int64_t challengeId) {
  return ChanceOf(backend, userId, challengeId).Below(16);
}
int64_t ShareNow(const Backend& backend, int64_t userId, const Json& challenge) {
  const auto start = challenge.Get<double>("start"), end = challenge.Get<double>("end");
  const double part = std::clamp((backend.Now() - start) / (end - start), 0.0, 1.0);
  return int64_t(part * double(WholeShare(backend, userId, challenge.Get<int64_t>("id"))));
}
int64_t ProgressOf(const Backend& backend, const Json& challenge) {
  int64_t progress = challenge.Get<int64_t>("extra");
  for (const Json& userId : challenge["people"].items())
    progress += ShareNow(backend, userId.As<int64_t>(), challenge);
  for (const auto& [userId, points] : challenge["points"].members())
    progress += points.As<int64_t>();
  return progress;
}
int ReachedIn(const Backend& backend, const Json& challenge) {
  const int64_t progress = ProgressOf(backend, challenge);
  return int(std::ranges::count_if(challenge["targets"].items(), [=](const Json& target) {
    return progress >= target.As<int64_t>();
  }));
}

Json NewChallenge(Backend& backend, int64_t teamId, int64_t id) {
  int64_t sum = 0;
  Json people = Json::List();
  for (const int64_t userId : MembersOf(backend, teamId)) {
    if (!IsPerson(userId)) continue;
    people.Append(userId);
    sum += WholeShare(backend, userId, id);
  }
  return Json::Object(
      {{"id", id},
       {"start", id * period},
       {"end", id * period + length},
       {"targets",
        Json::List({std::max<int64_t>(sum / 3, 5), std::max<int64_t>(sum * 9 / 10, 15),
                    std::max<int64_t>(sum + 40, 40), std::max<int64_t>(sum + 120, 120)})},
       {"people", people},
       {"points", Json::Object()},
       {"extra", 0}});
}
/// A journey says when the running one ends, and how far it has come.
void TakeLaid(Backend& backend, Json challenge) {
  const Json laid = backend.state()["teamChallenge"];
  if (!laid) return;
  backend.state().Remove("teamChallenge");
  if (laid.Has("secondsLeft")) {
    const double end = backend.Now() + laid.Get<double>("secondsLeft");
    challenge.Add("end", end);
    challenge.Add("start", end - double(length));
  }
  if (laid.Has("targets")) challenge.Add("targets", laid["targets"]);
  if (laid.Has("progress"))
    challenge.Add("extra", challenge.Get<int64_t>("extra") + laid.Get<int64_t>("progress") -
                               ProgressOf(backend, challenge));
}
/// The running one; between two the last. Those whose rewards are lost go.
Json ChallengeOf(Backend& backend, int64_t teamId) {
  Json team = KeptTeam(backend, teamId);
  if (!team) return {};
  const auto id = int64_t(backend.Now()) / period;
  Json all = Json::List();
  for (const Json& one : team["challenges"].items())
    if (one.Get<double>("end") + claimable > backend.Now()) all.Append(one);
  if (all.size() == 0 || all.at(all.size() - 1).Get<int64_t>("id") != id)
    all.Append(NewChallenge(backend, teamId, id));
  team.Add("challenges", all);
  const Json last = all.at(all.size() - 1);
  TakeLaid(backend, last);
  return last;
}

// A player's part in it.

std::string KeyOf(const Json& challenge) { return challenge["id"].Print(); }
int ClaimedBy(const Json& player, const Json& challenge) {
  return player["teamClaims"].Get(KeyOf(challenge), 0);
}
void SetClaimed(Json player, const Json& challenge, int levels) {
  if (!player["teamClaims"]) player.Add("teamClaims", Json::Object());
  player["teamClaims"].Add(KeyOf(challenge), levels);
}
bool MayPlay(const Json& player, const Json& challenge, int64_t teamId) {
  const Json play = player["teamPlay"];
  return play.Get<int64_t>("challengeId") != challenge.Get<int64_t>("id") ||
         play.Get<int64_t>("teamId") == teamId;
}

Json RewardsOf(int level) {
  const std::array<Json, 4> rewards{Json::Object({{"type", "chips"}, {"value", 1000}}),
                                    Json::Object({{"type", "chips"}, {"value", 2500}}),
                                    Json::Object({{"type", "gold"}, {"value", 2}}),
                                    Json::Object({{"type", "item"}, {"value", 701}})};
  return rewards.at(size_t(level - 1));
}
Json Told(Backend& backend, const Json& player, const Json& challenge, int64_t teamId) {
  const bool may = MayPlay(player, challenge, teamId);
  Json levels = Json::List();
  for (const Json& target : challenge["targets"].items()) {
    const int level = int(levels.size()) + 1;
    levels.Append(Json::Object({{"level", level},
                                {"target", target},
                                {"claimed", !may || level <= ClaimedBy(player, challenge)},
                                {"rewards", Json::List({RewardsOf(level)})}}));
  }
  return Json::Object({{"challengeId", challenge["id"]},
                       {"achievementId", challenge["id"]},
                       {"name", "challenge_roundup"},
                       {"description", "challenge_roundup_text"},
                       {"progress", ProgressOf(backend, challenge)},
                       {"startTime", challenge["start"]},
                       {"endTime", challenge["end"]},
                       {"canParticipate", may},
                       {"reason", may ? "" : "other_team"},
                       {"levels", levels}});
}
bool CanClaim(const Backend& backend, const Json& player, const Json& challenge, int64_t teamId) {
  return challenge.Get<double>("end") > player.Get<double>("teamSince") &&
         MayPlay(player, challenge, teamId) &&
         ClaimedBy(player, challenge) < ReachedIn(backend, challenge);
}

Json GetInfo(Backend& backend, Json player, const Json&) {
  const int64_t teamId = TeamIdOf(backend, UserId(player));
  Json answer = Json::Object({{"cmd", "GetTeamChallengeInfo"}});
  const Json running = ChallengeOf(backend, teamId);
  if (!running) return answer;
  Json shown = running;
  for (const Json& one : TeamOf(backend, teamId)["challenges"].items())
    if (CanClaim(backend, player, one, teamId) && one.Get<double>("end") <= backend.Now()) {
      shown = one;
      break;
    }
  answer.Add("challenge", Told(backend, player, shown, teamId));

  int64_t best = 0, most = 0;
  for (const int64_t userId : MembersOf(backend, teamId))
    if (const int64_t points = ContributionOf(backend, userId); points > most)
      best = userId, most = points;
  Json statistics = Json::List();
  if (most > 0)
    statistics.Append(Json::Object({{"name", "most"},
                                    {"value", most},
                                    {"user_id", best},
                                    {"nickname", PersonOf(backend, best)["user"]["nickname"]}}));
  answer.Add("statistics", statistics);
  const int64_t next = int64_t(backend.Now()) / period + 1;
  if (double(next * period) - backend.Now() < announced &&
      running.Get<double>("end") <= backend.Now())
    answer.Add("nextChallenge", Told(backend, player, NewChallenge(backend, teamId, next), teamId));
  return answer;
}

/// The lowest level that is open.
Json Claim(Backend& backend, Json player, const Json& request) {
  const int64_t teamId = TeamIdOf(backend, UserId(player));
  for (const Json& challenge : KeptTeam(backend, teamId)["challenges"].items()) {
    if (challenge.Get<int64_t>("id") != request.Get<int64_t>("achievementId") ||
        !CanClaim(backend, player, challenge, teamId))
      continue;
    const int level = ClaimedBy(player, challenge) + 1;
    SetClaimed(player, challenge, level);
    const Json reward = RewardsOf(level);
    const std::string type = reward.Get("type", "");
    const auto value = reward.Get<int64_t>("value");
    Json to = type == "item" ? player["items"] : player["user"];
    const std::string what = type == "item" ? std::to_string(value) : type;
    to.Add(what, to.Get<int64_t>(what) + (type == "item" ? 1 : value));
    LetDiffer(backend, player, DifferUntil::Equal);
    return Json::Object({{"cmd", "ClaimTeamChallengeAchievement"},
                         {"claimedAchievementId", challenge["id"]},
                         {"claimedAchievementLevel", level}});
  }
  throw Refusal{"pokerteam_backend_gone"};
}
const ServerTable<CallEntry> challengeCalls{
    {"v1.0/team/get-team-challenge-info.json", GetInfo},
    {"v1.0/achievement/claim-team-challenge-achievement.json", Claim},
};

/// A hand seen to the river brings a point, a won one three.
void Hear(Backend& backend, Json player, std::string_view deed, int64_t amount, int64_t saloonId) {
  const int points = deed == "hands_river" ? 1 : deed == "hands_won" ? 3 : 0;
  const int64_t userId = UserId(player), teamId = TeamIdOf(backend, userId);
  if (points == 0 || teamId <= 0) return;
  if (deed == "hands_won" && amount >= player["user"].Get<int64_t>("chips") / 5)
    LetComment(backend, teamId, "pot");
  const Json challenge = ChallengeOf(backend, teamId);
  if (!challenge || challenge.Get<double>("end") <= backend.Now() ||
      !MayPlay(player, challenge, teamId))
    return;
  const int before = ReachedIn(backend, challenge);
  Json all = challenge["points"];
  const std::string key = std::to_string(userId);
  all.Add(key, all.Get<int64_t>(key) + points);
  player.Add("teamPlay", Json::Object({{"challengeId", challenge["id"]}, {"teamId", teamId}}));
  if (ReachedIn(backend, challenge) > before) LetComment(backend, teamId, "level");
  for (const TableSeat& seat : WhereIs(backend, userId).seats)
    if (seat.saloonId == saloonId)
      return Send(backend, seat.room, "team_challenge_progress",
                  Json::Object({{"progress", points},
                                {"player_index", SeatIndexOf(backend, seat.room, userId)}}));
}
const ServerTable<DeedEntry> challengeDeeds{{Hear}};
}  // namespace

int64_t ContributionOf(Backend& backend, int64_t userId) {
  const Json all = TeamOf(backend, TeamIdOf(backend, userId))["challenges"];
  if (all.size() == 0) return 0;
  const Json challenge = all.at(all.size() - 1);
  return IsPerson(userId) ? ShareNow(backend, userId, challenge)
                          : challenge["points"].Get<int64_t>(std::to_string(userId));
}
void StartChallengeFor(Backend& backend, Json player) {
  player.Add("teamSince", backend.Now());
  if (const Json challenge = ChallengeOf(backend, TeamIdOf(backend, UserId(player))))
    SetClaimed(player, challenge, ReachedIn(backend, challenge));
}
