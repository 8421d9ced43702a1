#include "teams/team_controller.h"

#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/team_service.h"

template class ClassTable<TeamController>;

void TeamController::Init() {
  TeamService& service = ExternalCommunicator::Instance().teamService();
  service.OnTeamGetConfig.Remove(this, &TeamController::OnConfig);
  service.OnTeamGetConfig.Add(this, &TeamController::OnConfig);
  service.GetConfig();
}
void TeamController::OnConfig(int callId, Json config) {
  config_ = std::move(config);
  OnTeamGetConfig(callId);
}
TeamLocationData TeamController::GetLocationData(int64_t locationId) const {
  TeamLocationData found;
  for (const Json& one : config_["locations"].items())
    if (one.Get("team_location_id", int64_t(-1)) == locationId)
      found = {locationId, one.Get("name", "UNKNOWN")};
  return found;
}
