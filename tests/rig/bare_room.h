#pragma once

#include "net/room_client.h"

/// The link to a room of the poker zone that takes no notice of what is said there.
class BareRoom : public RoomClient {
 public:
  static constexpr const char *objectName = "BareRoom", *zoneName = "Vavavevur";

 private:
  void OnCommand(const std::string&, const Json&, Json) override {}
};
