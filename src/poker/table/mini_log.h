#pragma once

#include <cstdint>
#include <string>

/// A log of a table's seat changes, for error reports about a seat taken or left twice.
class MiniLog {
 public:
  void Add(const std::string& what, int seat, int64_t phpId) {  // what: such as "ADD_USER"
    text_ += " | " + what + " index:" + std::to_string(seat) + "id:" + std::to_string(phpId);
  }
  const std::string& text() const { return text_; }

 private:
  std::string text_;
};
