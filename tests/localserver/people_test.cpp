#include "localserver/people.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/base/text.h"
#include "localserver/world.h"
#include "rig/rig.h"

TEST(CreateBots, AreManyAndAllDifferent) {
  Rig rig;
  const Backend backend;
  std::set<std::string> names;
  std::set<int64_t> hats, shirts, pins;
  int portraits = 0, elite = 0, tiers[5] = {};
  for (int64_t id = 900001; id <= 900200; ++id) {
    const User bot = FindUser(backend, id);
    const Json looks = bot.looks();
    const std::string name = bot.nickname();
    EXPECT_TRUE(names.insert(Lower(name)).second) << name;
    EXPECT_TRUE(!name.empty() && name.size() <= 15) << name;
    EXPECT_TRUE(bot.gender() == "female" || looks.Get<int>("shirtId") != 503) << name;
    hats.insert(looks.Get<int64_t>("hatId"));
    shirts.insert(looks.Get<int64_t>("shirtId"));
    pins.insert(looks.Get<int64_t>("pinId"));
    portraits += AvatarOf(backend, bot) != "";
    elite += bot.state["user"].Get<int>("isElite");
    const int64_t chips = bot.chips();
    ++tiers[(chips >= 500'000) + (chips >= 5'000'000) + (chips >= 100'000'000) +
            (chips >= 1'000'000'000)];
    const Json statistics = PokerStatisticsOf(bot);
    EXPECT_LT(statistics.Get<int64_t>("winHand"), statistics.Get<int64_t>("totalHandsPlayed"));
    EXPECT_LT(statistics.Get<int64_t>("biggestHandWon"), chips);
    EXPECT_EQ(statistics.Get<int64_t>("bigWinHandsPlayed") > 0, bot.level() >= 3) << name;
    if (statistics.Get<int64_t>("bigWinBiggestPrizeWon") > 0)
      EXPECT_LE(statistics.Get<int64_t>("bigwinpos"), 3) << name << " has won a prize";
    if (bot.level() < 10)
      EXPECT_EQ(statistics.Get<int64_t>("threeStrikeRookieChallengesCompleted"), 0) << name;
    for (const std::string kind : {"threeStrikeRookie", "threeStrikeRoyal"})
      EXPECT_LE(statistics.Get<int64_t>(kind + "RoundsWon"),
                statistics.Get<int64_t>(kind + "ChallengesCompleted") *
                    statistics.Get<int64_t>(kind + "HighestWinAmount"))
          << name;
  }
  EXPECT_FALSE(FindUser(backend, 900201));
  EXPECT_THAT(hats, testing::AllOf(testing::SizeIs(26), testing::Not(testing::Contains(124))));
  EXPECT_THAT(shirts, testing::SizeIs(8));
  EXPECT_THAT(pins, testing::SizeIs(13)) << "twelve pins, and bots without one";
  EXPECT_EQ(portraits, 67);
  EXPECT_EQ(elite, 1);
  EXPECT_THAT(tiers, testing::Each(testing::Gt(5)));
  EXPECT_EQ(FindUser(backend, 900003).nickname(), "Juniper");
  EXPECT_EQ(AvatarOf(backend, FindUser(backend, 900003)), backend.address + "/portrait-3.png");
}

TEST(BadgesOf, FollowFromTheWonTournaments) {
  Rig rig;
  Backend backend;
  for (const auto& [wins, badges] : {std::pair(0, "{}"),
                                     {1, R"({"HORSE_SHOE":1})"},
                                     {13, R"({"HORSE_SHOE":3})"},
                                     {40, R"({"HORSE_SHOE":5,"PAIR_BOOTS":1})"}}) {
    backend.state()["people"]["900004"].Add("pokerStatistics",
                                            Json::Object({{"totalSitAndGoWon", wins}}));
    EXPECT_EQ(BadgesOf(backend, FindUser(backend, 900004)).Print(), badges) << wins << " wins";
  }
  for (const Json& saloon : Saloons())
    for (const User& bot : Bots(backend))
      if (BadgesOf(backend, bot).Has(saloon["template"].Get("badge", "")))
        EXPECT_GE(bot.level(), saloon["template"].Get<int>("level")) << bot.nickname();
}

TEST(CreateBots, FillTheTablesOfEverySaloon) {
  Rig rig;
  Backend backend;
  for (const Json& saloon : Saloons()) {
    const auto id = saloon.Get<int64_t>("saloonId");
    for (int seat = 0; seat < 12; ++seat) {
      const User bot = FindFreeBot(backend, id);
      ASSERT_TRUE(bot) << saloon.Get("name", "");
      EXPECT_GE(bot.level(), saloon["template"].Get<int>("level"));
      ASSERT_FALSE(SitsIn(backend, bot.id(), "table"));
      SitDown(backend, bot.id(), {"table", id});
    }
    for (int64_t userId = 900001; userId <= 900200; ++userId) StandUp(backend, userId, "table");
  }
}

TEST(CreateBots, MoveEveryFiveMinutes) {
  Rig rig;
  Backend backend, other;
  const auto all = [](Backend& one) {
    std::string places;
    for (int64_t id = 900001; id <= 900200; ++id) {
      const UserLocation where = WhereIs(one, id);
      places += where.status;
      for (const TableSeat& place : where.seats) {
        places += std::to_string(place.saloonId);
        EXPECT_FALSE(IsClosed(one, place.saloonId));
      }
    }
    return places;
  };
  backend.SetNow(1'700'000'100);
  other.SetNow(1'700'000'399);
  EXPECT_EQ(all(backend), all(other));
  other.Step(1);
  EXPECT_NE(all(backend), all(other));

  backend.Change(Json::Parse(R"({"presence":{"900003":"online_private_poker"}})"));
  const UserLocation juniper = WhereIs(backend, 900003);
  EXPECT_EQ(juniper.status, "online_private_poker");
  EXPECT_TRUE(SaloonOf(juniper.seats.at(0).saloonId));
  SitDown(backend, 900003, {"4711", 12});
  EXPECT_EQ(WhereIs(backend, 900003).status, "online_public_poker");
}
