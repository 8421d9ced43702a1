#pragma once

#include "net/base_client_server_service_component.h"

/// The link to the social zone. It announces the player there, keeps him in his team's room and
/// hands on what either tells.
class SocialClientServerServiceComponent : public BaseClientServerServiceComponent {
 public:
  static constexpr const char *objectName = "SocialLayerClientConnection",
                              *zoneName = "SocialLayerZone";

  enum class To { Zone, TeamRoom };

  Event<std::string, Json> OnResponse;  // its name and payload

  void init() override;
  /// Says whether the request has left: without a connection, or outside of the room that it is
  /// meant for, it is dropped.
  bool Ask(const std::string& command, Json parameters, To to = To::Zone);
  bool JoinTeamRoom(int64_t teamId);

 private:
  void HandleLogin() override;
  void InvokePublicPing() override;
  void OnExtensionResponse(std::string command, Json parameters) override;

  std::string teamRoom_;
  double lastTeamPing_ = 0;  // server time in seconds
};
