#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/manager.h"

/// The layout of the blackjack table: the places of its two figures, cards, stakes and labels, as
/// drawn in the template blackjack/managers/BlackjackPositions. Hand 0 is the dealer's. Hands 1 to
/// 4 are the player's; they have places of their own after a split.
class BlackjackPositionManager : public Manager<BlackjackPositionManager> {
 public:
  void Init(Object& table);  // reads the layout from the template

  bool split = false;
  void SplitCards(bool toggle) { split = toggle; }

  // In world coordinates.
  Pose GetCharacterPose() const { return player_.seat; }
  Pose GetDealerPose() const { return dealer_.seat; }
  glm::vec3 GetCharacterPosition() const { return player_.seat.position; }
  glm::vec3 GetDealerPosition() const { return dealer_.seat.position; }
  glm::vec3 GetCardPosition(int handIndex, int depth) const;  // depth: the card's place in the hand
  glm::vec3 GetDealerCardPosition(int depth) const;
  glm::vec3 GetBetPosition(int handIndex) const;
  glm::vec3 GetCardInfoPosition(int handIndex) const;     // of the hand's total
  glm::vec3 GetCardsStatusPosition(int handIndex) const;  // of the hand's result

 private:
  struct Spots {
    glm::vec3 bet{0, 0, 0}, card{0, 0, 0}, cardsInfo{0, 0, 0};
  };
  struct Seat {
    Pose seat;
    Spots whole;
    std::vector<Spots> split;  // [0]: hand 1
  };

  const Spots& SpotsOf(int handIndex) const;

  Seat player_, dealer_;
};
