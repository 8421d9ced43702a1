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
/// Its file, rendered for a screen of 720 or 1080 lines.
std::string PictureFile(const std::string& name, int lines);
/// Which of the two suits a screen.
constexpr int PictureLines(int screenHeight) { return screenHeight <= 720 ? 720 : 1080; }
