#include "net/user_data.h"

#include "core/typed_text.h"

UserData::UserData(const Json& data) {
  data.Take("userId", userId);
  nickName = ShownName(data.Get("nickname", nickName));
  data.Take("email", email);
  data.Take("firstName", firstName);
  data.Take("lastName", lastName);
  data.Take("gender", gender);
  data.Take("avatar", avatar);
  data.Take("xp", xp);
  data.Take("chips", chips);
  data.Take("gold", gold);
  data.Take("level", level);
  data.Take("facebookId", facebookId);
  data.Take("friendRelation", friendRelation);
  data.Take("steamId", steamId);
  data.Take("teamId", teamId);
  data.Take("teamName", teamName);
  data.Take("teamAvatarImageId", teamAvatarImageId);
  data.Take("teamAvatarImageUrl", teamAvatarImageUrl);
  data.Take("freeGiftSent", freeGiftSent);

  data.Take("onlineStatus", onlineStatus);
  inPrivateGame = onlineStatus == "online_private_poker";
  inGame = inPrivateGame || onlineStatus == "online_public_poker";
  online = inGame || onlineStatus == "online";

  isElite = data["isElite"].As<double>() > 0;
  const Json looks = data["looks"];
  looks.Take("hatId", hatId);
  looks.Take("shirtId", shirtId);
  looks.Take("pinId", pinId);
}
