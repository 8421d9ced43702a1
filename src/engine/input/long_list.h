#pragma once

#include <functional>
#include <vector>

#include "engine/scene/pool.h"

/// A list of thousands of entries in a scroll view. There are only as many rows as the view can
/// show, plus ten; they are filled again with the entries that come into view. The part long_scroll
/// contains one:
///
///   <long_scroll name="Friends" rowHeight="96"><invite_row/></long_scroll>
///
///   friends->Show(all.size(), [=](Object& row, size_t place) { ... });
class LongList : public Component {
 public:
  using Fill = std::function<void(Object& row, size_t entry)>;

  void Show(size_t count, Fill fill);
  void RefreshRows();  // called when the data of visible entries has changed

 private:
  void OnCreate() override;
  void OnEnable() override;
  void UpdateRows();  // fills rows with the entries that are in view now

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
