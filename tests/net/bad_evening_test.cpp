#include <array>

#include "accounts/login_reply.h"
#include "localserver/backend.h"
#include "net/rest_rig.h"
#include "ui/loading/loading_indicator.h"

namespace {
/// The course of a request: when the server handles it, and when the client gets which result.
struct RequestCourse {
  double work, end;  // seconds after it was sent; below 0: never
  HttpState state = HttpState::Finished;
  int status = 200;
  enum { Answer, TruncatedAnswer, SignInPage } body = Answer;
};
constexpr double frame = 0.2;  // long frames keep the test short
constexpr RequestCourse well{.work = 0.1, .end = 0.2};
constexpr RequestCourse unreachable{.work = -1, .end = 0.1, .state = HttpState::Error};
constexpr std::array faults{
    RequestCourse{.work = -1, .end = 20, .state = HttpState::TimedOut},
    RequestCourse{.work = 0.1, .end = 20, .state = HttpState::TimedOut},
    RequestCourse{.work = 25, .end = 20, .state = HttpState::TimedOut},
    RequestCourse{.work = -1, .end = 0.5, .state = HttpState::Error},
    RequestCourse{.work = 0.1, .end = 0.5, .state = HttpState::Error},
    RequestCourse{.work = -1, .end = 0.2, .status = 502},
    RequestCourse{.work = 0.1, .end = 0.2, .status = 502},
    RequestCourse{.work = 0.1, .end = 0.2, .body = RequestCourse::TruncatedAnswer},
    RequestCourse{.work = -1, .end = 0.2, .body = RequestCourse::SignInPage},
    RequestCourse{.work = 0.1, .end = 15},
};

/// A player who buys the same saloons again and again, over a network that loses many messages.
class BadEvening : public RestRig {
 public:
  explicit BadEvening(unsigned seed) {
    Random::Seed(seed);
    SetTemplate("templates/test",
                "<object><LoadingIndicator ObjectToEnable='Buy'/><button name='Buy' text='ok'/>"
                "</object>");
    spinner_ = Make<LoadingIndicator>("test");
    spinner_->OnLoadingTimedOut.Add(this, [this] { OnPurchaseFailed(); });
    server_.Change(Json::Object({{"gold", 1'000'000}}));
    rest.userService().OnUserLoggedIn.Add(this, [](const Json& reply) { ApplyLogin(reply); });
    rest.userService().DoLogin("ann", "guest", "d", false, {}, "", "");
    Run(2);
    EndStartUp();
  }

  void Play(double seconds) {
    isBad_ = true;
    Run(seconds);
    isBad_ = false;
    isOnline_ = true;
    Run(150);  // until everything under way has ended
  }
  void ExpectThatAllIsSettled() {
    EXPECT_TRUE(backend.open.empty() && openRequests_.empty());
    EXPECT_FALSE(spinner_->IsLoading());
    EXPECT_TRUE(spinner_->object().Find("Buy")->Active());
    for (const auto& [call, ends] : ends_) EXPECT_EQ(ends, 1) << "call " << call;
    for (const auto& [saloon, purchase] : purchases_)
      EXPECT_TRUE(purchase.paid == purchase.bought ||
                  (purchase.isOpen && purchase.paid == purchase.bought + 1));
  }
  int bought() const {
    int all = 0;
    for (const auto& [saloon, purchase] : purchases_) all += purchase.bought;
    return all;
  }

 private:
  struct Purchase {
    int paid = 0, bought = 0;  // purchases on the server, and as reported to the player
    bool isOpen = false;       // reported as failed, so the player may try again
  };
  struct Request {
    Shared<HttpCall> call;
    RequestCourse course;
    double sent;
    std::string answer{};
  };

  static bool Chance(int percent) { return Random::NextInt(0, 100) < percent; }

  void Run(double seconds) {
    for (const double end = world.time() + seconds; world.time() < end;) {
      if (isBad_) {
        if (Chance(2)) isOnline_ = !isOnline_ || Chance(50);
        if (!spinner_->IsLoading() && Chance(6)) Buy(Random::NextInt(0, 3));
        if (Chance(4)) MakeOtherCall();
      }
      ConnectionManager::Instance().ResetTokenExpiringTime();  // other tests let the token expire
      backend.network = isOnline_ ? "reachable" : "";
      for (const Shared<HttpCall>& call : std::exchange(backend.open, {})) Send(call);
      for (Request& request : openRequests_) Move(request);
      std::erase_if(openRequests_, [this](const Request& request) {
        return request.call->IsOver() && world.time() > request.sent + request.course.work;
      });
      previousAwaitedCall_ = awaitedCall_;
      server_.Step(frame);
      world.Frame(frame);
    }
  }

