#pragma once

#include <string>
#include <vector>

#include "engine/drawing/widget.h"
#include "engine/input/touch.h"

/// A touch area that shows its state: hovered, pressed or disabled. While it is pressed, its
/// contents move down with its face. A button is disabled by disabling the component: it stays
/// visible and takes no presses.
///
/// Its face is the sprite on its own object, with one of the kit's looks: "primary", "secondary",
/// "danger", "round". Without a look, the face never changes, and `light` is the picture that is
/// laid over it under the mouse: "icon-over" behind an icon, "" where the game shows the hover
/// state in another way.
///
/// A tap plays a click, unless `sounds` says that its action has a sound of its own. While nobody
/// is typing, Enter taps the primary button or one with `enter`, unless there are several of them
/// or something lies above it.
class Button : public TouchArea {
 public:
  bool takesEnter = true;

  void SetLook(std::string newLook);
  /// Colours the edge, not the face, so that the label stays readable in every colour.
  void SetGlow(Color color);
  void ClearGlow();

  static Button* FindDefaultButton();  // the button that Enter taps; null if there is none

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  /// Shows the current state. Changes are animated unless `atOnce` is set.
  void Show(bool atOnce = false);
  virtual std::string Face() const;
  std::string Light() const;

 private:
  struct Dimmed {
    Ref<Widget> widget;
    Color before, now;
  };

  Sprite& Overlay(const char* name, const std::string& picture);
  void MoveContentsDown(float depth);
  void GreyOut(bool dimmed);

  std::string look, light = "plate-over";
  bool sounds = false, enter = false;
  float sink = 6;  // UI pixels by which the contents move down
  float contentsOffset_ = 0;
  std::vector<Dimmed> dimmed_;
};

/// Fades in a white light over a face while the mouse is on the area. All controls show it.
void ShowHover(const TouchArea& area, Widget& over, bool atOnce = false);
/// Makes a control without a disabled face pale while it is disabled.
void ShowDisabled(const TouchArea& area);

/// A button of a group in which one is chosen.
class Tab : public Button {
 public:
  bool chosen() const { return chosen_; }
  void SetChosen(bool chosen);

 private:
  void OnCreate() override;
  std::string Face() const override;

  bool chosen_ = false;
};
