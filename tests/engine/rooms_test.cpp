#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/data/assets.h"

/// The build gives each layer a folder with all that it may include. This finds the headers that
/// reach further, which it doesn't as long as no source of their layer includes them.
TEST(Layers, KnowNothingOfWhatLiesAboveThem) {
  namespace fs = std::filesystem;
  for (const char* layer : {"engine", "platform", "base", "rooms"}) {
    const fs::path folders = AssetPath("../layers/" + std::string(layer));
    int files = 0;
    for (const auto& file : fs::recursive_directory_iterator(
             folders, fs::directory_options::follow_directory_symlink)) {
      if (!file.is_regular_file()) continue;
      ++files;
      std::ifstream source(file.path());
      for (std::string line; std::getline(source, line);)
        if (line.starts_with("#include \""))
          EXPECT_TRUE(fs::exists(folders / line.substr(10, line.size() - 11)))
              << layer << ", " << file.path() << ": " << line;
    }
    EXPECT_GT(files, 100);
  }
}
