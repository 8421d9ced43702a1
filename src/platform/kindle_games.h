#pragma once

#include <string>
#include <vector>

#include "engine/base/event.h"
#include "platform/local_service.h"

/// The games service of Kindle devices, which takes the progress of achievements in percent.
class KindleGames {
 public:
  struct Achievement {
    std::string id;
    double progress = 0;  // in percent
  };

  static KindleGames& Instance();

  virtual void Start() = 0;
  Event<> OnReady;
  Event<std::string> OnNotReady;  // the reason
  virtual bool ready() const = 0;
  virtual void PlaceNoticesAtTop() = 0;  // those that the service shows by itself

  virtual void LoadAchievements(Callback<std::vector<Achievement>, std::string> done) = 0;
  virtual void SetProgress(const std::string& id, double percent, Callback<std::string> done) = 0;
  virtual void ShowAchievements() = 0;
};
