#pragma once

/// How a call of the backend is treated on its way. Who sends it says so, beside its path.
struct CallRules {
  int seconds = 20;    // until an attempt has timed out
  int retries = 0;     // after a time-out
  bool books = false;  // it pays or pays out: whoever asks again gets the answer of the first one
  bool isBig = false;  // its reply, which may come compressed
  bool isAtOnce = false;         // it waits for nothing that is under way
  const char* begins = nullptr;  // the reply command without which the game can't begin
};
