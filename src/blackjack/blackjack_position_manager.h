#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/manager.h"

/// The places of the blackjack table: where its two figures sit, and its cards, stakes and labels
/// lie. The template blackjack/managers/BlackjackPositions draws them. Hand 0 is the dealer's, 1 to
/// 4 are the player's, which have places of their own once he has split.
class BlackjackPositionManager : public Manager<BlackjackPositionManager> {
 public:
  void Init(Object& table);  // reads the layout

  bool split = false;
  void SplitCards(bool toggle) { split = toggle; }

  // Poses of the world.
  Pose GetCharacterPose() const { return player_.seat; }
  Pose GetDealerPose() const { return dealer_.seat; }
  glm::vec3 GetCharacterPosition() const { return player_.seat.position; }
  glm::vec3 GetDealerPosition() const { return dealer_.seat.position; }
  glm::vec3 GetCardPosition(int handIndex, int depth) const;  // depth: its place in the hand
  glm::vec3 GetDealerCardPosition(int depth) const;
  glm::vec3 GetBetPosition(int handIndex) const;
  glm::vec3 GetCardInfoPosition(int handIndex) const;     // of what the hand is worth
  glm::vec3 GetCardsStatusPosition(int handIndex) const;  // of how it ended

 private:
  struct Spots {
    glm::vec3 bet{0, 0, 0}, card{0, 0, 0}, cardsInfo{0, 0, 0};
  };
  struct Seat {
    Pose seat;
    Spots whole;
    std::vector<Spots> split;  // by hand, from 1
  };

  const Spots& SpotsOf(int handIndex) const;

  Seat player_, dealer_;
};
