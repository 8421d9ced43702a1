#include "net/smart_fox_client_server_communicator.h"

#include "engine/scene/class_table.h"

template class ClassTable<SmartFoxClientServerCommunicator>;

void SmartFoxClientServerCommunicator::DestroySmartfoxService(
    BaseClientServerServiceComponent& service) {
  communicationServices_.erase(service.roomId);
  service.DestroySelf();
}
