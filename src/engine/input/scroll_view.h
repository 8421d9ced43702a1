#pragma once

#include "engine/input/drag_object.h"

class Slider;

/// A view of something larger, which moves behind it by drag, wheel, keys and bar. A drag may begin
/// on a button inside, which then gets no tap. Two parts have one; rows stand in them as in a list:
///
///   <scroll name="Friends"><friend_row/></scroll>     below each other
///   <strip name="Hats" snap="yes"><hat/></strip>      side by side
///
/// While its content changes, what is being read stays in its place, and a view at its start or end
/// stays there. An entry is known by its object: where Rows fill theirs anew, one more record above
/// moves all that follow.
class ScrollView : public DragObject {
 public:
  Event<> OnDragEnd;              // of the content or the bar
  Event<Ref<Object>> OnCentered;  // once, when an entry has come to rest in the middle

  bool fromEnd = false;  // it begins at its end and keeps to it, as a chat does
  bool snap = false;     // it always rests with an entry in the middle

  ScrollView() { momentum = true; }

  bool CanScroll() const;   // there is more than it shows
  double position() const;  // as the bar shows it: 0 at the start, 1 at the end
  void SetPosition(double position);
  void ToStart() { SetPosition(0); }
  void ToEnd() { SetPosition(1); }
  /// Brings an entry to the middle, as far as the ends allow.
  void Center(Object& entry, bool atOnce = false);

 private:
  enum class Keeps { Start, Entry, End };
  /// How far it can be scrolled.
  struct Range {
    float least, most;

    float Length() const { return most - least; }
  };

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Move(glm::vec2 pixels) override;
  void Hold(bool held);
  void Turn(float steps);  // the wheel
  void ScrollTo(float place);
  void Follow();  // what changed since the last drawing
  void ShowBar();

  // Places count along its axis from the start of the content, in UI pixels.
  int Axis() const { return mask.x != 0 ? 0 : 1; }
  float Length() const;  // of the content
  float ViewLength() const;
  Range Limits() const;
  float MiddleOf(const Object& entry) const;
  float KeptPlace() const;                 // where that is to which it keeps
  Ref<Object> EntryAt(float place) const;  // the nearest
  Ref<Object> EntryInMiddle() const { return EntryAt(scrolled_ + ViewLength() / 2); }

  Ref<Slider> bar;
  float ends = 0;       // how much is free before the first entry and after the last
  float scrolled_ = 0;  // the place at which the view begins
  Keeps keeps_ = Keeps::Start;
  Ref<Object> read_;  // the entry that it keeps to
  float keptAt_ = 0;  // as it was at the last look
  Ref<Object> goal_;  // an entry on its way to the middle
  bool atOnce_ = false;
  bool dragged_ = false;  // and not let go since
  double shown_ = 0;      // by the bar
};
