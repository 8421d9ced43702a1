#pragma once

#include <cstdint>
#include <vector>

#include "engine/drawing/styles.h"
#include "engine/scene/pool.h"
#include "poker/table/tournament_records.h"

class Anchors;
class Label;
class Sprite;

/// One prize on the wheel.
class SpinningWheelPrize : public Component {
 public:
  void Init(int prizeIndex, int64_t prize);  // prizeIndex: 0 is the highest prize

 private:
  Ref<Sprite> prizeImg;
  Ref<Label> txtPrize;
};

/// The strip of prizes that runs behind the wheel's window. At its original position the window
/// shows the last cell; moved down by ScrollDistance(), the first one.
class SpinAndPlayWheel : public Component {
 public:
  void Fill(const SpinAndPlaySpinData& data);            // at random; the first is the drawn prize
  void ShowDrawnPrize(const SpinAndPlaySpinData& data);  // without moving the strip
  float ScrollDistance() const;

 private:
  void OnCreate() override;
  void Show(SpinningWheelPrize& cell, const SpinAndPlaySpinData& data, int index);

  Pool<SpinningWheelPrize> cell;
  std::vector<Ref<SpinningWheelPrize>> cells_;
};

/// Chips that rain on the winner's table and stay at the bottom.
class SpinAndPlayParticles : public Component {
 public:
  void Rain();

 private:
  void OnFrame() override;

  Pool<Object> particle;
  Ref<Object> topLeftPoint, topRightPoint, bottomPoint;
  std::vector<Ref<Object>> falling_;
};

/// The wheel that shows all players how the prize of a Spin&Play game is drawn, and later shows the
/// prize to the winner.
class SpinningWheel : public Component {
 public:
  void Init(const SpinAndPlaySpinData& data);
  void InitDisplayOnly(int64_t prize);  // a prize drawn before the player joined
  void ShowWinnerPrize(const SpinAndPlaySpinData& data);

 private:
  void OnCreate() override;
  void StopMusic();

  Ref<Anchors> wheel, prizeDisplay;  // both start outside the screen
  Ref<Label> txtPrizeDisplay;
  Ref<SpinAndPlayWheel> prizeGrid;
  Ref<SpinAndPlayParticles> particles;

  float shownWheelOffset_ = 0;  // the shown wheel's offset from the upper edge
  float shownPrizeOffset_ = 0;  // the shown prize's offset from the lower edge
};
