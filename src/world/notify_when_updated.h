#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/shared.h"

/// Base class of everything in the world that notifies listeners of its changes.
class INotifyWhenUpdated : public Tracked {
 public:
  /// Passes this object and what has changed, for instance "access".
  Event<Ref<INotifyWhenUpdated>, std::string> ObjectUpdated;

  void Updated(std::string tag) { ObjectUpdated(*this, std::move(tag)); }

 protected:
  ~INotifyWhenUpdated() = default;
};

/// Returns references to the records that pass all tests. They don't keep the records alive.
template <class T>
std::vector<Ref<T>> RefsTo(const std::vector<Shared<T>>& records, const auto&... test) {
  std::vector<Ref<T>> refs;
  for (const Shared<T>& record : records)
    if ((test(*record) && ...)) refs.push_back(*record);
  return refs;
}
/// Returns the first element, or null if the list is empty.
template <class T>
Ref<T> FirstOf(const std::vector<Ref<T>>& found) {
  return found.empty() ? Ref<T>() : found.front();
}
/// Returns the first element with this uid, or null. The server may send an element twice; only the
/// first one counts.
template <class T>
Ref<T> FindByUid(const std::vector<Ref<T>>& all, const std::string& uid) {
  const auto found = std::ranges::find_if(
      all, [&](const Ref<T>& one) { return !uid.empty() && one->uid() == uid; });
  return found == all.end() ? Ref<T>() : *found;
}
/// Adds a record unless the list contains it, then sorts by index. Records with the same index keep
/// their order.
template <class T>
void AddSorted(std::vector<Shared<T>>& records, const Shared<T>& record) {
  if (std::ranges::find(records, record) != records.end()) return;
  records.push_back(record);
  const auto before = [](const Shared<T>& a, const Shared<T>& b) {
    return a->index() < b->index();
  };
  for (auto one = records.begin(); one != records.end(); ++one)
    std::rotate(std::upper_bound(records.begin(), one, *one, before), one, one + 1);
}
/// Returns whether the record was in the list.
template <class T>
bool RemoveFrom(std::vector<Shared<T>>& records, const T& record) {
  return std::erase_if(records, [&](const Shared<T>& one) { return &*one == &record; }) > 0;
}
