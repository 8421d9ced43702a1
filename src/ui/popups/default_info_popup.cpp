#include "ui/popups/default_info_popup.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<DefaultInfoPopup, Field<&DefaultInfoPopup::infoText>>;

void DefaultInfoPopup::CustomStart(const Value& key) { infoText->SetKey(key.As<std::string>()); }
