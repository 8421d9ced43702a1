#include "ui/popups/default_info_popup.h"

#include "core/localization_controller.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<DefaultInfoPopup, Field<&DefaultInfoPopup::infoText>>;

void DefaultInfoPopup::CustomStart(const Value& key) {
  infoText->SetText(LocalizationController::Localize(*infoText, key.As<std::string>()));
}
