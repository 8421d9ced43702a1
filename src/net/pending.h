#pragma once

#include <map>
#include <optional>
#include <utility>

/// What was asked of the backend, kept under the id of its call: an answer is taken once, and only
/// by the one who asked.
template <class T>
class Pending {
 public:
  void Add(int cmdId, T asked) {
    if (cmdId != -1) asked_.insert_or_assign(cmdId, std::move(asked));
  }
  /// What that call asked, which is then settled; none when it was another's.
  std::optional<T> Take(int cmdId) {
    const auto node = asked_.extract(cmdId);
    return node ? std::optional<T>(std::move(node.mapped())) : std::nullopt;
  }
  bool Has(int cmdId) const { return asked_.contains(cmdId); }
  bool empty() const { return asked_.empty(); }
  void Clear() { asked_.clear(); }

 private:
  std::map<int, T> asked_;
};
