#pragma once

#include "net/base_service.h"

/// The map of the world.
class AreaService : public BaseService {
 public:
  AreaService();

  Event<Json> OnRegionInformationRecieved;

  int GetRegionData(const std::string& regionListVersionHash);  // of the cached list
};
