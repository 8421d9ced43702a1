#include "promo/settings_button_component.h"

#include "engine/scene/class_table.h"
#include "ui/application_manager.h"

template class ClassTable<SettingsButtonComponent>;

void SettingsButtonComponent::OnCreate() {
  ApplicationManager::Instance().OnNotificationCount.Add(this, &SettingsButtonComponent::SetAmount);
}
