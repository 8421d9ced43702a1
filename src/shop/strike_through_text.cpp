#include "shop/strike_through_text.h"

#include <algorithm>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"

template class ClassTable<StrikeThroughText, Field<&StrikeThroughText::line>>;
template class ClassTable<StrikeBox, Field<&StrikeBox::active>, Field<&StrikeBox::inactive>>;

void StrikeThroughText::OnCreate() {
  label_ = object().Require<Label>();
  label_->OnPrintedSize.Add(this, &StrikeThroughText::OnTextChanges);
  OnTextChanges();
}
void StrikeThroughText::OnTextChanges() {
  constexpr float extraWidth = 13;
  const float room = object().size().x;
  const float text = label_->printedWidth();
  const float width = (room > 0 ? std::min(room, text) : text) + extraWidth;
  Object& drawn = line->object();
  drawn.SetSize({width, drawn.size().y});
}
void StrikeThroughText::Show(bool struck) { line->object().SetActive(struck); }

void StrikeBox::Show(bool on) {
  active->SetActive(on);
  inactive->SetActive(!on);
}
