#pragma once

#include <string_view>
#include <vector>

#include "hands/card_set.h"

/// Reads cards such as "As Th 9c"; "--" is a covered one.
inline std::vector<CardInfo> Cards(std::string_view text) {
  std::vector<CardInfo> cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.emplace_back(int(std::string_view("--23456789TJQKA").find(text[i])),
                       int(std::string_view("cdhs").find(text[i + 1])));
  return cards;
}
inline std::string Text(const std::vector<CardInfo>& cards) {
  std::string text;
  for (const CardInfo& card : cards) {
    if (!text.empty()) text += ' ';
    text += "--23456789TJQKA"[card.value()];
    text += "cdhs"[card.suit()];
  }
  return text;
}
