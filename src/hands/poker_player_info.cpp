#include "hands/poker_player_info.h"

#include <fmt/format.h>

#include "engine/base/enum.h"
#include "engine/base/text.h"

void PokerPlayerInfo::Reset() {
  LastAction = PokerAction::NONE;
  Folded = AllIn = false;
  LastBet = RoundBet = TotalBet = 0;
  HandCards.clear();
  RoundTimesRaised = TotalTimesRaised = 0;
}
std::string PokerPlayerInfo::ToString() const {
  return fmt::format(
      "PlayerId:{}, SeatIndex:{},Name:{},Stack:{},IsHuman:{}, LastAction:{}, LastBet:{}", PlayerId,
      SeatIndex, Name, Stack, BoolText(IsHuman), EnumName(LastAction), LastBet);
}
