#pragma once

#include <string>

/// What the device's own games service honours the player for. Its id of each lies in
/// settings/games_services.json.
enum class GamesAchievement {
  HandsWon5,
  HandsWon20,
  HandsWon100,
  SitNGoTable,
  BigWinTable,
  ItemBought,
  SitNGoWon,
  Rebuy,
};
/// What that service counts for its quests.
enum class GamesEvent {
  PlayPokerHands,
  PlayPokerHandsMillionaireSaloon,  // the saloon r1a2l0
  PlayHandsRoyalPoker,
  WinPokerHands,
  WinPokerHandsMillionaireSaloon,
  WinChips,
  WinChipsMillionaireSaloon,
  WinSitNGoTournaments,
  WinSitNGoBigBull,  // the saloon r1a2l1
  PlayBlackjackHands,
  WinBlackjackHands,
  GetBlackjack,
};

std::string GamesServiceId(GamesAchievement role);
std::string GamesServiceId(GamesEvent role);
int GamesServiceSteps(GamesAchievement role);  // that complete it
