#pragma once

#include <cstdint>
#include <vector>

#include "engine/drawing/styles.h"
#include "engine/scene/pool.h"
#include "poker/table/tournament_records.h"

class Anchors;
class Label;
class Sprite;

/// A prize on the wheel.
class SpinningWheelPrize : public Component {
 public:
  void Init(int prizeIndex, int64_t prize);  // its place among all prizes, the highest first

 private:
  Ref<Sprite> prizeImg;
  Ref<Label> txtPrize;
};

/// The strip of prizes behind the wheel's window. At its own place it shows the last one, wound
/// down the first.
class SpinAndPlayWheel : public Component {
 public:
  void Fill(const SpinAndPlaySpinData& data);       // by chance; the first is the one drawn
  void ShowDrawn(const SpinAndPlaySpinData& data);  // at its own place
  float WayDown() const;

 private:
  void OnCreate() override;
  void Show(SpinningWheelPrize& cell, const SpinAndPlaySpinData& data, int index);

  Pool<SpinningWheelPrize> cell;
  std::vector<Ref<SpinningWheelPrize>> cells_;
};

/// Chips that rain on the winner's table and stay where they have come to lie.
class SpinAndPlayParticles : public Component {
 public:
  void Rain();

 private:
  void OnFrame() override;

  Pool<Object> particle;
  Ref<Object> topLeftPoint, topRightPoint, bottomPoint;
  std::vector<Ref<Object>> falling_;
};

/// Draws the prize of a Spin&Play game before everybody's eyes, and later shows it to who has won
/// it.
class SpinningWheel : public Component {
 public:
  void Init(const SpinAndPlaySpinData& data);
  void InitDisplayOnly(int64_t prize);  // which was drawn before he came
  void ShowWinnerPrize(const SpinAndPlaySpinData& data);

 private:
  void OnCreate() override;
  void StopMusic();

  Ref<Anchors> wheel, prizeDisplay;  // both wait outside of the screen
  Ref<Label> txtPrizeDisplay;
  Ref<SpinAndPlayWheel> prizeGrid;
  Ref<SpinAndPlayParticles> particles;

  float inView_ = 0;        // the wheel's offset from the upper edge
  float displayPlace_ = 0;  // that of the prize from the lower edge
};
