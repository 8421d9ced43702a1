#pragma once

#include <string>

#include "engine/data/json.h"

/// What a server keeps in the data folder, for one server at a time. Two files take turns, so a
/// damaged one never takes the one before with it.
class KeptFile {
 public:
  /// The newest whole state; none when there is none yet.
  Json Read();
  /// The state is on the disk when this is true. Writes nothing when it equals the last one.
  bool Save(const Json& kept);

 private:
  std::string saved_;
  int64_t number_ = 0;
  int next_ = 0;  // of the two, the one that is written next
};
