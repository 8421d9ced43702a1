#pragma once

#include <string>

/// The achievements of the device's games service. Its own ids for them are in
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
/// The events that the games service counts for its quests.
enum class GamesEvent {
  PlayPokerHands,
  PlayPokerHandsMillionaireSaloon,  // saloon r1a2l0
  PlayHandsRoyalPoker,
  WinPokerHands,
  WinPokerHandsMillionaireSaloon,
  WinChips,
  WinChipsMillionaireSaloon,
  WinSitNGoTournaments,
  WinSitNGoBigBull,  // saloon r1a2l1
  PlayBlackjackHands,
  WinBlackjackHands,
  GetBlackjack,
};

std::string GamesServiceId(GamesAchievement role);
std::string GamesServiceId(GamesEvent role);
int GamesServiceSteps(GamesAchievement role);  // the number of steps that complete it
