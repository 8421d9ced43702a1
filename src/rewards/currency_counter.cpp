#include "rewards/currency_counter.h"

#include <algorithm>

#include "core/ui_tools.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"

template class ClassTable<CurrencyCounter, Field<&CurrencyCounter::amountLabel>>;
template class ClassTable<ChipsButtonComponent>;
template class ClassTable<GoldButtonComponent>;

void CurrencyCounter::SetAmount(int64_t amount) {
  amount_ = amount;
  amountLabel->SetText(TextOf(std::max<int64_t>(Difference(amount, reserveValue_), 0)));
}
void CurrencyCounter::AddReserve(int64_t value) {
  reserveValue_ = std::max<int64_t>(Sum(reserveValue_, value), 0);
  SetAmount(amount_);
}

std::string ChipsButtonComponent::TextOf(int64_t shown) const {
  return UITools::StringFormatCurrency(shown);
}
std::string GoldButtonComponent::TextOf(int64_t shown) const {
  return UITools::StringFormatCurrencyWithoutSymbol(shown);
}
