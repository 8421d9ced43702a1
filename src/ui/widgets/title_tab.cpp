#include "ui/widgets/title_tab.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<TitleTab, Field<&TitleTab::Band>, Field<&TitleTab::Mark>,
                          Field<&TitleTab::Badge>, Field<&TitleTab::Heading>,
                          Field<&TitleTab::Count>, Field<&TitleTab::BadgeLabel>>;

void TitleTab::SetTitle(const std::string& key) {
  Heading->SetKey(key);
  Count->object().SetActive(false);
}
void TitleTab::SetChosen(bool chosen) {
  Band->SetActive(chosen);
  Mark->SetActive(chosen);
  Heading->color = PaletteColor(chosen ? "linen" : "lilac");
  Count->color = PaletteColor(chosen ? "sand" : "lilac");
}
void TitleTab::SetCount(size_t count) { Count->SetText(std::to_string(count)); }
void TitleTab::SetNew(int count) {
  BadgeLabel->SetText(std::to_string(count));
  Badge->SetActive(count > 0);
}
