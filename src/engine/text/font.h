#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/styles.h"

enum class FontStyle { Normal, Bold, Italic, BoldItalic };
enum class Alignment { Automatic, Left, Center, Right, Justified };
enum class TextEffect { None, Shadow, Outline };

struct Font {
  std::string face = "lato/Lato-Medium";  // a file of the installed fonts
  int size = 28;                          // in UI pixels
  FontStyle style = FontStyle::Normal;

  bool operator==(const Font&) const = default;
};

/// The text without its colour marks: [RRGGBB], [RRGGBBAA], [-], [c], [/c].
std::string StripMarks(std::string_view text);

/// The width of a line without marks, in whole UI pixels, the same on every screen.
float TextWidth(const std::string& line, const Font& font);
float LineHeight(const Font& font);
/// Makes a character ready to be drawn without delay.
void PrepareCharacter(const std::string& character, const Font& font);

/// Measures in place of the real fonts, until it is set to none.
struct TextMeasurer {
  std::function<float(const std::string& line, const Font& font)> width;
  std::function<float(const Font& font)> height;  // of a line
};
void SetTextMeasurer(TextMeasurer measurer);
/// How many texts were measured so far.
long MeasureCount();

/// A text cut into lines and into runs of one colour, ready to be drawn.
struct TextBlock {
  struct Run {
    std::string text;
    float left;  // in the line, in UI pixels
    Color color;
  };
  struct Line {
    std::vector<Run> runs;
    size_t from = 0;  // where it begins in the text without its marks
    float left = 0, width = 0;
  };
  Font font;
  std::vector<Line> lines;
  float width = 0, height = 0;
  float lineHeight = 0;
  TextEffect effect = TextEffect::None;
  Color effectColor;
  bool tinted = true;  // or its colours hold as they stand
};
