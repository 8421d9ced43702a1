#include <gtest/gtest.h>

#include <filesystem>

#include "engine/text/fonts.h"

TEST(Fonts, AreReplacedForMissingLettersWithoutKeepingFilesOpen) {
  const auto openFiles = [] {
    const std::filesystem::directory_iterator all("/proc/self/fd");
    return std::distance(begin(all), end(all));
  };
  const auto before = openFiles();
  for (int size = 10; size < 110; ++size) {
    const std::vector<FontRun> runs = FontRuns("Ann \u2602 Bo \U000E0001", {.size = size});
    ASSERT_EQ(runs.size(), 3u);
    EXPECT_EQ(runs[0].face, "lato/Lato-Medium");
    EXPECT_NE(runs[1].face, runs[0].face);
    EXPECT_EQ(runs[2].text, " Bo \U000E0001");  // no font has the last letter
    EXPECT_GT(TextWidth(runs[1].text, {.size = size}), size / 2);
  }
  EXPECT_EQ(openFiles(), before);
}
