#include "poker/table/pot_records.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "hands/hand_names.h"
#include "net/user_game_info.h"

WinningPlayerData::WinningPlayerData(const Json& record) {
  record.TryGet("index", index);
  record.TryGet("userId", userId);
  record.TryGet("name", name);
  record.TryGet("facebookId", facebookId);
  record.TryGet("avatarUrl", avatarUrl);
  record.TryGet("hatId", hatId);
  record.TryGet("winnerOrder", winnerOrder);

  record.TryGet("betted", betted);
  for (const Json& pot : record["win"].items()) {
    WinData one;
    if (!pot.TryGet("win_amount", one.winAmount) || !pot.TryGet("pot_index", one.potIndex)) {
      LogError("a win without amount or pot was skipped");
      continue;
    }
    win.push_back(one);
    totalWon = Sum(totalWon, one.winAmount);
  }

  if (record.TryGet("hand_type", handType)) handRank = Hands::RankOf(handType);
  record.TryGet("hand_type_int", handTypeInt);
  record.TryGet("hand_hi", handHi);
  record.TryGet("hand_cards", handCards);
  pocketCards = ReadCards(record["pocketcards"]);
  cards = ReadCards(record["cards"]);
}

PokerDevideWinningsData::PokerDevideWinningsData(const Json& payload) {
  payload.TryGet("name", name);
  payload.TryGet("num_winners", numWinners);
  players = ReadRecords<WinningPlayerData>(payload["players"]);
  lastHandResult = ReadRecords<WinningPlayerData>(payload["handResult"]);
  for (const Json& one : payload["playersChipsValue"].items()) {
    ValueUpdatePlayer seat;
    if (one.TryGet("index", seat.index) && one.TryGet("chipsLeft", seat.chipsLeft))
      valueUpdatePlayer.push_back(seat);
    else LogError("the chips of a seat without number or amount were skipped");
  }
  TableCards = ReadCards(payload["tableCards"]);
  if (!payload.TryGet("roundsStarted", roundsStarted))
    roundsStarted = TableCards.empty() ? 1 : int(TableCards.size()) - 1;
  payload.TryGet("premature", premature);
  payload.TryGet("timeToShowWin", timeToShowWin);
  payload.TryGet("lastBettingPlayerIndex", lastBettingPlayerIndex);
  payload.TryGet("MaxBettingPlayerGetsBackAtIndex", MaxBettingPlayerGetsBackAtIndex);
  payload.TryGet("MaxBettingPlayerGetsBack", MaxBettingPlayerGetsBack);
}
