#include "world/location.h"

#include "world/buy_in_text.h"
#include "world/world_rig.h"

namespace {
using enum Location::ACCESS_FLAG;

struct Saloons : testing::Test {
  /// Creates a world with a single saloon, whose id is 7, and returns the saloon.
  Ref<AreaLocation> Make(const std::string& type, const std::string& rules) {
    const std::string record =
        R"({"uid":"l","saloonId":7,"index":1,"name":"n","languageKeyName":"k","type":")" + type +
        R"(","template":)" + rules + "}";
    rig.Load(rig.Region("r", 0, rig.Area("a", 1, 1, record)));
    return rig.navigation.data()->areaLocations().at(0);
  }
  WorldRig rig;
};
}  // namespace

TEST_F(Saloons, OpenByLevelOrPurchaseUnlessTheServerClosesThem) {
  const struct {
    int level;
    bool bought;
    std::string state;  // of saloon 7
    Location::ACCESS_FLAG expected;
  } cases[] = {
      {4, false, "", NO_ACCESS},
      {5, false, "", FULL_ACCESS},
      {4, true, "", FULL_ACCESS},
      {9, true, "MAINTENANCE", NO_ACCES_MAINTENANCE},
      {9, true, "COMING_SOON", NO_ACCES_COMINGSOON},
      {9, true, "BURNT_DOWN", FULL_ACCESS},  // an unknown state
  };
  for (const auto& one : cases) {
    rig.player.SetLevel(one.level);
    rig.player.unlockedLocations = {one.bought ? 7 : 8};
    rig.navigation.setPlayerStates(Json::Parse(
        one.state.empty() ? "null" : R"([{"locationId":7,"state":")" + one.state + R"("}])"));
    const Ref<AreaLocation> saloon = Make("CASHGAME_SALOON", R"({"level":5})");
    EXPECT_EQ(saloon->accessFlag(), one.expected) << one.level << one.state;
    EXPECT_EQ(bool(saloon->locationState), saloon->closedByServer());
  }
}

TEST_F(Saloons, StayOpenAndReportEachChangeOnce) {
  rig.player.SetLevel(5);
  const Ref<AreaLocation> saloon = Make("CASHGAME_SALOON", R"({"level":5})");
  std::vector<std::string> heard;
  saloon->ObjectUpdated.Add(&rig, [&](const Ref<INotifyWhenUpdated>&, const std::string& what) {
    heard.push_back(what);
  });

  rig.player.SetLevel(1);
  EXPECT_FALSE(saloon->checkLocationAccess());
  EXPECT_TRUE(saloon->accessible());
  rig.navigation.setPlayerStates(Json::Parse(R"([{"locationId":7,"state":"MAINTENANCE"}])"));
  EXPECT_TRUE(saloon->checkLocationAccess());
  rig.navigation.setPlayerStates(Json::List());
  EXPECT_TRUE(saloon->checkLocationAccess());  // the level is too low by now
  EXPECT_EQ(saloon->accessFlag(), NO_ACCESS);
  EXPECT_EQ(heard, (std::vector<std::string>{"access", "access"}));
}

TEST_F(Saloons, ReturnTheValuesOfTheirRules) {
  Ref<AreaLocation> saloon = Make("SPIN_AND_PLAY_SALOON", R"({"level":3,"unlockPrice":9,
      "description":"d","minBuyInValue":5000000000,"maxBuyInValue":6000000000,"feeCostValue":2,
      "prizeDistribution":[50,20],"blindLevels":[{"smallBlind":5,"bigBlind":10}],
      "spinAndPlaySubConfig":[{"buyin":0,"maxPrize":1},{"buyin":500,"maxPrize":1},
                              {"buyin":300,"maxPrize":1}]})");
  EXPECT_EQ(saloon->reqLevel(), 3);
  EXPECT_EQ(saloon->unlockPrice(), 9);
  EXPECT_EQ(saloon->description(), "d");
  EXPECT_EQ(saloon->minBuyin(), 5'000'000'000);
  EXPECT_EQ(saloon->maxBuyin(), 6'000'000'000);
  EXPECT_EQ(saloon->fee(), 2);
  EXPECT_EQ(saloon->getPrize(1), 20);
  EXPECT_EQ(saloon->getPrize(2), 0);
  EXPECT_EQ(saloon->getBlindByTypeAndLevel(Blind::TYPE_BIG_BLIND, 0)->amount, 10);
  EXPECT_FALSE(saloon->getBlindByTypeAndLevel(Blind::TYPE_BIG_BLIND, 1));
  EXPECT_EQ(saloon->spinPlayMinBuyin(), 300);
  EXPECT_EQ(saloon->spinPlayMaxBuyin(), 500);
  EXPECT_EQ(saloon->minBet(), 0);

  for (const std::string nothing : {"null", "7"}) {
    saloon = Make("CASHGAME_SALOON", nothing);
    EXPECT_TRUE(saloon->accessible());  // because its level is 0
    EXPECT_EQ(saloon->unlockPrice() + saloon->minBuyin() + saloon->spinPlayMaxBuyin(), 0);
    EXPECT_EQ(saloon->getBlindByTypeAndLevel(1, 0)->amount, 0);
  }
}

TEST(BuyInText, ShowsARangeOrOneAmountWithTheFee) {
  Rig rig;
  EXPECT_EQ(BuyInText(200, 2000, 50), "$200 - $2K + $50");
  EXPECT_EQ(BuyInText(2000, 2000, 100), "$2K + $100");
  EXPECT_EQ(BuyInText(2000, 0), "$2K");
  EXPECT_EQ(BuyInText(2000, 20000, 0, 10000), "$2,000 - $20K");
  EXPECT_EQ(BuyInRange(0, 0), "$0 - $0");
}
