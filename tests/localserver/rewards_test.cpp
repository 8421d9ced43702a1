#include "localserver/rewards.h"

#include <cmath>
#include <map>

#include "localserver/backend_rig.h"
#include "localserver/shop.h"

namespace {
class ServerRewards : public BackendTest {
 protected:
  ServerRewards() { LogIn("ann"); }
  Json Player() { return backend.PlayerOf(master["userId"].As<int64_t>()); }
  Json Get(const std::string& call, std::vector<std::pair<std::string, Json>> fields = {}) {
    return Ask(call, std::move(fields)).at(0);
  }
};
}  // namespace

TEST_F(ServerRewards, WheelsKeepToTheirOdds) {
  constexpr int draws = 2'000;
  std::map<int64_t, int> won;
  GiveItem(Player(), 401, draws);
  for (int i = 0; i < draws; ++i)
    ++won[Get("BonusSpin/consume-token.json", {{"itemId", 401}})["reward"].Get<int64_t>("value")];
  for (const Json& prize : backend.state()["wheel"].items()) {
    const double share = prize.Get<double>("in1000") / 1000, expected = draws * share;
    EXPECT_NEAR(won[prize.Get<int64_t>("value") * 12], expected,
                5 * std::sqrt(expected * (1 - share)));
  }
  EXPECT_EQ(OwnedItems(Player(), 401), 0);
}

TEST_F(ServerRewards, ChestsNeverHoldWhatThePlayerHas) {
  int things = 0;
  constexpr int chests = 400;
  for (int i = 0; i < chests; ++i) {
    GiveItem(Player(), 703);
    const Json before = Player()["items"].Clone();
    const Json answer = Get("item/open-chest.json", {{"itemId", 703}});
    for (const Json& reward : answer["rewards"].items()) {
      if (reward.Get("type", "") != "item") continue;
      ++things;
      EXPECT_EQ(before.Get<int>(reward["value"].Print()), 0);
    }
  }
  EXPECT_GT(things, 20);
}

TEST_F(ServerRewards, RefuseWhatIsNotDue) {
  const struct {
    const char *call, *field;
    Json value;
    const char* says;
    bool first, second;
  } cases[] = {
      {"BonusSpin/do-spin.json", "x", 1, "spinPerformed", true, false},
      {"BonusSpin/consume-token.json", "itemId", 401, "spinPerformed", false, false},
      {"BonusCollect/collect-bonus.json", "x", 1, "rewardClaimed", true, false},
      {"BonusCollect/claim-free-currency.json", "rewardKey", "NONE", "claimed", false, false},
      {"BonusCollect/claim-free-currency.json", "rewardKey", "SEND_EMAIL_REWARD", "claimed", true,
       false},
      {"BonusCollect/claim-free-currency.json", "rewardKey", "VIDEOGOLD_REWARD", "claimed", true,
       false},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(Get(one.call, {{one.field, one.value}}).Get<bool>(one.says), one.first) << one.call;
    const Json before = Player()["user"].Clone();
    EXPECT_EQ(Get(one.call, {{one.field, one.value}}).Get<bool>(one.says), one.second) << one.call;
    EXPECT_EQ(Player()["user"].Print(), before.Print());
  }
  EXPECT_EQ(Get("item/open-chest.json", {{"itemId", 701}})["rewards"].kind(), Json::Kind::Null);

  // A film may be watched again, until the day's limit; the next day begins anew.
  int watched = 1;
  for (int i = 0; i < 9; ++i) {
    backend.SetNow(backend.Now() + 11);
    watched += Get("BonusCollect/claim-free-currency.json", {{"rewardKey", "VIDEOGOLD_REWARD"}})
                   .Get<bool>("claimed");
  }
  EXPECT_EQ(watched, 3);
  backend.SetNow(backend.Now() + 24 * 60 * 60);
  EXPECT_FALSE(Get("config/get-game-data.json")["claimedFreeCurrency"].Has("VIDEOGOLD_REWARD"));
}

TEST_F(ServerRewards, TheSixthFreeSpinIsTheJackpot) {
  backend.Change(Json::Parse(R"({"nextPrizes":[500,500,500,500,500,500,500]})"));
  std::string paid;
  for (int spin = 0; spin < 7; ++spin) {
    const auto before = Player()["user"].Get<int64_t>("chips");
    const Json answer = Get("BonusSpin/do-spin.json");
    paid += std::to_string(Player()["user"].Get<int64_t>("chips") - before) + " " +
            answer["nextInfo"]["jackpotSpinProgress"].Print() + ", ";
    backend.SetNow(backend.Now() + 4 * 60 * 60);
  }
  EXPECT_EQ(paid, "500 1, 500 2, 500 3, 500 4, 500 5, 1500 0, 500 1, ");
}
