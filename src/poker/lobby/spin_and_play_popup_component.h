#pragma once

#include <cstdint>
#include <vector>

#include "poker/lobby/table_dialogue.h"

class Label;
class Location;
class Sprite;
struct SpinAndPlayConfig;

/// One of the buy-ins to choose from, with its highest prize.
class SpinAndPlayBuyinSelect : public Component {
 public:
  void Init(const SpinAndPlayConfig& config);
  void SetSelected(bool selected);
  Event<int64_t> OnSelected;  // the player has chosen it
  int64_t buyin() const { return buyin_; }

 private:
  void Select() { OnSelected(buyin_); }

  Ref<Label> buyinLabel, prizeLabel;
  Ref<Sprite> border;
  Ref<Object> check;
  int64_t buyin_ = 0;
};

/// The dialogue in which the player chooses the buy-in of a Spin&Play game. After a game it also
/// shows the result.
class SpinAndPlayPopupComponent : public TableDialogue {
 public:
  void Init(Ref<Location> location, int64_t prize /* -1 in the lobby */, int place);

 private:
  void OnCreate() override;
  void ShowResult(int64_t prize, int place);
  int64_t DefaultBuyin() const;
  void SelectBuyin(int64_t buyin);
  void Play();
  void Exit();

  std::vector<Ref<SpinAndPlayBuyinSelect>> choices;
  Ref<Label> subHeader1, subHeader2;
  Ref<Object> playButton;
  int64_t selected_ = 0;
};
