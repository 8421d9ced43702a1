#include "teams/team_picker.h"

#include "engine/input/button.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "teams/team_controller.h"
#include "ui/widgets/remote_picture.h"

template class ClassTable<TeamChoice, Optional<&TeamChoice::Picture>,
                          Optional<&TeamChoice::NameLabel>, Field<&TeamChoice::SelectionObject>,
                          Field<&TeamChoice::CurrentSelectedObject>, Tap<&TeamChoice::Pressed>>;
template class ClassTable<TeamPicker, Field<&TeamPicker::Choices>, Field<&TeamPicker::NothingLabel>,
                          Field<&TeamPicker::ApplyButton>, Field<&TeamPicker::places>,
                          Op<&TeamPicker::Choose>, Tap<&TeamPicker::ApplyPressed>,
                          Tap<&TeamPicker::ClosePressed>>;

void TeamChoice::Show(int64_t id, const std::string& text) {
  id_ = id;
  if (Picture) Picture->Show(text);
  if (NameLabel) NameLabel->SetKey(text);
}
void TeamChoice::Mark(int64_t chosen, int64_t current) {
  SelectionObject->SetActive(id_ == chosen);
  CurrentSelectedObject->SetActive(id_ == current);
}
void TeamChoice::Pressed() { CallUpwards("Choose", id_); }

void TeamPicker::Open(int64_t current, Callback<int64_t> onChosen) {
  chosen_ = current_ = current;
  onChosen_ = std::move(onChosen);
  object().SetActive(true);
  const TeamConfig& config = TeamController::Instance().config();
  if (places)
    Choices.Show(config.Locations, [](TeamChoice& choice, const TeamLocationData& place) {
      choice.object().name = "Location " + std::to_string(place.LocationId);
      choice.Show(place.LocationId, place.LanguageKey);
    });
  else
    Choices.Show(config.Avatars, [](TeamChoice& choice, const auto& emblem) {
      choice.object().name = "Avatar " + std::to_string(emblem.first);
      choice.Show(emblem.first, emblem.second);
    });
  NothingLabel->object().SetActive(Choices.Shown().empty());
  Mark();
}
void TeamPicker::Choose(int64_t id) {
  chosen_ = id;
  Mark();
}
void TeamPicker::Mark() {
  for (const Ref<TeamChoice>& choice : Choices.Shown()) choice->Mark(chosen_, current_);
  ApplyButton->SetEnabled(chosen_ != 0);
}
void TeamPicker::ApplyPressed() {
  ClosePressed();
  onChosen_(chosen_);
}
void TeamPicker::ClosePressed() { object().SetActive(false); }
