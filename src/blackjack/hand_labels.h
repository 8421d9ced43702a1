#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <string>

#include "engine/scene/pool.h"

class Label;

/// A few words on a plate.
class GUIElementCardsInfo : public Component {
 public:
  void Show(const std::string& text);

 private:
  Ref<Label> value;
};

/// Labels beside the hands of the blackjack table, one for each that needs one. They stand where
/// the hand was when they were shown last.
class HandLabels : public Component {
 public:
  void Show(int handIndex, const std::string& text);
  void Hide(int handIndex);

 protected:
  explicit HandLabels(const char* what) : what_(what) {}
  virtual glm::vec3 PlaceOf(int handIndex) const = 0;  // in the world

  Pool<GUIElementCardsInfo> info;

 private:
  Found<GUIElementCardsInfo> Find(int handIndex) const;

  const char* what_;  // for the log
  std::map<int, Ref<GUIElementCardsInfo>> shown_;
};

/// What each hand is worth.
class CardsInfoManager : public HandLabels {
 public:
  CardsInfoManager() : HandLabels("cardsInfo") {}

 private:
  glm::vec3 PlaceOf(int handIndex) const override;
};
/// How each hand has ended.
class CardsStatusManager : public HandLabels {
 public:
  CardsStatusManager() : HandLabels("cardsStatus") {}

 private:
  glm::vec3 PlaceOf(int handIndex) const override;
};
