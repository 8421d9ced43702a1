#include "world/buy_in_text.h"

#include "core/ui_tools.h"

namespace {
std::string Amount(int64_t amount, int64_t cut) {
  return "$" + UITools::ShortFormatNumber(amount, cut);
}
}  // namespace

std::string BuyInRange(int64_t least, int64_t most, int64_t cut) {
  return Amount(least, cut) + " - " + Amount(most, cut);
}
std::string BuyInText(int64_t least, int64_t most, int64_t fee, int64_t cut) {
  if (least < most) return BuyInRange(least, most, cut);
  return Amount(least, cut) + (fee > 0 ? " + " + Amount(fee, cut) : "");
}
