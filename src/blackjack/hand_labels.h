#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <string>

#include "engine/scene/pool.h"

class Label;

/// A text on a plate.
class GUIElementCardsInfo : public Component {
 public:
  void Show(const std::string& text);

 private:
  Ref<Label> value;
};

/// The labels next to the hands of the blackjack table, at most one for each hand. A label is
/// placed when it is shown and doesn't follow its hand.
class HandLabels : public Component {
 public:
  void Show(int handIndex, const std::string& text);
  void Hide(int handIndex);

 protected:
  explicit HandLabels(const char* what) : labelKind_(what) {}
  virtual glm::vec3 PlaceOf(int handIndex) const = 0;  // in world coordinates

  Pool<GUIElementCardsInfo> info;

 private:
  Found<GUIElementCardsInfo> Find(int handIndex) const;

  const char* labelKind_;  // the kind of label, for the log
  std::map<int, Ref<GUIElementCardsInfo>> shown_;
};

/// The totals of the hands.
class CardsInfoManager : public HandLabels {
 public:
  CardsInfoManager() : HandLabels("cardsInfo") {}

 private:
  glm::vec3 PlaceOf(int handIndex) const override;
};
/// The results of the hands.
class CardsStatusManager : public HandLabels {
 public:
  CardsStatusManager() : HandLabels("cardsStatus") {}

 private:
  glm::vec3 PlaceOf(int handIndex) const override;
};
