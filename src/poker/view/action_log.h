#pragma once

#include <string>
#include <vector>

#include "engine/scene/manager.h"

/// Notes what happens and how long after the note before it, to find out why a table stands still.
class ActionLog : public Manager<ActionLog> {
 public:
  void Log(std::string msg);
  void PrintLogs() const;

 private:
  struct ActionLogData {
    std::string msg;
    float timeDiff = 0;  // seconds of game time
  };
  std::vector<ActionLogData> actions;
  double lastLogTime = -1;  // -1: there is none yet
};
