#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/scene/manager.h"

/// The chat history of each open table, as lines with colour marks. Every table's view makes sure
/// that it exists.
class TableChatHistory : public Manager<TableChatHistory> {
 public:
  Event<> OnChanged;
  Event<> OnOwnTextArrived;  // a room has repeated a text that the player had typed

  const std::deque<std::string>& LinesOf(int viewId) { return lines_[viewId]; }
  void Add(int viewId, std::string line);

 private:
  void OnCreate() override;

  std::map<int, std::deque<std::string>> lines_;  // by view id, oldest first
};
