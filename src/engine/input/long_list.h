#pragma once

#include <functional>
#include <vector>

#include "engine/scene/pool.h"

/// A list of thousands in a scroll view. Only as many rows exist as the view holds, and ten more;
/// each is filled anew with the entry that comes into view. The part long_scroll has one:
///
///   <long_scroll name="Friends" rowHeight="96"><invite_row/></long_scroll>
///
///   friends->Show(all.size(), [=](Object& row, size_t place) { ... });
class LongList : public Component {
 public:
  using Fill = std::function<void(Object& row, size_t entry)>;

  void Show(size_t count, Fill fill);
  void Refill();  // what is seen has changed

 private:
  void OnCreate() override;
  void OnEnable() override;
  void Follow();  // what the view shows now

  struct Line {
    Ref<Object> row;
    size_t entry;
  };

  float rowHeight = 96;
  Pool<Object> row_;
  std::vector<Line> lines_;
  size_t count_ = 0;
  Fill fill_;
};