  void Buy(int place) {
    constexpr std::array saloons{std::pair(14, 5), std::pair(21, 8), std::pair(22, 12)};
    const auto [saloon, price] = saloons.at(size_t(place));
    const int call = rest.userService().BuyUnlock(0, saloon, price);
    asked_ = place;
    awaitedCall_ = call;
    spinner_->StartLoading(call, Chance(50) ? 8 : 60);
    rest.WhenAnswered(call, this, [=, this](const Outcome& outcome) {
      Purchase& purchase = purchases_[saloon];
      EXPECT_FALSE(outcome.error);
      if (outcome) {
        purchase.isOpen = false;
        EXPECT_EQ(++purchase.bought, purchase.paid) << "saloon " << saloon;
        if (call == awaitedCall_) awaitedCall_ = -1;
      } else {
        purchase.isOpen = true;
        if (call == awaitedCall_) OnPurchaseFailed();
      }
    });
  }
  /// Usually tries again at once.
  void OnPurchaseFailed() {
    if (std::exchange(awaitedCall_, -1) != -1 && isBad_ && Chance(60)) Buy(asked_);
  }
  void MakeOtherCall() {
    constexpr std::array calls{"v1.0/item/get-items.json", "v1.0/team/get-config.json",
                               "v1.0/poker/play-now.json", "v1.0/heartbeat/heartbeat.json",
                               "v1.0/notification/get-notifications.json"};
    const int call = rest.CallApi(Random::OneOf(calls), Json::Object());
    if (Chance(50)) return;
    ends_[call] = 0;
    rest.WhenAnswered(call, this, [=, this](const Outcome&) { ++ends_[call]; });
    if (Chance(20)) rest.GiveUp(call);
  }

  void Send(const Shared<HttpCall>& call) {
    const Json body = Json::Parse(call->request.fields.at(0).second);
    const int cmdId = body.Get<int>("cmdId");
    if (body.Has("unlockPrice"))
      EXPECT_TRUE(cmdId == awaitedCall_ || cmdId == previousAwaitedCall_)
          << cmdId << " was given up";
    RequestCourse course = well;
    if (!isOnline_) course = unreachable;
    else if (isBad_ && Chance(40)) course = Random::OneOf(faults);
    openRequests_.push_back({call, course, world.time()});
  }
  void Move(Request& request) {
    const double age = world.time() - request.sent;
    HttpCall& call = *request.call;
    const RequestCourse& course = request.course;
    if (course.work >= 0 && age >= course.work && request.answer.empty())
      request.answer = Work(call.request);
    if (call.IsOver() || age < course.end) return;
    call.status = course.state == HttpState::Finished ? course.status : 0;
    call.body = course.body == RequestCourse::SignInPage ? "<html>Sign in</html>" : request.answer;
    if (course.body == RequestCourse::TruncatedAnswer) call.body.resize(call.body.size() / 2);
    call.state = course.state;
  }
  /// Locks the saloons again first, so that every purchase costs gold and can be counted.
  std::string Work(const HttpRequest& request) {
    const std::string& data = request.fields.at(0).second;
    const auto gold = [this] {
      const Json players = server_.Kept()["players"];
      return players["ann"]["user"].Get<int>("gold");
    };
    server_.Change(Json::Object({{"unlockedLocations", Json::List()}}));
    const int before = gold();
    const std::string path = request.url.substr(std::string("http://127.0.0.1").size());
    const std::string answer = server_.Answer(path, data).body;
    if (gold() < before) ++purchases_[Json::Parse(data).Get<int>("locationId")].paid;
    return answer;
  }

  Backend server_;
  Ref<LoadingIndicator> spinner_;
  bool isBad_ = false, isOnline_ = true;  // state of the network
  std::vector<Request> openRequests_;
  std::map<int, Purchase> purchases_;  // by saloon
  int asked_ = 0;
  int awaitedCall_ = -1;          // the purchase call for which the player waits
  int previousAwaitedCall_ = -1;  // awaitedCall_ before this frame
  std::map<int, int> ends_;       // how often each other call has ended, by cmdId
};
}  // namespace

TEST(BadEvening, ChargesEachPurchaseOnceAndEndsEachCallOnce) {
  int bought = 0;
  for (unsigned seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    BadEvening evening(seed);
    evening.Play(600);
    evening.ExpectThatAllIsSettled();
    bought += evening.bought();
  }
  EXPECT_GT(bought, 200);
}
