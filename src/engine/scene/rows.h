#pragma once

#include <concepts>

#include "engine/base/log.h"
#include "engine/scene/layout.h"
#include "engine/scene/pool.h"

/// A list on the screen, one row for each record. The template's list holds one row, of which all
/// are copies:
///
///   <list name="Friends"><friend_row/></list>
///
///   Rows<FriendRow> friends;  // with Field<&FriendsMenu::friends>
///
///   friends.Show(all, [](FriendRow& row, const Friend& one) { row.name->SetText(one.name); });
///
/// Rows that are there are filled anew, those too many are hidden, and the list is laid out. A row
/// whose filling throws is left out, with an error line.
template <class Row>
class Rows : public Pool<Row> {
 public:
  /// Takes any range of records. Fill may ask for the row's number as well, counted from 0.
  template <class Records, class Fill>
  void Show(const Records& records, Fill&& fill) {
    const std::vector<Ref<Row>> rows = this->Copies();
    size_t count = 0;
    for (const auto& record : records) {
      Row& row = count < rows.size() ? *rows[count] : this->Add();
      const bool filled = Guarded(row, "Show", [&] {
        if constexpr (std::invocable<Fill&, Row&, decltype(record), int>)
          fill(row, record, int(count));
        else fill(row, record);
      });
      this->ObjectOf(row).SetActive(filled);
      ++count;
    }
    for (; count < rows.size(); ++count) this->ObjectOf(*rows[count]).SetActive(false);
    if (const auto layout = this->list().template Get<ChildLayout>()) layout->Layout();
  }
};
