#pragma once

#include <map>

#include "engine/scene/pool.h"
#include "poker/view/table_context.h"

/// The flames over the boxes of players on a winning streak. Template: particles/PokerParticles.
class PokerParticles : public Component {
 public:
  void ShowOnFire(int index);  // index: the view's seat
  void HideOnFire(int index);

 private:
  Pool<Object> OnFireParticles;  // each with an emitter
  TableContext table_{*this};
  std::map<int, Ref<Object>> burning_;  // by seat
};
