#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

/// What is known of one of the client's own pictures before it is loaded, in UI pixels.
struct PictureFacts {
  glm::vec2 size{0, 0};
  float left = 0, top = 0, right = 0, bottom = 0;  // the margins that are never stretched

  bool sliced() const { return left + top + right + bottom > 0; }
};
const std::map<std::string, PictureFacts, std::less<>>& PictureIndex();
/// None when there is no such picture.
const PictureFacts* FactsOf(std::string_view name);
/// Its file, rendered for a screen of 720, 1080, 1440 or 2160 lines.
std::string PictureFile(const std::string& name, int lines);
/// Which of them suits a screen: its own ones, or the next larger.
constexpr int PictureLines(int screenHeight) {
  for (const int lines : {720, 1080, 1440})
    if (screenHeight <= lines) return lines;
  return 2160;
}
