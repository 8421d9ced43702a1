#include "poker/view/table_context.h"

#include "analytics/analytics_handler.h"
#include "core/ui_tools.h"
#include "poker/table/poker_event_handler.h"
#include "poker/table/poker_games_controller.h"
#include "poker/view/poker_positions.h"

uint32_t TableContext::id() const { return widget_.object().Root().id(); }
bool TableContext::isInView() const {
  return PokerGamesController::Instance().GetActiveViewInstanceId() == id();
}
PokerEvents& TableContext::events() {
  if (!events_) events_ = *PokerEventHandler::Instance().GetPokerEvents(id());
  return *events_;
}
PokerPositions& TableContext::layout() {
  if (!layout_) layout_ = *PokerPositionManager::Instance().GetPokerPosition(id());
  return *layout_;
}

void ReportTableError(const std::string& what) {
  LogError(what);
  AnalyticsHandler::Instance().DeltaApplicationEvent(what, "pokerError");
}

std::string TableAmount(int64_t amount) {
  if (amount < 1'000'000) return UITools::StringFormatCurrency(amount);
  return "$" + UITools::ShortFormatNumber(amount);
}
