#include "ui/widgets/check_mark_component.h"

#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<
    CheckMarkComponent, Field<&CheckMarkComponent::OptionName>, Field<&CheckMarkComponent::_status>,
    Field<&CheckMarkComponent::check>, Optional<&CheckMarkComponent::label>,
    Field<&CheckMarkComponent::LanguageKey>, Tap<&CheckMarkComponent::Toggle>>;

void CheckMarkComponent::OnStart() {
  check->SetActive(_status);
  if (label) label->SetText(LocalizationController::Localize(*label, LanguageKey));
}
void CheckMarkComponent::SetStatus(bool status) {
  _status = status;
  check->SetActive(status);
  CallUpwards(OptionName, status);
}
