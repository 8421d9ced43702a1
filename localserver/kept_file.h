#pragma once

#include <string>

#include "engine/data/json.h"

/// The server's saved state in the data folder, for one server at a time. It is written to two
/// files in turn, so that the previous state is still there if one gets damaged.
class KeptFile {
 public:
  /// Returns the newest undamaged state; none without one.
  Json Read();
  /// Returns true once the state is on the disk. An unchanged state isn't written again.
  bool Save(const Json& kept);

 private:
  std::string saved_;
  int64_t number_ = 0;
  int next_ = 0;  // 0 or 1: the file to write next
};
