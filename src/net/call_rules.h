#pragma once

/// The way in which a backend call is sent. Each service sets it next to the path.
struct CallRules {
  int seconds = 20;  // time limit for one attempt
  int retries = 0;   // further attempts after a time-out
  bool isTransaction =
      false;                // it pays or pays out: an equal call gets the answer to the first one
  bool isBig = false;       // the reply is big and may be compressed
  bool skipsQueue = false;  // sent at once, even while another call is under way
  const char* startUpReply = nullptr;  // the reply command without which the game can't start
};
