#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/network/framing.h"

struct CallEntry;
struct Refusal;

/// The game's backend for one machine: one state, which calls and messages read and change.
/// Sockets, a journey or a test stand before it. The same calls give the same answers, but for
/// the tokens of logins.
class Backend {
 public:
  struct Reply {
    int status = 200;
    std::string body;
  };

  /// Starts from seed.json and the files in seed/, with what an earlier run has kept.
  explicit Backend(const Json& kept = {});

  /// Answers a request for "/api/v1.0/..." with its form field "data", or for a file.
  Reply Answer(std::string_view path, std::string_view data = {});

  // Real-time links, each with a number that whoever holds them gives it.
  void Receive(int link, const Message& message);
  void Closed(int link);
  struct Sent {
    int link;
    std::optional<Message> message;  // none: the link is cut
  };
  std::vector<Sent> TakeSent() { return std::exchange(sent_, {}); }

  void Step(double seconds);

  /// What outlives the server: the players. An answer or a message that rests on a change of them
  /// comes when `changes()` has counted it.
  Json Kept() const { return state_["kept"]; }
  long changes() const { return changes_; }

  /// Lays a change over the state. A member goes where one of its name is: with every player, also
  /// those to come, else with what all share. Objects are merged, null removes. Of use are also
  ///   {"answers": {"v1.0/user/buy-unlock.json": {"cmd": "Error", "action": "none"}}}
  ///   {"answers": {"v1.0/user/buy-unlock.json": "no JSON"}}
  ///   {"cutLinks": true}
  ///   {"notices": [{"cmd": "OnSaloonMaintenance", "locationStates": []}]}   with the next answer
  ///   {"nextCards": "AH 10S KD"}                  for the next table that deals
  ///   {"bots": "call"}                            what all opponents do: also "fold", "allin"
  ///   {"presence": {"900003": "online"}}          where somebody of the valley is
  ///   {"people": {"900003": {"user": {"level": 9}}}}
  ///   {"answerSeconds": 1}                        what people do later they do so soon
  ///   {"unasked": true}                           offers and invitations come by themselves
  void Change(const Json& change);

  // For the rooms, which calls.h and rooms.h tell of.
  Json state() const { return state_; }
  Json PlayerOf(int64_t userId) const;  // none when there is no such player
  /// The one T of this backend, made when it is first asked for.
  template <class T>
  T& Own() {
    std::shared_ptr<void>& own = own_[typeid(T)];
    if (!own) own = std::make_shared<T>();
    return *static_cast<T*>(own.get());
  }

  struct Link {
    std::string zone;
    int64_t userId = 0;
    std::vector<std::string> rooms;  // the first is the zone
    std::string left = {};           // he may not know yet that he was taken out of this one
  };
  const std::map<int, Link>& links() const { return links_; }  // that have logged in
  void Send(int link, Message message) { sent_.push_back({link, std::move(message)}); }
  void Cut(int link) { sent_.push_back({link, {}}); }
  void Enter(int link, const std::string& room);
  void TakeOut(int link, const std::string& room);

  double Now() const { return now_; }  // seconds since 1970
  void SetNow(double now) { now_ = now; }
  std::string address = "http://127.0.0.1:8080";  // where clients reach the calls and files
  std::string linkHost = "127.0.0.1";             // and the real-time port

 private:
  void Join(int link, const std::string& room);
  struct Elements {
    Json list;    // none when the call broke off
    double time;  // when it was done: by it the client knows the sale that counted
  };
  Elements AnswerCall(const std::string& path, const Json& request);
  Json Do(const CallEntry& entry, const Json& request);
  Json AnswersOf(const std::string& userId, const std::string& token) const;
  void AskRooms(int link, Message message);
  void Refuse(int link, const std::string& room, const Refusal& refusal);

  Json state_;
  std::map<int, Link> links_;
  std::vector<Sent> sent_;
  std::map<std::type_index, std::shared_ptr<void>> own_;
  double now_ = 1700000000;
  long changes_ = 0;
};
