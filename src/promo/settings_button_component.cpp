#include "promo/settings_button_component.h"

#include "core/application_manager.h"
#include "engine/scene/class_table.h"

template class ClassTable<SettingsButtonComponent>;

void SettingsButtonComponent::OnCreate() {
  ApplicationManager::Instance().OnNotificationCount.Add(this, &SettingsButtonComponent::SetAmount);
}
