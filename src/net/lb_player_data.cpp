#include "net/lb_player_data.h"

#include "core/typed_text.h"

LbPlayerData::LbPlayerData(const Json& row) {
  row.TryGet("userId", userId);
  row.TryGet("rank", rank);
  row.TryGet("teamId", teamId);
  if (row.TryGet("name", name)) name = CleanEscapedName(name);
  row.TryGet("score", score);
  // Boards and results spell some fields differently. The later one counts.
  row.TryGet("avatar_image_url", avatarImageUrl);
  row.TryGet("avatar_image_id", avatarImageId);
  row.TryGet("avatarImageUrl", avatarImageUrl);
  row.TryGet("avatarImageId", avatarImageId);
  row.TryGet("trophy_key", trophyKey);
  row.TryGet("position", rank);
  row.TryGet("chipReward", bwChipReward);
  row.TryGet("goldReward", bwGoldReward);
  if (row.TryGet("username", name)) name = CleanName(name);  // this field has no escapes
}
