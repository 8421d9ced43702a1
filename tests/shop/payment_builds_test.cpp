#include <fmt/format.h>

#include "core/q_config.h"
#include "net/api_manager.h"
#include "net/rest_rig.h"
#include "net/user_game_info.h"
#include "shop/payment_verification_manager.h"

namespace {
constexpr const char* verified = R"({"cmd":"Verify","verified":true,"status":"completed"})";
constexpr const char* rejected = R"({"cmd":"Verify","verified":false,"status":"failed"})";
constexpr const char* usedBefore =
    R"({"cmd":"Verify","verified":false,"status":"AlreadyVerified"})";
constexpr const char* initiated = R"({"cmd":"Verify","verified":false,"status":"initiated"})";
constexpr const char* announced = R"({"cmd":"InitSteamPayment"})";
constexpr const char* fault = R"({"cmd":"Error","action":"none"})";
constexpr const char* nobodyPaid = R"({"cmd":"CheckPaymentQueue","results":[{"success":false}]})";
constexpr const char* pagePaid =
    R"({"cmd":"CheckPaymentQueue","results":[{"success":true,"packageId":"11"}]})";
constexpr const char* steamPaid =
    R"({"cmd":"FinalizeSteamPayment","status":"success","packageId":11})";
constexpr const char* steamFailed =
    R"({"cmd":"FinalizeSteamPayment","status":"failed","error":"no funds"})";
constexpr const char* productPage =
    "<meta property=\"product:price:amount\" content=\"0.99\"/>\n"
    "<meta property=\"product:price:currency\" content=\"USD\"/>\n";

/// A client of one kind of build. The test prepares the answers of the store and the backend;
/// `told` lists the calls that the backend receives, and how the purchase ends.
struct PaymentClient : RestRig {
  PaymentClient(Platform platform, const char* provider, const char* profile)
      : product(platform == Platform::Facebook ? page : "chips_1") {
    LogIn();
    EndStartUp();
    QConfig::Config().buildPlatform = platform;
    QConfig::Config().deviceProvider = provider;
    ApiManager::Init(profile);
    WorldSingleton<LocalSteam>().id = 76;
    payments.PurchaseComplete.Add(
        &listener, [this](const std::string& status, const std::string& id, const std::string&) {
          AddEvent(status + " " + id);
        });
    payments.PurchaseCancelled.Add(&listener,
                                   [this](const std::string&) { AddEvent("cancelled"); });
    payments.InitPayments({product}, {this, [this](bool ready) { isReady = ready; }});
    Answer(4);
  }
  void AddEvent(const std::string& what) { told += (told.empty() ? "" : ", ") + what; }

  void Answer(int frames) {
    for (int frame = 0; frame < frames; ++frame) {
      Frames(1);
      while (!backend.open.empty()) {
        const HttpRequest& request = backend.open.at(0)->request;
        const std::string url = request.url;
        if (request.fields.empty()) {  // a product page
          backend.End(0, HttpState::Finished, 200, productPage);
          continue;
        }
        const Json sent = Sent();
        std::string element;
        if (url.find("heartbeat") != url.npos)
          element = Json::Object({{"cmd", "Heartbeat"}, {"cmdId", sent["cmdId"]}}).Print();
        if (const size_t place = url.find("payment/"); place != url.npos) {
          std::string call = url.substr(place + 8, url.find(".json") - place - 8);
          for (const char* field : {"package_id", "type", "service_purchase_token",
                                    "external_user_id", "steamId", "orderId"})
            if (const std::string text = sent.Get(field, ""); !text.empty()) call += " " + text;
          AddEvent(call);
          if (!answers.empty()) {
            Json reply = Json::Parse(answers.front());
            reply.Add("cmdId", sent["cmdId"]);
            element = reply.Print();
            answers.erase(answers.begin());
          }
        }
        backend.End(0, HttpState::Finished, 200, R"({"data":{"responseList":[)" + element + "]}}");
      }
    }
  }
  std::string Buy(std::vector<const char*> said, const std::function<void()>& store) {
    answers = std::move(said);
    told.clear();
    payments.doPurchase(product, "11", "");
    Answer(3);
    if (store) store();
    Answer(60 * 25);
    return told;
  }

