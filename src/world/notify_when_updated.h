#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/shared.h"

/// Base of everything in the world that tells its listeners when it changes.
class INotifyWhenUpdated : public Tracked {
 public:
  Event<Ref<INotifyWhenUpdated>, std::string> ObjectUpdated;  // itself, and what of it: "access"

  void Updated(std::string tag) { ObjectUpdated(*this, std::move(tag)); }

 protected:
  ~INotifyWhenUpdated() = default;
};

/// What the world hands out of its own, or what of it passes a test: nothing outside keeps it
/// alive.
template <class T>
std::vector<Ref<T>> RefsTo(const std::vector<Shared<T>>& records, const auto&... test) {
  std::vector<Ref<T>> refs;
  for (const Shared<T>& record : records)
    if ((test(*record) && ...)) refs.push_back(*record);
  return refs;
}
/// The first of what was found, or none.
template <class T>
Ref<T> FirstOf(const std::vector<Ref<T>>& found) {
  return found.empty() ? Ref<T>() : found.front();
}
/// The first of a list with that uid: what the server sent twice counts once.
template <class T>
Ref<T> FindByUid(const std::vector<Ref<T>>& all, const std::string& uid) {
  const auto found = std::ranges::find_if(
      all, [&](const Ref<T>& one) { return !uid.empty() && one->uid() == uid; });
  return found == all.end() ? Ref<T>() : *found;
}
/// Adds what is new, then sorts by index; equal ones keep their order.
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
/// Says whether it was there.
template <class T>
bool RemoveFrom(std::vector<Shared<T>>& records, const T& record) {
  return std::erase_if(records, [&](const Shared<T>& one) { return &*one == &record; }) > 0;
}
