#pragma once

#include "engine/base/reply.h"
#include "engine/scene/rows.h"

class Button;
class Label;
class RemotePicture;

/// One emblem or place that can be picked.
class TeamChoice : public Component {
 public:
  void Show(int64_t id, const std::string& text);  // the address of a picture, or a name
  int64_t id() const { return id_; }
  void Mark(int64_t chosen, int64_t current);

 private:
  void Pressed();

  Ref<RemotePicture> Picture;
  Ref<Label> NameLabel;
  Ref<Object> SelectionObject;        // he has pressed it
  Ref<Object> CurrentSelectedObject;  // the form has it
  int64_t id_ = 0;
};

/// Lies over a form and lets the player pick an emblem or a place for his team. The parts
/// emblem_picker and place_picker are one.
class TeamPicker : public Component {
 public:
  /// The reply comes when he applies his choice. It opens hidden forms' pickers as well.
  void Open(int64_t current, Reply<int64_t> onChosen);
  void ClosePressed();

 private:
  void OnDisable() override { ClosePressed(); }  // with its popup
  void Choose(int64_t id);
  void ApplyPressed();
  void Mark();

  Rows<TeamChoice> Choices;
  Ref<Label> NothingLabel;
  Ref<Button> ApplyButton;  // waits for a choice
  bool places = false;      // else emblems
  int64_t chosen_ = 0, current_ = 0;
  Reply<int64_t> onChosen_;
};
