#include "blackjack/blackjack_position_manager.h"

#include <algorithm>

#include "engine/scene/class_table.h"
#include "engine/scene/template.h"

template class ClassTable<BlackjackPositionManager>;

namespace {
constexpr int handPlaces = 4;
constexpr float cardStep = 0.35f, cardRise = 0.13f;  // keep the rank of the card below visible
}  // namespace

void BlackjackPositionManager::Init(Object& table) {
  const Object& layout = Instantiate("blackjack/managers/BlackjackPositions", table, Start::Hidden);
  const auto at = [](const Object& from, const std::string& path) {
    return from.Find(path)->WorldPosition();
  };
  const Object& seat = *layout.Find("1/Seat1");
  player_ = {seat.WorldPose(), {at(seat, "Bet"), at(seat, "Card"), at(seat, "CardsInfo")}, {}};
  for (int hand = 1; hand <= handPlaces; ++hand) {
    const std::string id = std::to_string(hand);
    player_.split.push_back({at(seat, "Split/Bet" + id), at(seat, "Split/Card" + id),
                             at(seat, "Split/CardsInfo" + id)});
  }
  const Object& dealer = *layout.Find("1/Dealer");
  dealer_ = {dealer.WorldPose(), {{}, at(dealer, "DealerCard"), at(dealer, "DealerCardsInfo")}, {}};
}

const BlackjackPositionManager::Spots& BlackjackPositionManager::SpotsOf(int handIndex) const {
  if (!split) return player_.whole;
  return player_.split.at(size_t(std::clamp(handIndex, 1, handPlaces)) - 1);
}
glm::vec3 BlackjackPositionManager::GetCardPosition(int handIndex, int depth) const {
  return SpotsOf(handIndex).card + float(depth) * glm::vec3(cardStep, cardRise, 0);
}
glm::vec3 BlackjackPositionManager::GetDealerCardPosition(int depth) const {
  return dealer_.whole.card + float(depth) * glm::vec3(cardStep, 0, 0);
}
glm::vec3 BlackjackPositionManager::GetBetPosition(int handIndex) const {
  return SpotsOf(handIndex).bet;
}
glm::vec3 BlackjackPositionManager::GetCardInfoPosition(int handIndex) const {
  return handIndex == 0 ? dealer_.whole.cardsInfo : SpotsOf(handIndex).cardsInfo;
}
glm::vec3 BlackjackPositionManager::GetCardsStatusPosition(int handIndex) const {
  if (handIndex == 0) return GetDealerPosition() + glm::vec3(0.5, 0, 0);
  return SpotsOf(handIndex).card - glm::vec3(0, 0.5, 0);
}
