#pragma once

#include <cstdint>
#include <string>

#include "engine/base/ref.h"

class Component;
class PokerEvents;
class PokerPositions;

/// Gives a widget access to its table, which it finds by the topmost object of the table's view:
///
///   TableContext table_{*this};
///
///   table_.events().HideBetLabel(seat);
class TableContext {
 public:
  explicit TableContext(const Component& widget) : widget_(widget) {}

  uint32_t id() const;  // the topmost object's id; all tweens of the table have it, too
  bool isInView() const;
  // Both are looked up once, and throw if the table has none.
  PokerEvents& events();
  PokerPositions& layout();

 private:
  const Component& widget_;
  Ref<PokerEvents> events_;
  Ref<PokerPositions> layout_;
};

/// Reports that a table is out of step with its server: logs an error and sends an analytics event.
void ReportTableError(const std::string& what);

/// Formats an amount on the table: with all digits below a million, otherwise as "$1.5M".
std::string TableAmount(int64_t amount);
