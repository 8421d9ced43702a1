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
