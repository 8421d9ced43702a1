#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/shared.h"
#include "engine/data/json.h"

template <class Record>
using Records = std::vector<Shared<Record>>;

/// Returns the bools, numbers or texts of a list.
template <class T>
std::vector<T> ReadValues(const Json& list) {
  std::vector<T> values;
  for (const Json& entry : list.items()) values.push_back(entry.As<T>());
  return values;
}

/// Returns a record for each object in a list. Other entries are skipped with a warning.
template <class Record>
std::vector<Record> ReadRecords(const Json& list) {
  std::vector<Record> records;
  for (const Json& entry : list.items())
    if (entry.IsObject()) records.emplace_back(entry);
    else Log(LogLevel::Warning, "a list has a damaged entry: " + entry.Print());
  return records;
}
/// Like ReadRecords, but returns shared records.
template <class Record>
Records<Record> ReadShared(const Json& list) {
  Records<Record> records;
  for (Record& one : ReadRecords<Record>(list))
    records.push_back(MakeShared<Record>(std::move(one)));
  return records;
}

/// Returns the list sorted by a key, with std::less() or std::greater(). Equal entries keep their
/// order.
template <class T, class Order, class Key>
std::vector<T> SortedBy(const std::vector<T>& list, Order order, Key key) {
  std::vector<T> sorted;
  for (const T& one : list)
    sorted.insert(std::ranges::upper_bound(sorted, key(one), order, key), one);
  return sorted;
}
