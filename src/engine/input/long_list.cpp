#include "engine/input/long_list.h"

#include <algorithm>

#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"

template class ClassTable<LongList, Field<&LongList::rowHeight>>;

namespace {
constexpr size_t spareRows = 10;
constexpr size_t noEntry = size_t(-1);
}  // namespace

void LongList::OnCreate() {
  const auto& rows = object().children();
  if (!rows.empty()) row_.SetPattern(*rows[0]);  // the part on its own has none
}
void LongList::OnEnable() {
  LayoutOnDraw(*this, [this] { UpdateRows(); });
}

void LongList::Show(size_t count, Fill fill) {
  count_ = count;
  fill_ = std::move(fill);
  object().SetSize({object().size().x, float(count) * rowHeight});
  RefreshRows();
}
void LongList::RefreshRows() {
  for (Line& line : lines_) line.entry = noEntry;
  UpdateRows();
}

void LongList::UpdateRows() {
  const float view = object().parent()->size().y;
  const size_t wanted = std::min(count_, size_t(view / rowHeight) + spareRows);
  while (lines_.size() < wanted) {
    Object& made = row_.Next();
    made.SetActive(true);
    lines_.push_back({made, noEntry});
    for (Line& line : lines_) line.entry = noEntry;  // each entry now has another row
  }
  const float height = object().size().y;
  const float above = (height - view) / 2 + object().pose.position.y;
  const size_t most = count_ - std::min(count_, lines_.size());
  const size_t seen = size_t(std::max(above / rowHeight, 0.0f));
  const size_t first = std::min(seen - std::min(seen, spareRows / 2), most);
  for (size_t entry = first; entry < first + lines_.size(); ++entry) {
    Line& line = lines_[entry % lines_.size()];
    if (line.entry == entry) continue;
    line.entry = entry;
    line.row->SetActive(entry < count_);
    if (entry >= count_) continue;
    line.row->pose.position.y = height / 2 - (float(entry) + 0.5f) * rowHeight;
    CallGuarded(*this, "Show", [&] { fill_(*line.row, entry); });
  }
}
