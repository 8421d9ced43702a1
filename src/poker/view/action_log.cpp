#include "poker/view/action_log.h"

#include <fmt/format.h>

#include "engine/scene/class_table.h"

template class ClassTable<ActionLog>;

void ActionLog::Log(std::string msg) {
  const double now = World::Current().time();
  actions.push_back({std::move(msg), lastLogTime < 0 ? 0 : float(now - lastLogTime)});
  lastLogTime = now;
}
void ActionLog::PrintLogs() const {
  std::string lines;
  for (const auto& [msg, timeDiff] : actions)
    lines += fmt::format("Message:{} time:{}\n", msg, timeDiff);
  ::Log(LogLevel::Info, lines);
}
