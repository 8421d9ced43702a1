#include "rewards/gold_chips_xp_effect.h"

#include "engine/scene/class_table.h"

template class ClassTable<GoldChipsXpEffect>;

void GoldChipsXpEffect::ShowEffect(const GoldChipsXp& reward, Camera&) {
  if (reward.goldAmount > 0) OnGoldEffectComplete(reward.goldAmount);
  if (reward.chipsAmount > 0) OnChipsEffectComplete(reward.chipsAmount);
  if (reward.xpAmount > 0) OnXpEffectComplete(reward.xpAmount);
  if (!reward.itemIds.empty()) OnItemEffectComplete(1);
}
