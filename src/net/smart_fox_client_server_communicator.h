#pragma once

#include <map>
#include <string>

#include "engine/scene/manager.h"
#include "net/base_client_server_service_component.h"

/// The factory of real-time connections. Their events begin with the next fixed step, so that code
/// that subscribes right after the call misses none.
class SmartFoxClientServerCommunicator : public Manager<SmartFoxClientServerCommunicator> {
 public:
  /// Connects to a room, or only to the zone if the room's id is "". The client's class names the
  /// zone:
  ///   static constexpr const char *objectName = "PokerClientConnection", *zoneName = "Vavavevur";
  template <class Client>
  Client& Create(const std::string& roomId, const std::string& serverIp, int64_t userId) {
    Ref<BaseClientServerServiceComponent>& known = communicationServices_[roomId];
    if (Client* client = roomId.empty() ? nullptr : dynamic_cast<Client*>(known.Get())) {
      LogError("This service already exists");
      return *client;
    }
    auto& client = World::Current().root().AddObject(Client::objectName).template Add<Client>();
    known = client;
    client.userId = userId;
    client.roomId = roomId;
    client.serverIp = serverIp;
    client.zone = Client::zoneName;
    client.init();
    return client;
  }
  void DestroySmartfoxService(BaseClientServerServiceComponent& service);

 private:
  std::map<std::string, Ref<BaseClientServerServiceComponent>> communicationServices_;
};
