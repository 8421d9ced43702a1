#pragma once

#include <cstdint>
#include <string>

class Location;

/// What the buy-in dialogue offers.
struct BuyInOffer {
  BuyInOffer() = default;
  /// At the tables of a poker saloon.
  BuyInOffer(const Location& saloon, bool rebuy);

  int64_t minimum = 0, maximum = 0;
  int64_t bigBlind = 0;
  int64_t fee = 0;  // which is charged on top
  std::string uid;  // of the saloon
  bool isRebuy = false;
  double seconds = 0;           // that he has to answer; 0: nobody said so
  bool hasPrivateGame = false;  // may be chosen
  bool hasAutoTopOff = false;
};
