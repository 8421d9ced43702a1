#pragma once

#include <map>

#include "engine/scene/pool.h"
#include "poker/view/table_context.h"

/// Flames over the boxes of those who win hand after hand: particles/PokerParticles.
class PokerParticles : public Component {
 public:
  void ShowOnFire(int index);  // by the seats of the view
  void HideOnFire(int index);

 private:
  Pool<Object> OnFireParticles;  // each with an emitter
  TableContext table_{*this};
  std::map<int, Ref<Object>> burning_;  // by seat
};
