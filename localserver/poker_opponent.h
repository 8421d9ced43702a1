#pragma once

#include "engine/base/random.h"
#include "hands/decision_records.h"
#include "hands/poker_memory.h"
#include "localserver/poker_betting.h"

constexpr int maxRankings = 2000;  // hands ranked for one decision, so that it stays fast

/// Remembers a player's move, by which bots judge their later ones. A small bet counts as a check,
/// a small raise as a call.
void RememberMove(PokerMemory& memory, int playerId, const PokerMove& move, RoundState round);

/// Decides a bot's move. The bot knows only its own cards and the board. It weighs its odds to
/// win against the price, and trusts a raise less if that player raises often or puts in little. It
/// often lets others bet when it has a good hand, and bluffs now and then, but not against players
/// who never fold. `carelessPercent` is the percentage of moves that it makes without thinking,
/// though never expensive ones.
PlayerDecideVO ChooseMove(const PokerGameData& game, PokerMemory& memory, RandomSource& random,
                          int carelessPercent = 0);
