#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "localserver/cards.h"

// The rules of blackjack, as functions on plain data. The player's hands are numbered from 1, as on
// the client; 0 is the dealer's.

struct BlackjackHand {
  std::vector<CardInfo> cards;
  int64_t bet = 0;
  bool isDone = false;  // the player stands or has doubled
};
struct BlackjackRound {
  std::vector<BlackjackHand> hands;
  std::vector<CardInfo> dealer;  // the second card is face down until the end
};
struct BlackjackOptions {
  bool hit = false, stand = false, isDouble = false, split = false;
};
using DrawCard = std::function<CardInfo()>;

/// The value of a hand with one ace counted as 11 and with all aces as 1; equal without an ace.
struct BlackjackValue {
  int high = 0, low = 0;
  int best() const { return high <= 21 ? high : low; }
};
BlackjackValue ValueOf(const std::vector<CardInfo>& cards);

BlackjackRound Deal(int64_t bet, const DrawCard& draw);
/// Returns whether the deal ends the round, because the player or the dealer has a blackjack.
bool IsOverAtOnce(const BlackjackRound& round);

/// Returns the first hand that needs a decision; 0 without one.
int HandToPlay(const BlackjackRound& round);
BlackjackOptions OptionsOf(const BlackjackRound& round, int hand);
void Hit(BlackjackRound& round, int hand, const DrawCard& draw);
void Stand(BlackjackRound& round, int hand);
void Double(BlackjackRound& round, int hand, const DrawCard& draw);
int Split(BlackjackRound& round, int hand, const DrawCard& draw);  // returns the new hand

/// Returns whether the dealer still has to play: not if all hands are bust.
bool IsDealerNeeded(const BlackjackRound& round);
void PlayDealer(BlackjackRound& round, const DrawCard& draw);

bool IsBlackjack(const BlackjackRound& round, int hand);  // hand 0: the dealer's
/// Returns what a hand pays out, its bet included.
int64_t PaybackOf(const BlackjackRound& round, int hand);
