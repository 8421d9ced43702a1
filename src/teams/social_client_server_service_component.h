#pragma once

#include "net/base_client_server_service_component.h"

/// The link to the social zone. It logs the player in, keeps them in their team's room and passes
/// on the responses of both.
class SocialClientServerServiceComponent : public BaseClientServerServiceComponent {
 public:
  static constexpr const char *objectName = "SocialLayerClientConnection",
                              *zoneName = "SocialLayerZone";

  enum class To { Zone, TeamRoom };

  Event<std::string, Json> OnResponse;  // the response's name and payload

  void init() override;
  /// Sends a request. Returns false if it was dropped, because there is no connection or because it
  /// is meant for the team's room and the player isn't there.
  bool TrySend(const std::string& command, Json parameters, To to = To::Zone);
  bool JoinTeamRoom(int64_t teamId);

 private:
  void HandleLogin() override;
  void InvokePublicPing() override;
  void OnExtensionResponse(std::string command, Json parameters) override;

  std::string teamRoom_;
  double lastTeamPing_ = 0;  // server time in seconds
};
