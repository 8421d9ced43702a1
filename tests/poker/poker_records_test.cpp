#include "poker/table/poker_player.h"
#include "rig/rig.h"
#include "world/poker_template.h"

TEST(PokerTemplate, ReadsListsByPosition) {
  const PokerTemplate rules(Json::Parse(R"({"xpMultiplier":1.1,"locationIcon":null,
      "unlockImageUrl":"http:\\/\\/a\\/b","locationIconUrl":"http:\\/\\/a",
      "prizeDistribution":[30,20.9,5000000000],
      "blindLevels":[{"smallBlind":2.9,"bigBlind":5000000000},{"smallBlind":1},{"smallBlind":4,"bigBlind":8}],
      "spinAndPlaySubConfig":[{"buyin":5},{"buyin":500,"maxPrize":50000}]})"));
  EXPECT_EQ(rules.xpMultiplier, 1.100000023841858);
  EXPECT_EQ(rules.locationIcon, 0);
  EXPECT_EQ(rules.unlockImageUrl, "http://a/b");
  EXPECT_EQ(rules.locationIconUrl, R"(http:\/\/a)");
  std::string lists;
  for (const Prize& prize : rules.prizeDistribution)
    lists += std::to_string(prize.place) + ":" + std::to_string(prize.prize) + " ";
  for (const Blind& blind : rules.blindLevels)
    lists += (blind.type == Blind::TYPE_BIG_BLIND ? "big" : "small") + std::to_string(blind.level) +
             ":" + std::to_string(blind.amount) + " ";
  EXPECT_EQ(lists, "0:30 1:20 2:5000000000 small0:2 big0:5000000000 small2:4 big2:8 ");
  ASSERT_EQ(rules.spinAndPlayConfigs.size(), 1u);
  EXPECT_EQ(rules.spinAndPlayConfigs[0].maxPrize, 50000);
}

TEST(PokerTemplate, LimitsTheNumberOfTablesToFour) {
  for (const auto& [sent, kept] : {std::pair{"7", 4}, {"4", 4}, {"0", 0}, {"-2", -2}})
    EXPECT_EQ(PokerTemplate(Json::Parse(R"({"maxTablesForMultitable":)" + std::string(sent) + "}"))
                  .maxTablesForMultitable,
              kept);
  EXPECT_EQ(PokerTemplate(Json()).locationIcon, -1);
}

TEST(PokerPlayer, ReadsTheRoomsRecord) {
  Rig rig;
  const PokerPlayer player(Json::Parse(R"({"index":2,"seatId":5,"user_id":16777217,
      "chips":9007199254740993,"playerCards":[{"suit":2,"value":12},{"suit":2},{"suit":0,"value":13}],
      "playerData":{"isElite":0.5,"avatarUrl":"a.example/b","nickname":null,
                    "consumables":[{"timeLeft":9.7,"type":"cigar","itemId":3}],
                    "looks":{"hatId":4}}})"));
  EXPECT_EQ(player.seatIndex, 5);
  EXPECT_EQ(player.seatId, 5);
  EXPECT_EQ(player.userId, 16777217);
  EXPECT_EQ(player.chips, 9007199254740993);
  EXPECT_EQ(player.chipsBank, -1);
  EXPECT_EQ(player.handBetAmount, 0);
  EXPECT_TRUE(player.isElite);
  EXPECT_EQ(player.avatarUrl, "https://a.example/b");
  EXPECT_EQ(player.playerNickname, "");
  EXPECT_EQ(player.playerEmail, "UNKNOWN");
  EXPECT_EQ(player.playerHatId, 4);
  EXPECT_EQ(player.playerPinId, -1);
  EXPECT_EQ(player.consumables.at(0).timeLeft, 9);
  std::string cards;
  for (const PokerCard& card : player.playerCards) cards += card.ToString();
  EXPECT_EQ(cards, "[suit=H, value=12][suit=X, value=-1][suit=C, value=13]");
}

TEST(PokerPlayer, SkipsARecordWithoutData) {
  Rig rig;
  const auto players =
      ReadPlayers(Json::Parse(R"([{"index":2,"chips":5},{"index":3,"playerData":{}}])"));
  rig.ExpectErrors({"a player without data"});
  ASSERT_EQ(players.size(), 1u);
  EXPECT_EQ(players[0].seatId, 3);
  EXPECT_EQ(players[0].playerHatId, -1);
}
