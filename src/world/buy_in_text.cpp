#include "world/buy_in_text.h"

#include "core/ui_tools.h"
#include "world/region.h"

namespace {
std::string Amount(int64_t amount, int64_t cut) {
  return amount < cut ? UITools::StringFormatCurrency(amount)
                      : "$" + UITools::ShortFormatNumber(amount, cut);
}
}  // namespace

std::string BuyInRange(int64_t least, int64_t most, int64_t cut) {
  return Amount(least, cut) + " - " + Amount(most, cut);
}
std::string BuyInText(int64_t least, int64_t most, int64_t fee, int64_t cut) {
  const std::string price = least < most ? BuyInRange(least, most, cut) : Amount(least, cut);
  return fee > 0 ? price + " + " + Amount(fee, cut) : price;
}
std::string BuyInText(const Location& saloon) {
  return BuyInText(saloon.minBuyin(), saloon.maxBuyin(), saloon.fee());
}
