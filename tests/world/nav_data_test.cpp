#include "world/nav_data.h"

#include "world/world_rig.h"

namespace {
using Type = Location::LocationType;

/// A world of two regions. The player's level, 5, opens every saloon except "b2".
struct NavDataRig : WorldRig {
  NavDataRig() : world(Build()) {}
  NavData& Build() {
    player.SetLevel(5);
    return Load(Region("r1", 2,
                       Area("a", 1, 1, Saloon("a1", 11, 1) + "," + Saloon("a2", 12, 5, "STORE")) +
                           "," + Area("empty", 1, 3, ""),
                       Saloon("own", 19, 1) + "," + Saloon("twin", 18, 1)) +
                "," +
                Region("r2", 1,
                       Area("b", 2, 5,
                            Saloon("b1", 21, 5) + "," + Saloon("b2", 22, 6) + "," +
                                Saloon("twin", 23, 5, "HEADS_UP_SALOON")) +
                           "," + Area("c", 1, 5, Saloon("c1", 31, 5, "BIG_WIN_SALOON")),
                       Saloon("far", 29, 1)));
  }
  NavData& world;
};
}  // namespace

TEST(NavData, AnswersQueries) {
  NavDataRig rig;
  const NavData& world = rig.world;
  const PlayerNavigationController& ask = rig.navigation;
  const std::pair<std::string, std::string> cases[] = {
      {Uids(world.regions()), "r1 r2"},  // in the server's order
      {Uids(world.areas()), "a empty b c"},
      {Uids(world.locations()), "own twin a1 a2 far b1 b2 twin c1"},
      {Uids(world.GetLocationsUnlockedAtLevel(5)), "b1 twin c1"},  // never the store
      {Uids(world.GetAllLocationsUnlockedAtLevel(5)), "a1 b1 twin c1"},
      {Uid(world.GetAreaByUID("c")), "c"},
      {Uid(world.GetAreaByUID("C")), "none"},
      {Uid(world.GetAreaByLocationId(22)), "b"},
      {Uid(world.GetAreaByLocationId(19)), "none"},  // belongs directly to the region
      {Uid(world.GetAreaByLocationuUid("twin")), "b"},
      {Uid(world.GetAreaByLocationuUid("own")), "none"},
      {std::to_string(ask.GetLocationByUid("twin")->saloonId()), "18"},
      {Uid(ask.GetLocationByUid("")), "none"},
      {Uid(ask.GetLocationBySaloonId(29)), "far"},
      {ask.GetLocationIdBySaloonId(23), "twin"},
      {ask.GetLocationIdBySaloonId(99), ""},
      {Uids(ask.GetLocationsByType(Type::CASHGAME_SALOON)), "a1 b1 b2"},
      {Uids(ask.GetLocationsByAreaId(1)), "a1 a2 c1"},
      {Uids(ask.GetAreasByLevel(5)), "b c"},
      {Uid(ask.GetHighestAreaUnlocked()), "c"},  // the last one if several are equal
      {Uid(ask.GetHighestLocationUnlockedByType(Type::CASHGAME_SALOON)), "b1"},
      {Uid(ask.GetHighestLocationUnlockedByType(Type::SPIN_AND_PLAY_SALOON)), "none"},
  };
  for (const auto& [found, expected] : cases) EXPECT_EQ(found, expected);
}

TEST(NavData, ReturnsNothingWithoutWorldData) {
  WorldRig rig;
  for (const std::string reply : {"{}", R"({"regionList":null})", R"({"regionList":[]})", ""}) {
    rig.navigation.SetData(reply.empty() ? Shared<NavData>()
                                         : MakeShared<NavData>(Json::Parse(reply)));
    EXPECT_FALSE(rig.navigation.GetLocationByUid("a"));
    EXPECT_FALSE(rig.navigation.GetHighestAreaUnlocked());
    EXPECT_TRUE(rig.navigation.GetLocationsByAreaId(1).empty());
  }
  rig.ExpectErrors({"Parsing failed."});
}

