#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

/// What is known about a built-in picture before it is loaded, in UI pixels.
struct PictureInfo {
  glm::vec2 size{0, 0};
  float left = 0, top = 0, right = 0, bottom = 0;  // the margins that are never stretched

  bool sliced() const { return left + top + right + bottom > 0; }
};
const std::map<std::string, PictureInfo, std::less<>>& PictureIndex();
/// Returns null if there is no such picture.
const PictureInfo* FindPictureInfo(std::string_view name);
/// Returns the path of a picture's file, rendered for a screen of 720, 1080, 1440 or 2160 lines.
std::string PictureFile(const std::string& name, int lines);
/// Returns which set of pictures suits a screen: the one for its height, or the next larger one.
constexpr int PictureLines(int screenHeight) {
  for (const int lines : {720, 1080, 1440})
    if (screenHeight <= lines) return lines;
  return 2160;
}
