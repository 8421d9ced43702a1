#pragma once

#include <cstdint>
#include <string>

#include "engine/base/ref.h"

class Component;
class PokerEvents;
class PokerPositions;

/// The table to which a widget belongs, found by the topmost object of the table's view:
///
///   TableContext table_{*this};
///
///   table_.events().HideBetLabel(seat);
class TableContext {
 public:
  explicit TableContext(const Component& widget) : widget_(widget) {}

  uint32_t id() const;  // of the topmost object, and of all tweens of the table
  bool isInView() const;
  // Both are looked for once and throw when the table has none.
  PokerEvents& events();
  PokerPositions& layout();

 private:
  const Component& widget_;
  Ref<PokerEvents> events_;
  Ref<PokerPositions> layout_;
};

/// What shows that a table is out of step with its server: an error line, and an event for
/// analytics.
void ReportAtTable(const std::string& what, const std::string& type = "pokerError");

/// An amount on the cloth: all digits below a million, "$1.5M" from then on.
std::string TableAmount(int64_t amount);
