#pragma once

#include <concepts>

#include "engine/base/log.h"
#include "engine/scene/layout.h"
#include "engine/scene/pool.h"

/// A list on the screen with one row for each record. The list in the template contains a single
/// row, which is copied:
///
///   <list name="Friends"><friend_row/></list>
///
///   Rows<FriendRow> friends;  // with Field<&FriendsMenu::friends>
///
///   friends.Show(all, [](FriendRow& row, const Friend& one) { row.name->SetText(one.name); });
///
/// Show reuses the existing rows, hides surplus ones and lays out the list. If a row can't be
/// filled because of an exception, it is hidden and an error is logged.
template <class Row>
class Rows : public Pool<Row> {
 public:
  /// Shows any range of records. Fill may take the row's number, from 0, as a third argument.
  template <class Records, class Fill>
  void Show(const Records& records, Fill&& fill) {
    const std::vector<Ref<Row>> rows = this->Copies();
    size_t count = 0;
    for (const auto& record : records) {
      Row& row = count < rows.size() ? *rows[count] : this->Add();
      const bool filled = CallGuarded(row, "Show", [&] {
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
