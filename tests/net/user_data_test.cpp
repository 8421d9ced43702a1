#include "net/user_data.h"

#include "net/user_game_info.h"
#include "rig/rig.h"

TEST(UserData, ReadsTheFieldsOfTheReply) {
  Rig rig;
  const UserData unknown(Json::Parse("{}"));
  EXPECT_EQ(unknown.nickName, "UNKNOWN");
  EXPECT_EQ(unknown.userId, -1);
  EXPECT_EQ(unknown.onlineStatus, "offline");
  EXPECT_FALSE(unknown.online || unknown.isElite);

  const UserData ann(Json::Parse(
      R"({"userId":5000000000,"nickname":"Ann","chips":9007199254740993,"gold":12.9,"isElite":1,
          "looks":{"hatId":7},"freeGiftSent":2,"onlineStatus":"online_private_poker"})"));
  EXPECT_EQ(ann.userId, 5'000'000'000);
  EXPECT_EQ(ann.nickName, "Ann");
  EXPECT_EQ(ann.chips, 9'007'199'254'740'993);
  EXPECT_EQ(ann.gold, 12);
  EXPECT_EQ(ann.hatId, 7);
  EXPECT_EQ(ann.shirtId, -1);
  EXPECT_TRUE(ann.isElite && ann.online && ann.inGame && ann.inPrivateGame);
  const UserData bob(Json::Parse(R"({"freeGiftSent":1,"onlineStatus":"dreaming"})"));
  EXPECT_FALSE(bob.online);
  EXPECT_EQ(UserGameInfo::Instance().TotalGiftsSent, 0)
      << "gifts are only counted for the friends list";
}
