#pragma once

#include <map>
#include <string>

#include "engine/scene/manager.h"

class BaseClientServerServiceComponent;
class BlackjackClientServerServiceComponent;
class PokerClientServerServiceComponent;
class SocialClientServerServiceComponent;

/// Makes the real-time connections, one for each room. Their events begin with the next fixed step,
/// so that whoever subscribes right after the call misses none.
class SmartFoxClientServerCommunicator : public Manager<SmartFoxClientServerCommunicator> {
 public:
  PokerClientServerServiceComponent& CreatePokerService(const std::string& roomId,
                                                        const std::string& serverIp,
                                                        int64_t userId);
  BlackjackClientServerServiceComponent& CreateBlackjackService(const std::string& roomId,
                                                                const std::string& serverIp,
                                                                int64_t userId);
  SocialClientServerServiceComponent& CreatSocialLayerService(const std::string& serverIp,
                                                              int64_t userId);
  void DestroySmartfoxService(BaseClientServerServiceComponent& service);

 private:
  template <class T>
  T& CreateRoomService(const char* name, const char* zone, const std::string& roomId,
                       const std::string& serverIp, int64_t userId);

  std::map<std::string, Ref<BaseClientServerServiceComponent>> communicationServices_;
};
