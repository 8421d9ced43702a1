#pragma once

#include <string>
#include <vector>

#include "ui/popups/popup_base.h"

/// A hint waits until a counter of HintsController has come so far.
struct CustomCheck {
  std::string CheckName;  // "CheckLeftSaloon"
  int CheckValue = 0;
};

/// A small popup that points out a part of the screen: a figure slides in, then its balloon and its
/// message pop up, and an arrow bobs.
class HintBase : public PopupBase {
 public:
  // From its template.
  std::string Name;             // by which it is asked for
  int ShowAmount = 1;           // how often a player sees it; 0 or less: without limit
  bool OnlyInTutorial = false;  // only until the first poker table is left
  bool EnterAnimation = true;
  float ActiveTime = 0;  // seconds after which it closes by itself; 0: never
  int LevelCap = 7;      // higher levels don't see it; 0: all do
  std::vector<::CustomCheck> CustomCheckList;

  bool CustomCheck(const Value&) override;  // never over the loading screen or what is open
  void CustomStart(const Value& blockInterface) override;
  void saveData();  // counts one show
  virtual bool CustomValidation();
  /// Tells HintsController, which other ways to close it don't.
  virtual void CloseHint(bool checkForNextPopup);
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 protected:
  void OnFrame() override;
  void OnDisable() override;
  virtual void ShowHint();
  bool HasEntered() const;  // its last part, too, can be read

 private:
  void Remember();  // how its template has it
  void PopIn(Object& part, glm::vec2 scale, double delay);

  Ref<Object> PokerBabe, Message, TalkBalloon, arrow_;
  bool init_ = false;
  glm::vec2 orgMessageScale_{1, 1}, orgTalkBalloonScale_{1, 1};
  glm::vec2 orgBabePosition_{0, 0}, orgArrowPosition_{0, 0};
  bool isActive_ = false;  // shown, and its time runs
  double timer_ = 0;
};
