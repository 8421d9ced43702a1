#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/base/ref.h"

class Object;

/// The one rule for double clicks: the second click reaches only what lay there when the first one
/// fell.
///
/// A click often changes what lies under the pointer: a popup opens, the next row slides up,
/// "Confirm" stands where "Raise" was. Whoever clicks twice out of habit never meant that. So for
/// half a second after a click a press beside it counts only if the same thing still lies there:
/// the same object, and a button has to say the same words. Amounts may change: "Call $20" and
/// "Call $40" are one thing.
///
/// Every other press counts at once: again and again on the same thing, as on a stepper; somewhere
/// else; and after a drag, which is no click. The second one counts, too, as soon as it drags.
class DoubleClick {
 public:
  void Press(glm::vec2 point);    // one that counts
  void Release(glm::vec2 point);  // of that press, unless something was dragged
  void PassFrame(double seconds);
  /// Whether a press there would be the second half of a double click that has lost its aim.
  bool Misses(glm::vec2 point) const;

 private:
  /// What a press at a place means.
  struct Target {
    Ref<Object> object;  // none: nothing takes it
    std::string words;

    bool operator==(const Target&) const = default;
  };
  static Target TargetAt(glm::vec2 point);
  bool IsBeside(glm::vec2 point) const;

  glm::vec2 point_{0, 0};  // of the last press, in UI pixels: the screen may be another one by now
  Target target_;
  double left_ = 0;  // seconds until its click is forgotten
};
