#include "blackjack/hand_labels.h"

#include <fmt/format.h>

#include "blackjack/blackjack_position_manager.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<GUIElementCardsInfo, Field<&GUIElementCardsInfo::value>>;
template class ClassTable<HandLabels, Field<&HandLabels::info>>;
template class ClassTable<CardsInfoManager>;
template class ClassTable<CardsStatusManager>;

void GUIElementCardsInfo::Show(const std::string& text) { value->SetText(text); }

Found<GUIElementCardsInfo> HandLabels::Find(int handIndex) const {
  const auto label = shown_.find(handIndex);
  if (label != shown_.end()) return label->second.Get();
  Log(LogLevel::Info, fmt::format("No {} found with handIndex {}", labelKind_, handIndex));
  return nullptr;
}
void HandLabels::Show(int handIndex, const std::string& text) {
  const auto known = Find(handIndex);
  GUIElementCardsInfo& label = known ? *known : info.Next();
  shown_[handIndex] = label;
  label.object().SetWorldPosition(PlaceOf(handIndex));
  label.object().SetActive(true);
  label.Show(text);
}
void HandLabels::Hide(int handIndex) {
  if (const auto label = Find(handIndex)) label->object().SetActive(false);
  shown_.erase(handIndex);
}

glm::vec3 CardsInfoManager::PlaceOf(int handIndex) const {
  return BlackjackPositionManager::Instance().GetCardInfoPosition(handIndex);
}
glm::vec3 CardsStatusManager::PlaceOf(int handIndex) const {
  return BlackjackPositionManager::Instance().GetCardsStatusPosition(handIndex);
}
