#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/scene/manager.h"

/// What was said at each open table, as lines with colour marks. Every table's view sees to it that
/// it is there and listens.
class TableChatHistory : public Manager<TableChatHistory> {
 public:
  Event<int> OnChanged;  // at the table with this view id

  const std::deque<std::string>& LinesOf(int viewId) { return lines_[viewId]; }
  void Add(int viewId, std::string line);

 private:
  void OnCreate() override;

  std::map<int, std::deque<std::string>> lines_;  // the oldest first
};
