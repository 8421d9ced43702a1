#include "engine/input/needs_text.h"

#include "engine/input/button.h"
#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"

template class ClassTable<NeedsText, Field<&NeedsText::button>, Field<&NeedsText::field>>;

void NeedsText::OnCreate() {
  field->OnChange.Add(this, &NeedsText::UpdateButton);
  UpdateButton();
}
void NeedsText::UpdateButton() { button->SetEnabled(!field->value().empty()); }
