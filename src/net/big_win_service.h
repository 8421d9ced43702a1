#pragma once

#include "net/base_service.h"

/// Backend calls for Big Win events.
class BigWinService : public BaseService {
 public:
  BigWinService();

  Event<int, Json> OnLeaderBoardReceived;
  Event<Json> OnBigWinListReceived;
  Event<Json> OnCooldownRemoved;
  Event<Json> OnAdmissionChecked;

  int GetLeaderBoard(int64_t bigWinId, int limit);
  int GetBigwinEventList();
  int RemoveCooldown(int64_t bigWinId);
  int CheckAdmission(int64_t bigWinId);
};
