#include "teams/team_confirm.h"

#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<TeamConfirm, Field<&TeamConfirm::Question>,
                          Tap<&TeamConfirm::ConfirmPressed>, Tap<&TeamConfirm::Close>>;

void TeamConfirm::Ask(const std::string& key, const std::string& name, Callback<> onYes) {
  object().SetActive(true);
  Question->SetText(LocalizationController::Text(key, {name}));
  onYes_ = std::move(onYes);
}
void TeamConfirm::ConfirmPressed() {
  Close();
  onYes_();
}
