#include "rewards/spin_records.h"

#include <algorithm>

BonusSpinData::BonusSpinData(const Json& data) {
  data.TryGet("startTime", StartTime);
  data.TryGet("endTime", EndTime);
  data.TryGet("jackpotSpinProgress", SpinProgress);
  data.TryGet("jackpotSpinsRequired", SpinsRequired);
  data.TryGet("jackpotMultiplier", JackpotMultiplier);
  data.TryGet("jackpotPreviousTime", JackpotPreviousTime);
}

SpinningWheelData::SpinningWheelData(const Json& data) {
  data.TryGet("spinPerformed", SpinPerformed);
  data.TryGet("jackpotPreviousTime", JackpotPreviousTime);
  for (const Json& prize : data["prizePool"].items())
    if (prize.Has("type")) PrizePool.push_back(prize.Get<int64_t>("value"));
  if (const Json reward = data["reward"]; reward.Has("type")) {
    reward.TryGet("value", Reward);
    reward.TryGet("type", RewardType);
  }
}

DirectPurchaseSpinData::DirectPurchaseSpinData(const Json& data) {
  data.TryGet("firstChipValueDisplayed", firstChipValueDisplayed);
  data.TryGet("secondChipValueDisplayed", secondChipValueDisplayed);
  data.TryGet("thirdChipValueDisplayed", thirdChipValueDisplayed);
  data.TryGet("itemId", itemId);
  data.TryGet("packageId", packageId);
  data.TryGet("name", name);
  data.TryGet("description", description);
  data.TryGet("sku", sku);
  data.TryGet("type", type);
  for (const Json& prize : data["prizePool"].items())
    prizePool.push_back(prize.Get<int64_t>("value"));
  std::ranges::sort(prizePool);
}

std::vector<int64_t> FitToWheel(std::vector<int64_t> prizes, int64_t won) {
  constexpr size_t cells = 12;
  if (prizes.empty()) return prizes;
  if (std::ranges::find(prizes, won) == prizes.end()) prizes[prizes.size() / 2] = won;
  if (prizes.size() < cells) prizes.resize(cells, std::ranges::min(prizes));
  for (auto one = prizes.begin(); prizes.size() > cells && one != prizes.end();)
    one = *one == won ? one + 1 : prizes.erase(one);
  prizes.resize(cells);  // the rest are all equal to the prize
  return prizes;
}
