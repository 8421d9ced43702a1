#pragma once

/// The way in which a backend call is sent. Each service sets it next to the path.
struct CallRules {
  int seconds = 20;  // time limit for one attempt
  int retries = 0;   // further attempts after a time-out
  /// Whether it pays or pays out. An equal call then gets the answer to the first one.
  bool isTransaction = false;
  bool isBig = false;                  // the reply is big and may be compressed
  bool skipsQueue = false;             // sent at once, even while another call is under way
  bool needsReply = true;              // otherwise it also succeeds with an empty answer
  const char* startUpReply = nullptr;  // the reply command without which the game can't start
};
