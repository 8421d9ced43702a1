#pragma once

#include <string>

#include "net/base_client_server_service_component.h"

/// The link to the room of one table, which speaks in commands with JSON as their text. Those of
/// poker and blackjack derive from it.
class RoomClient : public BaseClientServerServiceComponent {
 protected:
  /// A command of this room. The payload is an object, an empty one when there was none.
  virtual void OnCommand(const std::string& command, const Json& parameters, Json payload) = 0;
  /// Its payload can't be read, which is logged.
  virtual void OnDamagedCommand(const std::string&) {}

  void OnExtensionResponse(std::string command, Json parameters) override;
  /// The server closes the link of who is idle. That is no fault of the network: nothing restarts.
  void OnConnectionLostEvent(std::string reason) override;
  /// A pause ends the link for good: whoever comes back gets a new one.
  void OnPause(bool paused) override;
};
