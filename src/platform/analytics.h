#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/callback.h"
#include "engine/data/json.h"

// Services that collect how the game is played. In this client nothing leaves the machine: the
// recorders in platform/local.h take their place.

/// Records what happens in the game, and knows which experiments apply to a player.
class EventAnalytics {
 public:
  struct Settings {
    std::string version, environment, collectUrl, engageUrl, userId;
    std::function<double()> clock;   // time stamps for the events, in Unix seconds
    bool reportsNewPlayers = false;  // by itself; the game has an event of its own for them
    bool debug = false;              // logs what it does
    int uploadSeconds = 10;          // between two uploads
    int engageSeconds = 10;          // until a request counts as lost
    int retries = 2;
  };

  static EventAnalytics& Instance();

  virtual void Start(const Settings& settings) = 0;
  virtual void Stop() = 0;
  virtual void Record(const std::string& event, const Json& parameters) = 0;
  /// Asks what applies to this player at a point of the game; the answer is null if there is none.
  virtual void Engage(const std::string& point, const Json& parameters, Callback<Json> done) = 0;
  virtual std::string sessionId() const = 0;
};

/// Records where players came from and what they do later.
class Attribution {
 public:
  using Fields = std::vector<std::pair<std::string, std::string>>;
  struct Settings {
    std::string developerKey, appId, currency, userId, pushSender;
    bool debug = false;
  };

  static Attribution& Instance();

  virtual void Start(const Settings& settings) = 0;  // reports that the game was opened
  /// Asks what led to this installation: `data` gets it as JSON, `failure` gets why it isn't known.
  virtual void LoadConversion(Callback<std::string> data, Callback<std::string> failure) = 0;
  virtual void Track(const std::string& event, const Fields& values) = 0;
};

/// Counts visits like those of a web site.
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

/// The analytics of the device's manufacturer.
class AppAnalytics {
 public:
  static AppAnalytics& Instance();

  virtual void SetUser(const std::string& id) = 0;
  virtual void SetScreen(const std::string& name, const std::string& screenClass) = 0;
};
