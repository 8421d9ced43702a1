#pragma once

#include "net/base_service.h"

/// Backend calls for the world map.
class AreaService : public BaseService {
 public:
  AreaService();

  Event<Json> OnRegionInformationRecieved;

  int GetRegionData(const std::string& regionListVersionHash);  // hash of the cached list
};
