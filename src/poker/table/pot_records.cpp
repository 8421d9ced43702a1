#include "poker/table/pot_records.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "hands/hand_names.h"
#include "net/user_game_info.h"

WinningPlayerData::WinningPlayerData(const Json& record) {
  record.Take("index", index);
  record.Take("userId", userId);
  record.Take("name", name);
  record.Take("facebookId", facebookId);
  record.Take("avatarUrl", avatarUrl);
  record.Take("hatId", hatId);
  record.Take("winnerOrder", winnerOrder);

  record.Take("betted", betted);
  for (const Json& pot : record["win"].items()) {
    WinData one;
    if (!pot.Take("win_amount", one.winAmount) || !pot.Take("pot_index", one.potIndex)) {
      LogError("a win without its amount or pot is left out");
      continue;
    }
    win.push_back(one);
    totalWon = Sum(totalWon, one.winAmount);
  }

  if (record.Take("hand_type", handType)) handRank = Hands::RankOf(handType);
  record.Take("hand_type_int", handTypeInt);
  record.Take("hand_hi", handHi);
  record.Take("hand_cards", handCards);
  pocketCards = ReadCards(record["pocketcards"]);
  cards = ReadCards(record["cards"]);
}

PokerDevideWinningsData::PokerDevideWinningsData(const Json& payload) {
  payload.Take("name", name);
  payload.Take("num_winners", numWinners);
  players = ReadRecords<WinningPlayerData>(payload["players"]);
  lastHandResult = ReadRecords<WinningPlayerData>(payload["handResult"]);
  for (const Json& one : payload["playersChipsValue"].items()) {
    ValueUpdatePlayer seat;
    if (one.Take("index", seat.index) && one.Take("chipsLeft", seat.chipsLeft))
      valueUpdatePlayer.push_back(seat);
    else LogError("the chips of a seat without number or amount are left out");
  }
  TableCards = ReadCards(payload["tableCards"]);
  if (!payload.Take("roundsStarted", roundsStarted))
    roundsStarted = TableCards.empty() ? 1 : int(TableCards.size()) - 1;
  payload.Take("premature", premature);
  payload.Take("timeToShowWin", timeToShowWin);
  payload.Take("lastBettingPlayerIndex", lastBettingPlayerIndex);
  payload.Take("MaxBettingPlayerGetsBackAtIndex", MaxBettingPlayerGetsBackAtIndex);
  payload.Take("MaxBettingPlayerGetsBack", MaxBettingPlayerGetsBack);
}
