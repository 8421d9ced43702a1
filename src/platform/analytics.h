#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/reply.h"
#include "engine/data/json.h"

// The services that learn how the game is played. Here nothing leaves the machine: platform/local.h
// has recorders in their place.

/// What happens in the game, and what experiments change for a player.
class EventAnalytics {
 public:
  struct Settings {
    std::string version, environment, collectUrl, engageUrl, userId;
    std::function<double()> clock;  // stamps the events, in Unix seconds
    bool tellsNewPlayers = false;   // by an event of its own
    bool debug = false;             // it logs what it does
    int uploadSeconds = 10;         // between two uploads
    int engageSeconds = 10;         // until a request counts as lost
    int retries = 2;
  };

  static EventAnalytics& Instance();

  virtual void Start(const Settings& settings) = 0;
  virtual void Stop() = 0;
  virtual void Record(const std::string& event, const Json& parameters) = 0;
  /// Asks what holds for this player at some point of the game; none when there is no answer.
  virtual void Engage(const std::string& point, const Json& parameters, Reply<Json> done) = 0;
  virtual std::string sessionId() const = 0;
};

/// Where players came from, and what becomes of them.
class Attribution {
 public:
  using Fields = std::vector<std::pair<std::string, std::string>>;
  struct Settings {
    std::string developerKey, appId, currency, userId, pushSender;
    bool debug = false;
  };

  static Attribution& Instance();

  virtual void Start(const Settings& settings) = 0;  // tells that the game was opened
  /// What led to this installation: JSON, or why it isn't known.
  virtual void LoadConversion(Reply<std::string> data, Reply<std::string> failure) = 0;
  virtual void Track(const std::string& event, const Fields& values) = 0;
};

/// Visits as a web site counts them.
class WebAnalytics {
 public:
  static WebAnalytics& Instance();

  virtual void Start(const std::string& version, const std::string& userId) = 0;
  virtual void LogScreen(const std::string& title) = 0;
  virtual void LogEvent(const std::string& category, const std::string& action,
                        const std::string& label, int64_t value) = 0;
  virtual void LogTransaction(const std::string& id, const std::string& affiliation, double revenue,
                              double tax, double shipping) = 0;
};

/// Visits as the makers of the device count them.
class AppAnalytics {
 public:
  static AppAnalytics& Instance();

  virtual void SetUser(const std::string& id) = 0;
  virtual void SetScreen(const std::string& name, const std::string& screenClass) = 0;
};
