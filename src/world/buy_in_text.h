#pragma once

#include <cstdint>
#include <string>

class Location;

/// Returns a range such as "$200 - $2K". Amounts of at least `cut` are abbreviated.
std::string BuyInRange(int64_t least, int64_t most, int64_t cut = 1000);
/// Returns the range, or one amount if both are equal, plus the fee if there is one: "$2K + $100".
std::string BuyInText(int64_t least, int64_t most, int64_t fee = 0, int64_t cut = 1000);
std::string BuyInText(const Location& saloon);
