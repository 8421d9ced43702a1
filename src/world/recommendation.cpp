#include "world/recommendation.h"

#include <cmath>

#include "engine/base/parse.h"
#include "net/user_game_info.h"

void Recommendation::Consider(Area& candidate) {
  const auto& player = UserGameInfo::Instance();
  if (player.level() < candidate.minLevel()) return;
  candidate.OnOpenAreaLabel(true);
  const int64_t least = candidate.minBuyIn();
  if (player.chips() <= least || candidate.locations().empty()) return;
  const auto difference = Saturated<int64_t>(std::abs(float(least) - float(player.chips())));
  if (difference >= distance) return;
  distance = difference;
  area = candidate;
}
