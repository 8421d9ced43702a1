#pragma once

#include <string>
#include <vector>

#include "ui/popups/popup_base.h"

/// A condition of a hint: a counter of HintsController must have reached a value.
struct CustomCheck {
  std::string CheckName;  // "CheckLeftSaloon"
  int CheckValue = 0;
};

/// A small popup that points at a part of the screen. A figure slides in, then a speech balloon and
/// the message appear, and an arrow moves up and down.
class HintBase : public PopupBase {
 public:
  // Set by its template.
  std::string Name;             // the name for HintsController::ShowHint()
  int ShowAmount = 1;           // how often a player sees it; 0 or less: no limit
  bool OnlyInTutorial = false;  // only while the player is at their first poker table
  bool EnterAnimation = true;
  float ActiveTime = 0;  // seconds until it closes by itself; 0: never
  int LevelCap = 7;      // the highest level that sees it; 0: no limit
  std::vector<::CustomCheck> CustomCheckList;

  /// Whether it can open now: not over the loading screen, a popup or a dialogue of a table.
  bool CustomCheck(const Value&) override;
  void CustomStart(const Value& blockInterface) override;
  void saveData();  // counts that it was shown
  virtual bool CustomValidation();
  /// Closes the hint and tells HintsController, which then continues the tutorial. Close() doesn't.
  virtual void CloseHint(bool checkForNextPopup);
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;
  /// A hint can stay open for long.
  bool IsDialogue() const override { return false; }

 protected:
  void OnFrame() override;
  void OnDisable() override;
  virtual void ShowHint();
  bool IsReadable() const;  // whether all its parts are visible, so that it can be read

 private:
  /// Stores the places and sizes that the template gives, where animations begin or end.
  void StoreTemplatePlaces();
  void PopIn(Object& part, glm::vec2 scale, double delay);

  Ref<Object> PokerBabe, Message, TalkBalloon, arrow_;
  bool hasTemplatePlaces_ = false;
  glm::vec2 orgMessageScale_{1, 1}, orgTalkBalloonScale_{1, 1};
  glm::vec2 orgBabePosition_{0, 0}, orgArrowPosition_{0, 0};
  bool isActive_ = false;  // shown, and ActiveTime is running
  double shownSeconds_ = 0;
};
