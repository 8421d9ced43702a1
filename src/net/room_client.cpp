#include "net/room_client.h"

#include "engine/scene/class_table.h"

template class ClassTable<RoomClient>;

void RoomClient::OnExtensionResponse(std::string command, Json parameters) {
  BaseClientServerServiceComponent::OnExtensionResponse(command, parameters);
  if (command.empty() || parameters.Get("sourceRoom", "") != roomId) return;

  const Json text = parameters["jsonformat"];
  Json payload = text ? Json::Parse(text.As<std::string>()) : Json::Object();
  if (!payload.IsObject()) {
    LogError("the room's command " + command + " is damaged");
    return OnDamagedCommand(command);
  }
  OnCommand(command, parameters, std::move(payload));
}

void RoomClient::OnConnectionLostEvent(std::string reason) {
  if (reason != "idle")
    return BaseClientServerServiceComponent::OnConnectionLostEvent(std::move(reason));
  LogError("User was idle to long, disconnected");
  StopPings();  // otherwise a pending ping would report a silent network
}

void RoomClient::OnPause(bool paused) {
  Log(LogLevel::Info, paused ? "OnApplicationPause:True" : "OnApplicationPause:False");
  if (paused) ForceKilled();
}
