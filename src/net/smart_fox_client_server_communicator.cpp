#include "net/smart_fox_client_server_communicator.h"

#include "blackjack/blackjack_client_server_service_component.h"
#include "engine/scene/class_table.h"
#include "poker/table/poker_client_server_service_component.h"
#include "teams/social_client_server_service_component.h"

template class ClassTable<SmartFoxClientServerCommunicator>;

template <class T>
T& SmartFoxClientServerCommunicator::CreateRoomService(const char* name, const char* zone,
                                                       const std::string& roomId,
                                                       const std::string& serverIp,
                                                       int64_t userId) {
  Ref<BaseClientServerServiceComponent>& known = communicationServices_[roomId];
  if (T* service = dynamic_cast<T*>(known.Get())) {
    LogError("This service already exists");
    return *service;
  }
  T& service = World::Current().root().AddObject(name).Add<T>();
  known = service;
  service.userId = userId;
  service.roomId = roomId;
  service.serverIp = serverIp;
  service.zone = zone;
  service.init();
  return service;
}

PokerClientServerServiceComponent& SmartFoxClientServerCommunicator::CreatePokerService(
    const std::string& roomId, const std::string& serverIp, int64_t userId) {
  return CreateRoomService<PokerClientServerServiceComponent>("PokerClientConnection", "Vavavevur",
                                                              roomId, serverIp, userId);
}
BlackjackClientServerServiceComponent& SmartFoxClientServerCommunicator::CreateBlackjackService(
    const std::string& roomId, const std::string& serverIp, int64_t userId) {
  return CreateRoomService<BlackjackClientServerServiceComponent>(
      "BlackjackClientConnection", "Blackjackzone", roomId, serverIp, userId);
}
SocialClientServerServiceComponent& SmartFoxClientServerCommunicator::CreatSocialLayerService(
    const std::string& serverIp, int64_t userId) {
  Object& object = World::Current().root().AddObject("SocialLayerClientConnection");
  auto& service = object.Add<SocialClientServerServiceComponent>();
  service.userId = userId;
  service.serverIp = serverIp;
  service.zone = "SocialLayerZone";
  service.init();
  return service;
}

void SmartFoxClientServerCommunicator::DestroySmartfoxService(
    BaseClientServerServiceComponent& service) {
  communicationServices_.erase(service.roomId);
  service.DestroySelf();
}
