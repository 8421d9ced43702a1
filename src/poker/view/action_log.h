#pragma once

#include <string>
#include <vector>

#include "engine/scene/manager.h"

/// Records events with the time since the previous one, to find out why a table got stuck.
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
  double lastLogTime = -1;  // -1: nothing recorded yet
};
