#pragma once

#include <cstdint>
#include <functional>
#include <glm/vec3.hpp>
#include <map>
#include <string>

#include "engine/scene/pool.h"
#include "poker/view/table_context.h"

class Label;
class Sprite;

/// The label with the amount of one bet.
class GUIElementBetInfo : public Component {
 public:
  void SetAmount(int64_t newAmount);
  /// `type` is "bet", "placedbet", "fold" or "allin". After "allin" the colour stays.
  void SetColor(const std::string& type);
  void FollowObject(const Ref<Object>& target);
  void Disable() { isFold_ = allIn_ = false; }

  int64_t amount() const { return amount_; }
  bool isFold() const { return isFold_; }

 private:
  Ref<Label> amountLabel;
  Ref<Sprite> background;

  int64_t amount_ = 0;
  bool isFold_ = false, allIn_ = false;
};

/// The label with the amount in the pot.
class GUIElementPotInfo : public Component {
 public:
  void Init(glm::vec3 position);
  void SetRound(int round);  // 0 to 5: the picture grows with the rounds
  void ToggleChip(bool on);  // shows or hides that picture
  void AddAmount(int64_t more);
  void Reset();

 private:
  void Show(std::function<std::string()> text);

  Ref<Label> amount;
  Ref<Sprite> background, chip;

  int64_t currentAmount_ = 0;
};

/// The labels of the bets and the pot at a poker or blackjack table. Seats have the view's numbers.
class BetInfoManager : public Component {
 public:
  /// Listens for colour changes and places the pot's label where the layout has it.
  void Init();

  void ShowBetLabel(int playerIndex, int64_t amount, const Ref<Object>& follow);
  void UpdateBetLabel(int playerIndex, int64_t amount);
  void HideBetLabel(int playerIndex);
  /// Lower bets of other seats change to "bet", because they have been raised.
  void SetColor(int playerIndex, std::string type);

  void UpdatePot(int round);
  void AddToPot(int64_t amount);
  void ResetPot();
  void TogglePot(bool on);

 private:
  Found<GUIElementBetInfo> GetBetInfo(int playerIndex) const;

  Pool<GUIElementBetInfo> BetInfo;
  Ref<GUIElementPotInfo> PotInfo;

  TableContext table_{*this};
  std::map<int, Ref<GUIElementBetInfo>> labels_;  // the shown ones, by seat
};