  static constexpr const char* page = "http://127.0.0.1/chips_1";
  const std::string product;
  PaymentVerificationManager& payments = PaymentVerificationManager::Instance();
  struct : Tracked {
  } listener;  // ends before the world, so later events aren't noted
  std::vector<const char*> answers;
  std::string told;
  bool isReady = false;
};

void ReportPayment(bool success) {
  Purchases::Instance().OnBuyCompleted(success, {.orderId = "o1",
                                                 .packageName = "",
                                                 .receipt = "r1",
                                                 .sku = "chips_1",
                                                 .token = "t1",
                                                 .developerPayload = "",
                                                 .externalUserId = "u1",
                                                 .message = success ? "" : "card declined"});
}
}  // namespace

TEST(PaymentBuilds, EachPurchaseHasOneEnd) {
  const auto sold = [] { ReportPayment(true); };
  const auto refused = [] { ReportPayment(false); };
  const auto closed = [] { Purchases::Instance().OnTransactionCancelled("closed"); };
  const auto pays = [](const char* answer) {
    return [=] {
      auto& facebook = WorldSingleton<LocalFacebook>();
      facebook.answers["Pay"] = answer;
    };
  };
  const auto polls = [] {
    PaymentVerificationManager::Instance().StartPollingForPaymentComplete();
  };
  const auto steamSays = [](uint8_t authorised) {
    return [=] { Steam::Instance().OnAuthorization(1, 77, authorised); };
  };
  const struct {
    Platform platform;
    const char *provider, *profile;
    std::vector<const char*> answers;
    std::function<void()> store;
    const char* told;
  } cases[] = {
      {Platform::Android, "android", "dsvmp", {verified}, sold, "verify 11 google t1, Success 11"},
      {Platform::IOS, "ios", "dsvmp", {rejected}, sold, "verify 11 google t1, Failed 11"},
      {Platform::IOS, "ios", "dsvmp", {usedBefore}, sold, "verify 11 google t1, BookedBefore 11"},
      {Platform::Android, "android", "dsvmp", {initiated}, sold, "verify 11 google t1, Failed 11"},
      {Platform::Android, "android", "dsvmp", {fault}, sold, "verify 11 google t1, cancelled"},
      {Platform::Android, "android", "dsvmp", {}, refused, "Failed 11"},
      {Platform::Android, "android", "dsvmp", {}, closed, "cancelled"},

      {Platform::AmazonKindle,
       "amazon_kindle",
       "dsvmp_amazon",
       {verified},
       sold,
       "verify 11 amazon_kindle r1 u1, Success 11"},
      {Platform::AmazonKindle, "amazon_kindle", "dsvmp_amazon", {}, refused, "Failed 11"},

      {Platform::Standalone,
       "web",
       "dsvmp_standalone",
       {nobodyPaid, pagePaid},
       polls,
       "check-payment-queue, check-payment-queue, Success 11"},
      {Platform::Plinga,
       "web",
       "dsvmp_plinga",
       {pagePaid},
       polls,
       "check-payment-queue, Success 11"},

      {Platform::Steam,
       "steam",
       "dsvmp_steam",
       {announced, steamPaid},
       steamSays(1),
       "init-steam-payment 11 76, finalize-steam-payment 77, Success 11"},
      {Platform::Steam,
       "steam",
       "dsvmp_steam",
       {announced, steamFailed},
       steamSays(1),
       "init-steam-payment 11 76, finalize-steam-payment 77, Failed 11"},
      {Platform::Steam,
       "steam",
       "dsvmp_steam",
       {announced, fault},
       steamSays(1),
       "init-steam-payment 11 76, finalize-steam-payment 77, cancelled"},
      {Platform::Steam,
       "steam",
       "dsvmp_steam",
       {announced},
       steamSays(0),
       "init-steam-payment 11 76, cancelled"},
      {Platform::Steam, "steam", "dsvmp_steam", {fault}, {}, "init-steam-payment 11 76, cancelled"},
      {Platform::Steam, "steam", "dsvmp_steam", {}, {}, "init-steam-payment 11 76"},
  };
  for (const auto& one : cases) {
    PaymentClient build(one.platform, one.provider, one.profile);
    EXPECT_TRUE(build.isReady && build.payments.storeLoaded) << one.profile;
    EXPECT_EQ(build.Buy(one.answers, one.store), one.told) << one.profile;
  }

  const char* paid = R"({"response":{"payment_id":"t1","signed_request":"r1"}})";
  const struct {
    const char* result;
    std::vector<const char*> answers;
    const char* told;
  } results[] = {
      {paid, {verified}, "verify 11 google t1, Success 11"},
      {R"({"payment_id":12345,"signed_request":"r1"})",
       {verified},
       "verify 11 google 12345, Success 11"},
      {paid,
       {initiated, initiated, verified},
       "verify 11 google t1, verify 11 google t1, verify 11 google t1, Success 11"},
      {paid, {usedBefore}, "verify 11 google t1, BookedBefore 11"},
      {paid, {fault}, "verify 11 google t1, cancelled"},
      {R"({"error_message":"card declined"})", {}, "Failed 11"},
      {R"({"payment_id":"t1"})", {}, "Failed 11"},
      {"cancelled", {}, "Failed 11"},
      {"nobody", {}, "cancelled"},
  };
  for (const auto& one : results) {
    PaymentClient build(Platform::Facebook, "web", "dsvmp_fbcanvas");
    EXPECT_TRUE(build.isReady);
    EXPECT_EQ(ApiManager::PurchaseAPI().GetLocalizedPrice(PaymentClient::page), "0.99 USD");
    auto& facebook = WorldSingleton<LocalFacebook>();
    facebook.agrees = true;
    facebook.Init({}, {});
    if (one.result != std::string("nobody")) facebook.LogInToRead({}, {});
    build.Frames(3);
    facebook.cancels = one.result == std::string("cancelled");
    pays(one.result)();
    EXPECT_EQ(build.Buy(one.answers, {}), one.told) << one.result;
  }
}

