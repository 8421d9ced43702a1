#include "engine/scene/camera.h"
#include "engine/text/label.h"
#include "platform/local_video_ads.h"
#include "rewards/ads_controller.h"
#include "rewards/gold_chips_xp_effect.h"
#include "rewards/reward_data.h"
#include "rewards/reward_notices.h"
#include "rig/rig.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/popups.h"

namespace {
int ObjectsIn(World& world) {
  int count = 0;
  world.root().ForEach([&](const Object&) { ++count; });
  return count;
}
}  // namespace

TEST(RewardEffect, LandsPieceByPieceWhereTheCountersAreByThen) {
  Rig rig;
  auto& effect = rig.Make<GoldChipsXpEffect>("reward_effect");
  Object& counter = rig.world.root().AddObject("Counter");
  effect.Init(counter, counter, counter, counter);
  std::vector<int64_t> landed;
  effect.OnChipsEffectComplete.Add(&rig, [&](int64_t amount) { landed.push_back(amount); });
  Camera& camera = *CameraOf(Layer::Over);
  const struct {
    int64_t chips;
    size_t pieces;
  } cases[] = {{7, 7}, {10, 10}, {25, 10}, {1'000'005, 10}, {0, 0}, {-5, 0}};
  for (const auto& [chips, pieces] : cases) {
    landed.clear();
    effect.ShowEffect({.chipsAmount = chips}, camera);
    rig.Seconds(1.1);
    EXPECT_TRUE(landed.empty());
    counter.pose.position.x += 1;
    rig.Seconds(3);
    EXPECT_EQ(landed.size(), pieces);
    int64_t sum = 0;
    for (const int64_t one : landed) sum += one;
    EXPECT_EQ(sum, std::max<int64_t>(chips, 0));
  }
  landed.clear();
  effect.ShowEffect({.chipsAmount = 1234, .skipAnimation = true}, camera);
  EXPECT_EQ(landed, std::vector<int64_t>{1234});

  // Rewards that come and go leave nothing behind.
  int after = 0;
  for (int i = 0; i < 200; ++i) {
    effect.ShowEffect({.goldAmount = 20, .chipsAmount = 500, .xpAmount = 30}, camera);
    rig.Seconds(5);
    if (i == 10) after = ObjectsIn(rig.world);
  }
  EXPECT_EQ(ObjectsIn(rig.world), after);
}

TEST(ChestPrizes, ShowRangesAndHideWhatIsNotPaid) {
  Rig rig;
  auto& panel = rig.Make<ChestPrizeInfo>("parts/chest_prizes");
  const auto text = [&](const char* name) {
    const Label& label = *panel.object().FindNearest(name)->Get<Label>();
    return label.object().parent()->activeSelf() ? label.Text() : "-";
  };
  panel.Init({5, {{"chips", 0, 5000, 5000}, {"gold", 0, 2, 5}, {"leader_board_points", 0, 0, 9}}});
  EXPECT_EQ(text("ChipsValue") + text("GoldValue") + text("LeaderboardPointsValue"), "$5K2 - 5-");
  EXPECT_NE(text("HatChance").find('5'), std::string::npos);
  EXPECT_FALSE(panel.object().activeSelf());
  EXPECT_EQ(panel.object().FindNearest("Background")->size().y, 205 + 2 * 75);
  panel.Init({0, {{"chips", 0, 0, 10000}}});
  EXPECT_EQ(text("ChipsValue") + text("HatChance"), "--");
  EXPECT_EQ(panel.object().FindNearest("Background")->size().y, 130);
}

TEST(PlainAds, PlayWhenTheRulesAllowThem) {
  Rig rig;
  AdsController& ads = AdsController::Instance();
  UserGameInfo& player = UserGameInfo::Instance();
  ads.maxImpressions = 2;
  TimeManager::Instance().SetServerTime(1.7e12);
  const struct {
    int segment;
    bool isOn;
    double after;  // seconds since the one before
    bool plays;
  } cases[] = {{2, true, 0, false},  {3, false, 0, false}, {3, true, 0, true},
               {3, true, 30, false}, {3, true, 31, true},  {3, true, 61, false}};
  ads.InitSDK();
  HostPopups({"popups/RemoveAdsPopup"}, rig.world.root());
  PopupManager::Instance().Init();
  for (const auto& one : cases) {
    player.userSegment = one.segment;
    ads.showAds = one.isOn;
    rig.Seconds(one.after);
    EXPECT_EQ(ads.TryToSetDynamicIncentivizeAd(), one.plays) << &one - cases;
  }
}

TEST(RewardedFilms, AreFetchedAnewAfterAFailure) {
  Rig rig;
  AdsController& ads = AdsController::Instance();
  ads.InitSDK();
  std::string watched;
  ads.OnIncentivizedResultComplete.Add(&rig, [&](const std::string& tag) { watched += tag; });
  auto& films = OfWorld<LocalVideoAds>();
  films.failure = "no network";
  ads.ShowIncentivizedVideoAd("VIDEOCHIPS_REWARD");
  rig.Seconds(1);
  EXPECT_FALSE(ads.adsAvailable());
  films.failure = "";
  ads.FetchIncentivized();
  rig.Seconds(1);
  EXPECT_TRUE(ads.adsAvailable());
  ads.ShowIncentivizedVideoAd("VIDEOGOLD_REWARD");
  rig.Seconds(9);
  EXPECT_EQ(watched, "");
  rig.Seconds(2);
  EXPECT_EQ(watched, "VIDEOGOLD_REWARD");
}
