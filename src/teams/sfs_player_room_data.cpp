#include "teams/sfs_player_room_data.h"

#include "core/typed_text.h"
#include "engine/data/json.h"

SFSGameServerUser ReadGameServerUser(const Json& entry) {
  SFSGameServerUser user{entry.Get("userId", int64_t(-1)), {}};
  user.nickname = CleanName(entry.Get("nickname", ""));
  entry.TryGet("level", user.level);
  entry.TryGet("chips", user.chips);
  entry.TryGet("teamId", user.teamId);
  entry.TryGet("serverId", user.serverId);
  for (const Json& room : entry["roomStatusList"].items()) {
    const Json gameId = room["gameId"];
    user.roomStatusList.push_back(MakeShared<SFSPlayerRoomData>(
        room.Get("saloonId", int64_t(-1)),
        gameId.IsNumber() ? gameId.Print() : gameId.As<std::string>(),
        room.Get<bool>("seatAvailable"), room.Get("privacyLevel", -1), user.userId));
  }
  return user;
}
