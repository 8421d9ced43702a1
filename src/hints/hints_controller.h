#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "engine/scene/manager.h"

class HintPosition;
class HintsView;

/// Shows hints by name, keeps the counters on which they depend, and guides new players through the
/// tutorial: character, first chips, first area, first table.
class HintsController : public Manager<HintsController> {
 public:
  void Init() { View(); }  // creates all hints

  // The tutorial.
  enum class TutorialTypes { REGULAR, SHORT, FREEDOM };
  TutorialTypes tutorialType = TutorialTypes::REGULAR;
  /// Sets the type by its name or number. If there is no such type, logs an error and changes
  /// nothing.
  void OverwriteTutorialType(const std::string& type);
  std::string GetTutorialTypeString() const;
  /// Whether a tutorial is active in which the player can't move freely.
  bool IsGuidingPlayer() const;
  void StartTutorial();
  /// Raised when the tutorial takes the player to the first area, then to the first table.
  Event<> OnTravel, OnFirstTable;

  /// The player's chips, which the tutorial holds back until it presents them.
  int64_t HoldedBackChips = 0;
  void GiveBackChips();
  bool CreateTutorialGame = false;     // the next poker table is the tutorial's
  bool TrackNextSaloonJoined = false;  // report the next saloon to analytics
  bool NameHasBeenChanged = false;     // the player has chosen a name
  int roundsCounted = 0;               // hands dealt in this run

  // Hints.
  /// Shows a hint and returns whether its rules allow that. `position` is a viewport point; (0, 0)
  /// means the place in the hint's template. If there is a HintPosition for the hint, its place is
  /// used instead.
  bool ShowHint(const std::string& hintName, bool blockInterface = false, bool instant = false,
                glm::vec2 position = {0, 0});
  void CloseHint(const std::string& hintName);
  void MarkHintAsSeen(const std::string& hintName);
  void HintClosed(const std::string& hintName);  // called by the hint
  /// Opens the next popup when the press has ended, unless the press itself opens one.
  Routine OpenNextPopupAfterPress();
  void BlockUI(bool toggle);  // true: only hints react to presses
  std::map<std::string, Ref<HintPosition>> HintPositions;

  // Kept for each player. The counter of how often a hint was shown has the hint's name.
  /// True while the player is at their first poker table or on the way there.
  bool FirstTimePoker() { return LoadFlag("FirstTimePoker", firstTimePoker_); }
  void SetFirstTimePoker(bool first) { SaveFlag("FirstTimePoker", firstTimePoker_, first); }
  bool AskNameAfterPoker() { return LoadFlag("AskNameAfterPoker", askNameAfterPoker_); }
  void SetAskNameAfterPoker(bool asks) { SaveFlag("AskNameAfterPoker", askNameAfterPoker_, asks); }
  void IncrementHintConditionInt(const std::string& name);
  void SaveHintConditionInt(const std::string& name, int value);
  void ResetHintConditionInt(const std::string& name) { SaveHintConditionInt(name, 0); }
  int LoadHintConditionInt(const std::string& name);  // 0 if it doesn't exist

  // Analytics of the steps that new players take.
  bool SendStarterFlowAnalytics = false;
  void SendSFAnalyticEvent(const std::string& tutorialName);

 private:
  void OnCreate() override;
  HintsView& View();

  // The steps of the tutorial. When a step's hint closes, the next step begins.
  Routine DoTutorial(std::string hintName);
  void HoldBackChips();
  void ShowStep(const std::string& hintName, const std::string& report = "");
  bool EndTutorialIfPlaying();

  std::string KeyOf(const std::string& name);  // returns the key in the store
  bool LoadFlag(const std::string& name, bool& flag);
  void SaveFlag(const std::string& name, bool& flag, bool value);

  std::string keyPrefix_;  // the player's id, with which all keys begin
  bool firstTimePoker_ = false;
  bool askNameAfterPoker_ = false;
  Ref<HintsView> hintsView_;
};