TEST(PaymentBuilds, AWebPaymentIsPolledForThreeMinutes) {
  PaymentClient build(Platform::Standalone, "web", "dsvmp_standalone");
  TimeManager::Instance().SetServerTime(1.7e12);
  build.answers.assign(30, nobodyPaid);
  build.payments.StartPollingForPaymentComplete();
  build.Answer(60 * 200);
  EXPECT_EQ(std::ranges::count(build.told, ','), 18) << "at once and then every ten seconds";
}

TEST(PaymentBuilds, AKindleKeepsUnconfirmedPurchases) {
  PaymentClient build(Platform::AmazonKindle, "amazon_kindle", "dsvmp_amazon");
  const auto kept = [] { return UserGameInfo::Instance().GetConsumablePurchaseData().size(); };
  EXPECT_EQ(build.Buy({fault}, [] { ReportPayment(true); }),
            "verify 11 amazon_kindle r1 u1, cancelled");
  EXPECT_EQ(kept(), 1u);
  build.answers = {fault};
  ReportPayment(true);  // the store reports the purchase again after each start
  build.Answer(10);
  EXPECT_EQ(kept(), 1u) << "a second copy would remain after the confirmation";
  build.answers = {rejected};
  build.payments.RestorePurchases();
  build.Answer(10);
  EXPECT_EQ(kept(), 1u) << "the backend may accept it later";
  build.answers = {verified};
  build.told.clear();
  build.payments.RestorePurchases();
  build.payments.RestorePurchases();
  build.Answer(10);
  EXPECT_EQ(build.told, "verify 11 amazon_kindle r1 u1, Success 11");
  EXPECT_EQ(kept(), 0u);
}

TEST(PaymentBuilds, AnEarlyPriceRequestBlocksNothing) {
  PaymentClient build(Platform::Facebook, "web", "dsvmp_fbcanvas");
  int ready = 0;
  build.payments.InitPayments(
      {"http://127.0.0.1/a", "http:\\/\\/127.0.0.1\\/a", PaymentClient::page},
      {&build, [&](bool) { ++ready; }});
  EXPECT_EQ(ApiManager::PurchaseAPI().GetLocalizedPrice("http://127.0.0.1/b"), "- USD");
  EXPECT_EQ(ApiManager::PurchaseAPI().GetLocalizedPrice("http://127.0.0.1/c"), "- USD");
  ASSERT_EQ(build.backend.open.size(), 2u);
  build.backend.End(0, HttpState::Error);
  build.Frames(1);
  EXPECT_EQ(ready, 0);
  build.backend.End(0, HttpState::Finished, 200, productPage);
  build.Frames(1);
  EXPECT_EQ(ready, 1);
  build.payments.InitPayments({}, {&build, [&](bool) { ++ready; }});
  build.Frames(2);
  EXPECT_EQ(ready, 2) << "without products, too";
}
