#include "net/user_data.h"

#include "core/typed_text.h"

UserData::UserData(const Json& data) {
  data.TryGet("userId", userId);
  nickName = CleanName(data.Get("nickname", nickName));
  data.TryGet("email", email);
  data.TryGet("firstName", firstName);
  data.TryGet("lastName", lastName);
  data.TryGet("gender", gender);
  data.TryGet("avatar", avatar);
  data.TryGet("xp", xp);
  data.TryGet("chips", chips);
  data.TryGet("gold", gold);
  data.TryGet("level", level);
  data.TryGet("facebookId", facebookId);
  data.TryGet("friendRelation", friendRelation);
  data.TryGet("steamId", steamId);
  data.TryGet("teamId", teamId);
  data.TryGet("teamName", teamName);
  data.TryGet("teamAvatarImageId", teamAvatarImageId);
  data.TryGet("teamAvatarImageUrl", teamAvatarImageUrl);
  data.TryGet("freeGiftSent", freeGiftSent);

  data.TryGet("onlineStatus", onlineStatus);
  inPrivateGame = onlineStatus == "online_private_poker";
  inGame = inPrivateGame || onlineStatus == "online_public_poker";
  online = inGame || onlineStatus == "online";

  isElite = data["isElite"].As<double>() > 0;
  const Json looks = data["looks"];
  looks.TryGet("hatId", hatId);
  looks.TryGet("shirtId", shirtId);
  looks.TryGet("pinId", pinId);
}