TEST(NavData, UpdatesTheAccessOfAreaSaloonsOnly) {
  NavDataRig rig;
  rig.navigation.setPlayerStates(Json::Parse(
      R"([{"locationId":11,"state":"MAINTENANCE"},{"locationId":19,"state":"MAINTENANCE"}])"));
  rig.player.SetLevel(6);
  rig.world.UpdateAllAccessData();
  EXPECT_FALSE(rig.navigation.GetLocationByUid("a1")->accessible());
  EXPECT_TRUE(rig.navigation.GetLocationByUid("own")->accessible());
  EXPECT_EQ(Uid(rig.navigation.GetHighestAreaUnlocked()), "b");
}

TEST(NavData, SortsOnlyWhenSomethingIsAdded) {
  NavDataRig rig;
  const auto first = MakeShared<Region>(1, "new", "", rig.world);
  rig.world.Add(first);
  rig.world.Add(first);
  EXPECT_EQ(Uids(rig.world.regions()), "r2 new r1");  // equal indices keep their order
  rig.world.Remove(*first);
  rig.world.Remove(*first);
  EXPECT_EQ(Uids(rig.world.regions()), "r2 r1");

  Region& region = *rig.world.regions().at(0);
  const auto area = MakeShared<Area>(-1, 9, "front", "", region);
  region.Add(area);
  EXPECT_EQ(Uids(region.areas()), "front b c");
  region.Remove(*area);
  region.Remove(*area);
  rig.ExpectErrors({"Area not found!"});
}

TEST(NavData, KeepsTheValidPartsOfADamagedReply) {
  WorldRig rig;
  const NavData& world = rig.Load(
      rig.Region("r", 0,
                 rig.Area("r0a0", 1, 1, rig.Saloon("gone", 1, 1)) + "," +
                     rig.Area("a", 1, 1,
                              rig.Saloon("x", 2, 1, "ROLLER_RINK") + "," + rig.Saloon("y", 3, 1) +
                                  R"(,{"saloonId":4},7,null)") +
                     "," + rig.Area("a", 2, 1, rig.Saloon("y", 5, 1)),
                 rig.Saloon("z", 6, 1, "3") + "," + rig.Saloon("own", 7, 1)) +
      R"(,{},5,{"uid":"s","areas":{"a":1},"regionLocations":null},{"uid":"t","areas":[{}]})");
  rig.ExpectErrors({"named ROLLER_RINK", "named 3"});
  EXPECT_EQ(Uids(world.regions()), "r   s t");
  EXPECT_EQ(Uids(world.areas()), "a a ");
  EXPECT_EQ(Uids(world.locations()), "own y    y");
  const Ref<AreaLocation> nameless = world.areaLocations().at(1);
  EXPECT_EQ(nameless->saloonId(), 0);
  EXPECT_EQ(nameless->name(), "Not set");
  EXPECT_TRUE(nameless->accessible());
}

TEST(Area, ComputesItsValuesFromItsSaloons) {
  WorldRig rig;
  const std::string bigWin =
      rig.Saloon("w", 5, 9, "BIG_WIN_SALOON", R"(,"minBuyInValue":0,"maxBuyInValue":8000000000)");
  const std::string cash =
      rig.Saloon("c", 6, 2, "CASHGAME_SALOON", R"(,"minBuyInValue":300,"maxBuyInValue":900)");
  const std::string free = rig.Saloon("f", 7, 3);
  const struct {
    std::string saloons;
    int minLevel, maxLevel;
    int64_t minBuyIn, maxBuyin, bigWin;
  } cases[] = {
      {"", 1000, 0, 0, 0, -1},
      {free, 3, 3, 0, 0, -1},
      {bigWin + "," + cash, 2, 9, 300, 8'000'000'000, 5},
  };
  for (const auto& one : cases) {
    const Ref<Area> area =
        rig.Load(rig.Region("r", 0, rig.Area("a", 1, 1, one.saloons))).areas().at(0);
    EXPECT_EQ(area->minLevel(), one.minLevel);
    EXPECT_EQ(area->maxLevel(), one.maxLevel);
    EXPECT_EQ(area->minBuyIn(), one.minBuyIn);
    EXPECT_EQ(area->maxBuyin(), one.maxBuyin);
    EXPECT_EQ(area->bigWinSaloonId(), one.bigWin);
  }
}
