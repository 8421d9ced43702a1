#pragma once

/// The table at which a member of the social zone sits.
struct SFSPlayerRoomData {
  int saloonId = -1;
};
