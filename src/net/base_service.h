#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "engine/data/json.h"
#include "net/call_rules.h"

/// A group of backend calls. Each operation sends a command and returns its cmdId, or -1 if nothing
/// can be sent. Each reply raises the event of its name. A service receives only replies that
/// arrive after its first use.
class BaseService : public Tracked {
 public:
  virtual ~BaseService() = default;

 protected:
  using Fields = std::vector<std::pair<std::string, Json>>;

  BaseService();

  /// Sends a command. Fields without a value are left out.
  int Call(const std::string& path, Fields fields = {}, const CallRules& rules = {});

  // Connect a reply command to an event or a handler. The cmdId is -1 if the reply has none.
  void On(const std::string& cmd, Event<Json>& event);
  void On(const std::string& cmd, Event<int, Json>& event);
  void On(const std::string& cmd, Event<Json, int>& event);
  void On(const std::string& cmd, std::function<void(int, const Json&)> handler);

 private:
  void OnReply(const Json& reply);

  std::map<std::string, std::function<void(int, const Json&)>> handlers_;
};
