#include "net/lb_player_data.h"

#include "core/typed_text.h"

LbPlayerData::LbPlayerData(const Json& row) {
  row.Take("userId", userId);
  row.Take("rank", rank);
  row.Take("teamId", teamId);
  if (row.Take("name", name)) name = TypedName(name);
  row.Take("score", score);
  // Boards and results spell some fields differently. The later one counts.
  row.Take("avatar_image_url", avatarImageUrl);
  row.Take("avatar_image_id", avatarImageId);
  row.Take("avatarImageUrl", avatarImageUrl);
  row.Take("avatarImageId", avatarImageId);
  row.Take("trophy_key", trophyKey);
  row.Take("position", rank);
  row.Take("chipReward", bwChipReward);
  row.Take("goldReward", bwGoldReward);
  if (row.Take("username", name)) name = ShownName(name);  // this field has no escapes
}
