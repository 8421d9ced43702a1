#include "localserver/sockets.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "rig/rig.h"

namespace {
/// Steps both ends until it is so, or for two seconds.
bool Reaches(Rig& rig, Sockets& sockets, const std::function<bool()>& isSo) {
  for (int i = 0; i < 200 && !isSo(); ++i) {
    sockets.Step(0.01, 10);
    rig.Frames(1);
  }
  return isSo();
}
}  // namespace

TEST(Sockets, ServeSideBySideAndSurviveBadFrames) {
  Rig rig;
  Backend firstBackend, backend;
  const Sockets first(firstBackend);
  Sockets sockets(backend);
  EXPECT_NE(firstBackend.address, backend.address);
  EXPECT_NE(firstBackend.linkHost, backend.linkHost);

  CurlHttp http;
  const auto call = Http::Send({.url = backend.address + "/check.txt"}, &rig);
  EXPECT_TRUE(Reaches(rig, sockets, [&] { return call->IsOver(); }));
  EXPECT_EQ(call->body, "reachable");

  RealtimeLink::SetKind({});
  const auto link = RealtimeLink::Make();
  std::string told;
  link->OnLoginError.Add(&rig, [&](const std::string& text) { told = text; });
  link->Connect(backend.linkHost);
  const auto reaches = [&](const auto& isSo) {
    return Reaches(rig, sockets, [&] { return link->Deliver(), isSo(); });
  };
  EXPECT_TRUE(reaches([&] { return link->IsConnected(); }));

  const int bad = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{
      .sin_family = AF_INET, .sin_port = htons(realtimePort), .sin_addr = {}, .sin_zero = {}};
  inet_pton(AF_INET, backend.linkHost.c_str(), &address.sin_addr);
  ASSERT_EQ(connect(bad, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  ASSERT_EQ(send(bad, "\xFF\xFF\xFF\xFF!", 5, 0), 5);
  char byte;
  EXPECT_TRUE(reaches([&] { return recv(bad, &byte, 1, MSG_DONTWAIT) == 0; }));
  close(bad);
  rig.ExpectErrors({"closed a link"});

  link->Login("Vavavevur", Json::Object({{"userId", 1}}));
  EXPECT_TRUE(reaches([&] { return told == "unknown player or zone"; }));
}
