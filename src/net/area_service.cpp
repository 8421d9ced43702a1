#include "net/area_service.h"

AreaService::AreaService() { On("GetRegionData", OnRegionInformationRecieved); }

int AreaService::GetRegionData(const std::string& regionListVersionHash) {
  return Call("v1.0/world/get-region-data.json", {{"regionListVersionHash", regionListVersionHash}},
              {.isBig = true, .startUpReply = "GetRegionData"});
}
