#pragma once

#include "engine/base/callback.h"
#include "engine/scene/rows.h"

class Button;
class Label;
class RemotePicture;

/// An emblem or a place that can be picked.
class TeamChoice : public Component {
 public:
  void Show(int64_t id, const std::string& text);  // text: a picture's address or a name's key
  void Mark(int64_t chosen, int64_t current);

 private:
  void Pressed();

  Ref<RemotePicture> Picture;
  Ref<Label> NameLabel;
  Ref<Object> SelectionObject;        // marks the one that was pressed
  Ref<Object> CurrentSelectedObject;  // marks the one that the form contains
  int64_t id_ = 0;
};

/// A panel over a form, where the player picks an emblem or a place for the team. Its templates are
/// the parts emblem_picker and place_picker.
class TeamPicker : public Component {
 public:
  /// `onChosen` is called when the player applies a choice. The picker opens even if its form is
  /// hidden.
  void Open(int64_t current, Callback<int64_t> onChosen);
  void ClosePressed();

 private:
  void OnDisable() override { ClosePressed(); }  // closes together with its popup
  void Choose(int64_t id);
  void ApplyPressed();
  void Mark();

  Rows<TeamChoice> Choices;
  Ref<Label> NothingLabel;
  Ref<Button> ApplyButton;  // enabled once something is chosen
  bool places = false;      // offers places instead of emblems
  int64_t chosen_ = 0, current_ = 0;
  Callback<int64_t> onChosen_;
};
