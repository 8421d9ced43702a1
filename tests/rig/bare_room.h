#pragma once

#include "net/room_client.h"

/// A connection to a room of the poker zone that ignores everything it receives.
class BareRoom : public RoomClient {
 public:
  static constexpr const char *objectName = "BareRoom", *zoneName = "Vavavevur";

 private:
  void OnCommand(const std::string&, const Json&, Json) override {}
};
