#include "localserver/inner_server.h"

#include "rig/rig.h"

namespace {
class Asking : public testing::Test, public Rig {
 protected:
  Asking() {
    server.backend.Change(
        Json::Parse(R"({"answers": {"v1.0/a/b.json": {"cmd": "B", "chips": 5}}})"));
  }
  Shared<HttpCall> Ask(InnerServer::AnswerFault fault = {}) {
    server.next = fault;
    return Http::Send({.url = server.backend.address + "/api/v1.0/a/b.json",
                       .fields = {{"data", R"({"cmdId": 1})"}},
                       .seconds = 20},
                      this);
  }
  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.1) {
      server.Step(0.1);
      world.Frame(0.1);
    }
  }

  InnerServer server;
  const std::unique_ptr<Http> way = server.MakeHttp();
};
}  // namespace

TEST_F(Asking, AnAnswerIsLostOrLate) {
  const auto lost = Ask({.lost = true}), late = Ask({.late = 5}), tooLate = Ask({.late = 21});
  Run(4.5);
  EXPECT_FALSE(late->IsOver());
  Run(1);
  EXPECT_TRUE(late->IsSuccess());
  EXPECT_FALSE(lost->IsOver());
  Run(15);
  EXPECT_EQ(lost->state, HttpState::TimedOut);
  EXPECT_EQ(tooLate->state, HttpState::TimedOut);
  EXPECT_TRUE(Ask()->IsSuccess()) << "only the next answer";
}

TEST_F(Asking, AnAnswerIsTruncatedOrHasWrongValues) {
  const std::string sound = Ask()->body;
  EXPECT_EQ(Ask({.cut = true})->body, sound.substr(0, sound.size() / 2));
  for (uint64_t seed = 0; seed < 50; ++seed) {
    const std::string odd = Ask({.odd = seed})->body;
    EXPECT_NE(odd, sound);
    EXPECT_TRUE(Json::Parse(odd)) << odd;
    EXPECT_EQ(odd, Ask({.odd = seed})->body);
  }
}
