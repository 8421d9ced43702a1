#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/data/assets.h"

/// The build gives each layer a folder with everything that it may include. This test also finds
/// wrong includes in headers that no source of their layer uses, which the build can't notice.
TEST(Layers, IncludeNothingFromHigherLayers) {
  namespace fs = std::filesystem;
  std::vector<fs::path> layers;
  for (const auto& layer : fs::directory_iterator(AssetPath("../layers")))
    layers.push_back(layer.path());
  std::ranges::sort(layers, {}, [](const fs::path& layer) {
    return std::distance(fs::directory_iterator(layer), {});
  });
  std::set<fs::path> seen;  // folders that were checked in their own layer
  int files = 0;
  for (const fs::path& layer : layers)
    for (const auto& folder : fs::directory_iterator(layer)) {
      if (!seen.insert(folder.path().filename()).second) continue;
      for (const auto& file : fs::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        ++files;
        std::ifstream source(file.path());
        for (std::string line; std::getline(source, line);)
          if (line.starts_with("#include \""))
            EXPECT_TRUE(fs::exists(layer / line.substr(10, line.size() - 11)))
                << file.path() << ": " << line;
      }
    }
  EXPECT_GT(files, 500);
}
