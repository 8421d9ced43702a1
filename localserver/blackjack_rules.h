#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "localserver/cards.h"

// The rules of the house, as functions on plain hands. Hands of the player are counted from 1, as
// clients know them; 0 is the dealer's.

struct BlackjackHand {
  std::vector<Card> cards;
  int64_t bet = 0;
  bool isDone = false;  // he stands, or has doubled
};
struct BlackjackRound {
  std::vector<BlackjackHand> hands;
  std::vector<Card> dealer;  // the second one is covered until the end
};
struct BlackjackOptions {
  bool hit = false, stand = false, isDouble = false, split = false;
};
using DrawCard = std::function<Card()>;

/// With an ace as 11 and without one as 11; equal when there is none.
struct BlackjackValue {
  int high = 0, low = 0;
  int best() const { return high <= 21 ? high : low; }
};
BlackjackValue ValueOf(const std::vector<Card>& cards);

BlackjackRound Deal(int64_t bet, const DrawCard& draw);
/// A blackjack on either side ends the round at once. That of the dealer counts only when his open
/// card lets him look.
bool IsOverAtOnce(const BlackjackRound& round);

/// The first hand that waits for a decision; 0 when there is none.
int HandToPlay(const BlackjackRound& round);
BlackjackOptions OptionsOf(const BlackjackRound& round, int hand);
void Hit(BlackjackRound& round, int hand, const DrawCard& draw);
void Stand(BlackjackRound& round, int hand);
void Double(BlackjackRound& round, int hand, const DrawCard& draw);
int Split(BlackjackRound& round, int hand, const DrawCard& draw);  // gives the new hand

/// Whether the dealer still has to show his cards.
bool IsDealerNeeded(const BlackjackRound& round);
void PlayDealer(BlackjackRound& round, const DrawCard& draw);

bool IsBlackjack(const BlackjackRound& round, int hand);  // 0: the dealer's
/// All that a hand brings back, its stake included.
int64_t PaybackOf(const BlackjackRound& round, int hand);
