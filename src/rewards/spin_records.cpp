#include "rewards/spin_records.h"

#include <algorithm>

BonusSpinData::BonusSpinData(const Json& data) {
  data.Take("startTime", StartTime);
  data.Take("endTime", EndTime);
  data.Take("jackpotSpinProgress", SpinProgress);
  data.Take("jackpotSpinsRequired", SpinsRequired);
  data.Take("jackpotMultiplier", JackpotMultiplier);
  data.Take("jackpotPreviousTime", JackpotPreviousTime);
}

SpinningWheelData::SpinningWheelData(const Json& data) {
  data.Take("spinPerformed", SpinPerformed);
  data.Take("jackpotPreviousTime", JackpotPreviousTime);
  for (const Json& prize : data["prizePool"].items())
    if (prize.Has("type")) PrizePool.push_back(prize.Get<int64_t>("value"));
  if (const Json reward = data["reward"]; reward.Has("type")) {
    reward.Take("value", Reward);
    reward.Take("type", RewardType);
  }
}

DirectPurchaseSpinData::DirectPurchaseSpinData(const Json& data) {
  data.Take("firstChipValueDisplayed", firstChipValueDisplayed);
  data.Take("secondChipValueDisplayed", secondChipValueDisplayed);
  data.Take("thirdChipValueDisplayed", thirdChipValueDisplayed);
  data.Take("itemId", itemId);
  data.Take("packageId", packageId);
  data.Take("name", name);
  data.Take("description", description);
  data.Take("sku", sku);
  data.Take("type", type);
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
