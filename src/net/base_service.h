#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "engine/data/json.h"
#include "net/call_rules.h"

/// One group of backend calls. Each operation sends a command; a reply raises the event of its
/// name. Operations return the cmdId by which the reply is known, or -1 when nothing can be sent.
/// A service hears the replies that arrive after its first use.
class BaseService : public Tracked {
 public:
  virtual ~BaseService() = default;

 protected:
  using Fields = std::vector<std::pair<std::string, Json>>;

  BaseService();

  /// Sends a command; a field without a value is left out.
  int Call(const std::string& path, Fields fields = {}, const CallRules& rules = {});

  // What a reply command raises: the reply, with its cmdId (-1 when it has none) where asked for.
  void On(const std::string& cmd, Event<Json>& event);
  void On(const std::string& cmd, Event<int, Json>& event);
  void On(const std::string& cmd, Event<Json, int>& event);
  void On(const std::string& cmd, std::function<void(int, const Json&)> handler);

 private:
  void OnReply(const Json& reply);

  std::map<std::string, std::function<void(int, const Json&)>> handlers_;
};
