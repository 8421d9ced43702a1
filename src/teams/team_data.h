#pragma once

#include <cstdint>
#include <string>

/// A team, as far as the client knows it.
struct TeamData {
  enum class TeamType { OPEN, INVITE_ONLY, CLOSED };

  std::string Name;
  TeamType Type = TeamType::CLOSED;
  int64_t RequiredChips = 0;
  int RequiredLevel = 0;
  int64_t LocationId = 0;
};

/// A place that teams may call their home.
struct TeamLocationData {
  int64_t LocationId = -1;
  std::string Name = "UNKNOWN";
};
