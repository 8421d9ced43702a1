#pragma once

#include <cstdint>
#include <string>

class Location;

/// "$200 - $2K": amounts from the cut on are shortened.
std::string BuyInRange(int64_t least, int64_t most, int64_t cut = 1000);
/// The range, or the one amount, with the fee if there is one: "$2K + $100".
std::string BuyInText(int64_t least, int64_t most, int64_t fee = 0, int64_t cut = 1000);
std::string BuyInText(const Location& saloon);
