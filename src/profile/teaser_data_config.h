#pragma once

#include <array>

/// An invented player at a table.
struct FakePlayerData {
  const char* hatPath;
  const char* name;
  const char* gender;
  int shirtId;
  int level;
};

/// The players and the background that tables show while teaser pictures are taken.
struct TeaserDataConfig {
  static constexpr const char* backgroundResourcePath = "teaser/teaserBackground";
  static constexpr std::array<FakePlayerData, 5> fakeData{{
      {"teaser/90", "First timer", "male", 135, 40},
      {"teaser/127", "The Professor", "male", 138, 35},
      {"teaser/125", "Lady luck", "female", 123, 20},
      {"teaser/MrMoney_hat", "Mr Money", "male", 132, 48},
      {"teaser/5", "Mr Tilt", "male", 133, 29},
  }};
};
