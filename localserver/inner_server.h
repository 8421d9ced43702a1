#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/network/http.h"
#include "localserver/backend.h"
#include "localserver/line.h"

/// A backend in the client's own process, without sockets. Its answers arrive in a later frame, and
/// can get lost, late or damaged as on a network.
class InnerServer {
 public:
  ~InnerServer();

  /// Returns the HTTP access for a client that starts. From then on, real-time links lead here,
  /// too.
  std::unique_ptr<Http> MakeHttp();
  void Step(double seconds);
  void Kill();  // restarts it with what it has saved
  /// Returns whether answers or messages are still on their way.
  bool IsLineBusy() const { return isAway || line.IsBusy(now_); }

  /// The faults of an answer.
  struct AnswerFault {
    bool lost = false;                 // the call is executed, but the answer never arrives
    double late = 0;                   // seconds of delay
    bool cut = false;                  // only half of it arrives
    std::optional<uint64_t> odd = {};  // one value in it is wrong; this seed decides which
  };

  Backend backend;
  Line line;            // to the client
  bool isAway = false;  // calls fail; messages over links wait until it is back
  AnswerFault next;     // for the next answer only
  /// One value in the next message of a room is wrong; this seed decides which.
  std::optional<uint64_t> wrongMessageSeed;
  /// False while the client may show a wrong state of its player, because an answer or a message
  /// was damaged. The next login corrects that.
  bool isClientInSync = true;
  int heartbeats = 0;                         // answered so far
  std::vector<std::string> foreignAddresses;  // other servers' addresses that the client has tried

 private:
  class InnerHttp;
  class Link;

  Backend::Reply Answer(const std::string& path, const HttpRequest& request,
                        const AnswerFault& fault);
  void CorruptMessage(Message& message);
  void Receive(int link, const std::optional<Message>& message);

  double now_ = 0;
  std::map<int, Link*> links_;
  /// What clients have sent while the server was away; without a message, the end of a link.
  std::vector<std::pair<int, std::optional<Message>>> waitingMessages_;
  int lastLink_ = 0;
};
