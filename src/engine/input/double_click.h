#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/base/ref.h"

class Object;
class TouchArea;

constexpr double doubleClickSeconds = 0.5;  // the usual time for a double click on a desktop

/// The rule for double clicks: the second click only counts if it hits the same thing as the first
/// one.
///
/// A click often changes what is under the pointer: a popup opens, the next row moves up, "Confirm"
/// replaces "Raise". Players who double-click out of habit don't mean the new thing. So for half a
/// second after a click, a press close to it only counts if the same object is still there and, for
/// a button, if its words are the same. Amounts may change: "Call $20" and "Call $40" are the same.
///
/// Every other press counts at once: again and again on the same thing, as on a stepper; somewhere
/// else; and after a drag, which is no click. An ignored press counts after all when it becomes a
/// drag.
///
/// Enter is similar: for half a second after it was pressed, it taps no other button and none whose
/// words have changed.
class DoubleClick {
 public:
  void Press(glm::vec2 point);    // called for each press that counts
  void Release(glm::vec2 point);  // called for its release, unless something was dragged
  void PassFrame(double seconds);
  /// Returns whether a press there would be a second click whose target has changed.
  bool IgnoresPress(glm::vec2 point) const;
  bool IgnoresEnter(const TouchArea& area);  // call it for each press of Enter

 private:
  /// What a press hits.
  struct Target {
    Ref<Object> object;  // null: nothing
    std::string words;

    bool operator==(const Target&) const = default;
  };
  static Target TargetOf(const TouchArea& area);
  static Target TargetAt(glm::vec2 point);
  bool IsNearLastPress(glm::vec2 point) const;

  glm::vec2 point_{0, 0};  // of the last press, in UI pixels because the screen's size may change
  Target target_;
  double secondsLeft_ = 0;  // seconds until the last click is forgotten
  Target entered_;          // what got Enter last
  double enterSecondsLeft_ = 0;
};
