#pragma once

#include <cstdint>
#include <string>

/// The seat changes at a table, for reports of a seat that was taken or left twice.
class MiniLog {
 public:
  void Add(const std::string& what, int seat, int64_t phpId) {  // "ADD_USER"
    text_ += " | " + what + " index:" + std::to_string(seat) + "id:" + std::to_string(phpId);
  }
  const std::string& text() const { return text_; }

 private:
  std::string text_;
};
