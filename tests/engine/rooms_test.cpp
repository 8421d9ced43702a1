#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/data/assets.h"

TEST(Rooms, EngineAndPlatformKnowNothingOfTheGame) {
  const std::filesystem::path include = AssetPath("../include");  // all that they can include
  int files = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(
           include, std::filesystem::directory_options::follow_directory_symlink)) {
    const std::string name = file.path().lexically_relative(include);
    std::ifstream source(file.path());
    for (std::string line; file.is_regular_file() && std::getline(source, line);)
      if (line.starts_with("#include \""))
        EXPECT_TRUE(line.starts_with("#include \"engine/") ||
                    (name.starts_with("platform/") && line.starts_with("#include \"platform/")))
            << name << ": " << line;
    files += file.is_regular_file();
  }
  EXPECT_GT(files, 100);
}
