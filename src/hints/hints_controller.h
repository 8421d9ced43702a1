#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "engine/scene/manager.h"

class HintPosition;
class HintsView;

/// Shows hints by name, keeps the counters on which they depend, and leads new players through
/// their first steps: who they are, their first chips, the first area, the first table.
class HintsController : public Manager<HintsController> {
 public:
  void Init() { View(); }  // makes the hints

  // The tutorial.
  enum class TutorialTypes { REGULAR, SHORT, FREEDOM };
  TutorialTypes tutorialType = TutorialTypes::REGULAR;
  /// Takes the name or number of a type. What is none is an error line and changes nothing.
  void OverwriteTutorialType(const std::string& type);
  std::string GetTutorialTypeString() const;
  bool LeadsPlayer() const;  // a tutorial is active that leaves him no ways of his own
  void StartTutorial();
  Event<> OnTravel, OnFirstTable;  // it leads him to the first area, to the first table

  int64_t HoldedBackChips = 0;  // the tutorial keeps them until it makes a present of them
  void GiveBackChips();
  bool CreateTutorialGame = false;     // the next poker table is the tutorial's own
  bool TrackNextSaloonJoined = false;  // analytics want to know
  bool NameHasBeenChanged = false;     // by the player, after his first table
  int roundsCounted = 0;               // hands dealt in this run

  // Hints.
  /// The place is a viewport point, but a HintPosition of that name has the last word. (0, 0) is
  /// the place in the hint's template. Says whether the hint's rules allow it.
  bool ShowHint(const std::string& hintName, bool blockInterface = false, bool instant = false,
                glm::vec2 position = {0, 0});
  void CloseHint(const std::string& hintName);
  bool IsTargetCovered(const std::string& hintName) const;  // by a dialogue of the table, or gone
  void MarkHintAsSeen(const std::string& hintName);
  void HintClosed(const std::string& hintName);  // hints tell it
  Routine GoOnAfterPress();                      // to the next popup, unless the press opens one
  void BlockUI(bool toggle);                     // only hints take presses
  std::map<std::string, Ref<HintPosition>> HintPositions;

  // What is kept of each player. The number of times that a hint was shown has the hint's name.
  bool FirstTimePoker() { return LoadFlag("FirstTimePoker", firstTimePoker_); }  // or before it
  void SetFirstTimePoker(bool first) { SaveFlag("FirstTimePoker", firstTimePoker_, first); }
  bool AskNameAfterPoker() { return LoadFlag("AskNameAfterPoker", askNameAfterPoker_); }
  void SetAskNameAfterPoker(bool ask) { SaveFlag("AskNameAfterPoker", askNameAfterPoker_, ask); }
  void IncrementHintConditionInt(const std::string& name);
  void SaveHintConditionInt(const std::string& name, int value);
  void ResetHintConditionInt(const std::string& name) { SaveHintConditionInt(name, 0); }
  int LoadHintConditionInt(const std::string& name);  // 0 when there is none

  // The steps of a new player, for analytics.
  bool SendStarterFlowAnalytics = false;
  void SendSFAnalyticEvent(const std::string& tutorialName);

 private:
  void OnCreate() override;
  HintsView& View();

  // The steps of the tutorial. Each hint that closes starts the next one.
  Routine DoTutorial(std::string hintName);
  void HoldBackChips();
  void ShowStep(const std::string& hintName, const std::string& report = "");
  bool EndsInGame();

  std::string KeyOf(const std::string& name);  // in the store
  bool LoadFlag(const std::string& name, bool& flag);
  void SaveFlag(const std::string& name, bool& flag, bool value);

  std::string prefixSave_;  // of all keys: the player's id
  bool firstTimePoker_ = false;
  bool askNameAfterPoker_ = false;
  Ref<HintsView> hintsView_;
};
