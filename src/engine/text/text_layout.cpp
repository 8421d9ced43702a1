#include "engine/text/text_layout.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "engine/text/fonts.h"

namespace {
constexpr int minFontSize = 8;

/// A text without its marks, and the places where another colour begins.
struct Marked {
  std::string text;
  std::vector<std::pair<size_t, Color>> colors;
  bool tinted = true;  // false: the colours already include the tint

  Color At(size_t place) const {
    const auto after = std::upper_bound(colors.begin(), colors.end(), place,
                                        [](size_t at, auto& color) { return at < color.first; });
    return std::prev(after)->second;
  }
};

Marked ReadMarks(const TextLayoutRequest& request) {
  Marked read;
  read.tinted = request.effect == TextEffect::None && request.text.find("[c]") == std::string::npos;
  Color tint = request.tint;
  tint.alpha = 255;  // alpha is always applied when the text is drawn
  if (read.tinted) tint = {};
  read.colors.emplace_back(0, tint);
  if (!request.marks) return read.text = request.text, read;

  std::vector<Color> pushed;
  bool own = false;
  std::string_view text = request.text;
  while (!text.empty()) {
    const size_t length = MarkLength(text);
    if (length == 0) {
      read.text += text[0];
      text.remove_prefix(1);
      continue;
    }
    const std::string mark(text.substr(1, length - 2));
    text.remove_prefix(length);
    if (mark == "c" || mark == "/c") own = mark == "c";
    else if (mark != "-") Parse(mark, pushed.emplace_back());
    else if (!pushed.empty()) pushed.pop_back();
    const Color color = pushed.empty() ? Color() : pushed.back();
    read.colors.emplace_back(read.text.size(), own ? color : color * tint);
  }
  return read;
}

using Line = std::pair<size_t, size_t>;  // the places where it begins and ends

/// Returns where the letter begins to which a byte belongs.
size_t LetterAt(const std::string& text, size_t at) {
  while (at > 0 && at < text.size() && (text[at] & 0xC0) == 0x80) --at;
  return at;
}
size_t AfterLetter(const std::string& text, size_t at) {
  do ++at;
  while (at < text.size() && (text[at] & 0xC0) == 0x80);
  return at;
}

/// Cuts a text at line breaks and, if a width is given, between words. Words that are longer than a
/// line are cut, too.
std::vector<Line> CutLines(const std::string& text, const Font& font, float width) {
  const auto fits = [&](size_t from, size_t to) {
    return TextWidth(text.substr(from, to - from), font) <= width;
  };
  /// Returns how far a line reaches, at least one letter. A long text is never measured as a whole.
  const auto findLineEnd = [&](size_t from, size_t end) {
    size_t inside = from, outside = end;
    for (size_t length = 64; inside < end; length *= 2) {
      const size_t to = from + length < end ? LetterAt(text, from + length) : end;
      if (!fits(from, to)) {
        outside = to;
        break;
      }
      inside = to;
    }
    for (size_t next; (next = AfterLetter(text, inside)) < outside;) {
      const size_t middle = std::max(LetterAt(text, (inside + outside) / 2), next);
      (fits(from, middle) ? inside : outside) = middle;
    }
    return inside > from || inside == end ? inside : AfterLetter(text, from);
  };
  /// Returns where the line that begins at a place ends.
  const auto endOfLine = [&](size_t from, size_t end) {
    if (width <= 0) return end;
    const size_t furthest = findLineEnd(from, end);
    const size_t blank = furthest < end ? text.rfind(' ', furthest) : text.npos;
    return blank != text.npos && blank > from ? blank : furthest;
  };
  std::vector<Line> lines;
  for (size_t from = 0; from <= text.size(); ++from) {
    const size_t end = std::min(text.find('\n', from), text.size());
    do {
      lines.emplace_back(from, endOfLine(from, end));
      from = lines.back().second;
      while (from < end && text[from] == ' ') ++from;
    } while (from < end);
  }
  return lines;
}

bool Fits(const std::string& text, const std::vector<Line>& lines, const Font& font,
          glm::vec2 box) {
  const float height = float(lines.size()) * LineHeight(font);
  return (lines.size() == 1 || box.y <= 0 || height <= box.y) &&
         std::all_of(lines.begin(), lines.end(), [&](const Line& line) {
           return TextWidth(text.substr(line.first, line.second - line.first), font) <= box.x;
         });
}

bool CutsWords(const std::string& text, const std::vector<Line>& lines) {
  return std::any_of(lines.begin(), lines.end() - 1, [&](const Line& line) {
    return text[line.second] != ' ' && text[line.second] != '\n';
  });
}

/// Reduces the font's size until the text fits into the box, and returns the lines. Words are only
/// cut if the type would have to get much smaller otherwise.
std::vector<Line> Shrink(const std::string& text, Font& font, glm::vec2 box) {
  const auto cut = [&] { return CutLines(text, font, box.y >= 2 * LineHeight(font) ? box.x : 0); };
  int fitting = font.size;
  std::vector<Line> lines = cut();
  if (!Fits(text, lines, font, box)) {
    fitting = minFontSize;
    for (int tooLarge = font.size; tooLarge - fitting > 1;) {
      font.size = (fitting + tooLarge) / 2;
      (Fits(text, cut(), font, box) ? fitting : tooLarge) = font.size;
    }
    font.size = fitting;
    lines = cut();
  }
  while (CutsWords(text, lines)) {
    if (--font.size < fitting * 3 / 4) {
      font.size = fitting;
      return cut();
    }
    lines = cut();
  }
  return lines;
}

/// Makes this line the text's last one, which ends in "…" after as many letters as fit.
void EndWithEllipsis(std::string& text, Line& line, const Font& font, float width) {
  constexpr const char* rest = "…";
  const auto fits = [&](size_t to) {
    return TextWidth(text.substr(line.first, to - line.first) + rest, font) <= width;
  };
  const size_t end = std::min(text.find('\n', line.first), text.size());
  size_t to = line.second;
  while (to < end && fits(AfterLetter(text, to))) to = AfterLetter(text, to);
  while (to > line.first && (!fits(to) || text[to - 1] == ' ')) to = LetterAt(text, to - 1);
  text.replace(to, text.npos, rest);
  line.second = text.size();
}

/// Divides a line into runs of one colour, or into words if it is justified to the width `spread`.
TextBlock::Line MakeLine(const Marked& marked, Line place, const Font& font, float spread) {
  TextBlock::Line line;
  line.from = place.first;
  const std::string whole = marked.text.substr(place.first, place.second - place.first);
  line.width = TextWidth(whole, font);
  const auto gaps = std::count(whole.begin(), whole.end(), ' ');
  const float gap = spread > 0 && gaps > 0 ? (spread - line.width) / float(gaps) : 0;
  float added = 0;
  for (size_t from = 0; from < whole.size();) {
    const Color color = marked.At(place.first + from);
    size_t to = from + 1;
    while (to < whole.size() && marked.At(place.first + to) == color &&
           (gap == 0 || whole[to - 1] != ' '))
      ++to;
    line.runs.push_back({whole.substr(from, to - from),
                         from == 0 ? 0 : TextWidth(whole.substr(0, from), font) + added, color});
    if (gap != 0 && whole[to - 1] == ' ') added += gap;
    from = to;
  }
  if (gap != 0) line.width = spread;
  return line;
}

TextBlock Make(const TextLayoutRequest& request) {
  TextBlock block;
  block.font = request.font;
  block.effect = request.effect;
  block.effectColor = request.effectColor;
  Marked marked = ReadMarks(request);
  block.tinted = marked.tinted;
  if (marked.text.empty()) return block;

  const Overflow overflow = request.box.x > 0 ? request.overflow : Overflow::Free;
  std::vector<Line> lines =
      overflow == Overflow::Shrink ? Shrink(marked.text, block.font, request.box)
      : overflow == Overflow::Free ? CutLines(marked.text, block.font, 0)
                                   : CutLines(marked.text, block.font, request.box.x);
  block.lineHeight = LineHeight(block.font);
  const auto fitting = size_t(std::max(request.box.y / block.lineHeight + 0.01f, 1.0f));
  if (overflow == Overflow::Cut && lines.size() > fitting) {
    lines.resize(fitting);
    EndWithEllipsis(marked.text, lines.back(), block.font, request.box.x);
  }
  for (const Line& line : lines) {
    const bool last = &line == &lines.back() || marked.text[line.second] == '\n';
    const bool spread = request.side == Alignment::Justified && !last;
    block.lines.push_back(MakeLine(marked, line, block.font, spread ? request.box.x : 0));
    block.width = std::max(block.width, block.lines.back().width);
    block.height += block.lineHeight;
  }
  for (TextBlock::Line& line : block.lines) {
    const float free = block.width - line.width;
    if (request.side == Alignment::Center) line.left = free / 2;
    if (request.side == Alignment::Right) line.left = free;
  }
  return block;
}

struct RequestHash {
  size_t operator()(const TextLayoutRequest& request) const {
    return std::hash<std::string>()(request.text) * 31 + size_t(request.font.size);
  }
};
constexpr size_t maxCachedLayouts = 1000;
std::unordered_map<TextLayoutRequest, std::shared_ptr<const TextBlock>, RequestHash> layoutCache;
}  // namespace

std::shared_ptr<const TextBlock> GetTextLayout(const TextLayoutRequest& request) {
  const auto known = layoutCache.find(request);
  if (known != layoutCache.end()) return known->second;
  if (layoutCache.size() == maxCachedLayouts)
    layoutCache.clear();  // labels keep the blocks that they show
  return layoutCache[request] = std::make_shared<const TextBlock>(Make(request));
}
void ForgetLayouts() { layoutCache.clear(); }
