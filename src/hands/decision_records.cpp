#include "hands/decision_records.h"

#include <utility>

double GeneralInfoObject::GetValue(std::string_view varName) const {
  using Info = GeneralInfoObject;
  static constexpr std::pair<std::string_view, double Info::*> fields[] = {
      {"decideToRaiseAim", &Info::decideToRaiseAim},
      {"ranking_baToCall", &Info::ranking_baToCall},
      {"ranking_position", &Info::ranking_position},
      {"ranking_stillPlaying", &Info::ranking_stillPlaying},
      {"ranking_state", &Info::ranking_state},
      {"ranking_history_raise", &Info::ranking_history_raise},
      {"ranking_alreadyEnoughIn", &Info::ranking_alreadyEnoughIn},
  };
  for (const auto& [name, field] : fields)
    if (name == varName) return this->*field;
  return 0;
}
