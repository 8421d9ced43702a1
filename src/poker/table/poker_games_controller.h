#pragma once

#include <map>
#include <string>

#include "engine/scene/manager.h"

/// An open table, as far as others ask about it.
struct PokerController {
  std::map<int, int64_t> ActiveUsers;  // by seat
};

/// All open poker tables. There are none yet.
class PokerGamesController : public Manager<PokerGamesController> {
 public:
  bool playingPoker = false;
  std::string nextRoomToJoin, nextUidToJoin;  // when the present game is over

  Event<> OnPokerStarted;                                  // one table, or another one beside it
  Event<> OnAllGameSessionsEnded;                          // the last table is closed
  uint32_t GetActiveViewInstanceId() const { return 0; }   // of the topmost object of that in view
  std::map<uint32_t, Shared<PokerController>> pokerGames;  // by the id of the view
  bool IsHeadUpChallenge() const { return false; }         // at one of them
  void LeaveCurrentGame() { Log(LogLevel::Info, "there is no table to leave"); }

  std::string CurrentGameId() const { return ""; }  // of the table in view
  void PreLoadPokerUI() {}
  void RestartGames() {}
  void StopGames() {}
};
