#include "hands/poker_game_data.h"

#include <algorithm>
#include <set>

int64_t PokerGameData::CurrentTotalChipsInPot() const {
  int64_t sum = 0;
  for (const PokerPotInfo& pot : CurrentChipsPerPot) sum += pot.PotAmount;
  return sum;
}
void PokerGameData::CreateNewPot() { CurrentChipsPerPot.assign(1, {}); }
void PokerGameData::SplitPot(const PokerPlayerInfo& playerToSplitAt) {
  if (!CurrentChipsPerPot.empty())
    CurrentChipsPerPot.back().AmountToMatch = playerToSplitAt.TotalBet;
  CurrentChipsPerPot.emplace_back();
}

void PokerGameData::AddToPot() {
  std::set<int64_t> allInBets;
  bool isOpen = false;
  for (const Shared<PokerPlayerInfo>& player : Players) {
    if (!player->AllIn) isOpen = true;
    else if (player->TotalBet > 0) allInBets.insert(player->TotalBet);
  }
  std::vector<PokerPotInfo>& pots = CurrentChipsPerPot;
  pots.clear();
  for (const int64_t height : allInBets) pots.emplace_back().AmountToMatch = height;
  if (isOpen) pots.emplace_back();

  for (const Shared<PokerPlayerInfo>& player : Players) {
    int64_t spent = 0;
    for (PokerPotInfo& pot : pots) {
      const bool isFull = pot.AmountToMatch != 0 && pot.AmountToMatch < player->TotalBet;
      const int64_t share = (isFull ? pot.AmountToMatch : player->TotalBet) - spent;
      if (share <= 0) break;
      pot.PotAmount += share;
      spent += share;
      if (!player->Folded) pot.EligiblePlayers.push_back(player);
    }
  }

  // A pot that nobody can win any more is added to the one before it.
  while (pots.size() > 1 && pots.back().EligiblePlayers.empty()) {
    pots[pots.size() - 2].PotAmount += pots.back().PotAmount;
    pots.pop_back();
  }
  if (pots.empty() || !pots.front().EligiblePlayers.empty()) return;
  // The players who are still in the hand have bet nothing.
  if (pots.front().PotAmount == 0) return pots.clear();
  std::ranges::remove_copy_if(Players, std::back_inserter(pots.front().EligiblePlayers),
                              [](const auto& player) { return player->Folded; });
}
