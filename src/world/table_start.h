#pragma once

#include <cstdint>
#include <string>

/// How a table is opened.
struct TableStart {
  std::string gameId{};  // of one that is known; "": any in the saloon
  std::string uid{};     // of the saloon
  bool isPlayNow = false;
  int privacyLevel = 0;  // one of PokerController's
  int64_t spinAndPlayBuyin = 0;
  bool isAgain = false;        // he knows its terms from the result of the last one
  bool isRetry = false;        // he is to sit where he sat before
  int64_t stack = 0;           // and had so much there
  bool silentRestart = false;  // and nothing is said about it
  bool focusRoom = true;       // it comes into view
};
