#pragma once

#include <string>

#include "engine/base/event.h"
#include "platform/local_service.h"

/// The device's own games service, which keeps achievements, events and quests.
class GamesServices {
 public:
  struct Quest {
    std::string id;
    int state = 0;  // 1: open
  };
  using Done = Callback<std::string>;  // "" if it succeeded, else the reason

  static GamesServices& Instance();

  /// Raised with a quest, the milestone that was reached, and the milestone's reward.
  Event<std::string, std::string, std::string> OnQuestCompleted;

  virtual bool available() const { return false; }  // false: the game doesn't offer it
  virtual bool signedIn() const = 0;
  virtual void SignIn(bool silent, Done done) = 0;
  virtual void SignOut() = 0;

  virtual void UnlockAchievement(const std::string& id) = 0;
  virtual void IncrementAchievement(const std::string& id, int steps) = 0;
  virtual void ShowAchievements() = 0;
  virtual void IncrementEvent(const std::string& id, int steps) = 0;

  virtual void LoadQuests(Callback<std::vector<Quest>> done) = 0;
  virtual void ShowQuests() = 0;
  virtual void ClaimMilestone(const std::string& quest, const std::string& milestone,
                              Done done) = 0;
};
