#include "core/typed_text.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/text/font.h"

namespace {
constexpr size_t maxTextLetters = 400, maxNameLetters = 40;

bool IsHighSurrogate(char32_t letter) { return letter >= 0xD800 && letter < 0xDC00; }
bool IsLowSurrogate(char32_t letter) { return letter >= 0xDC00 && letter < 0xE000; }
bool IsBreak(char32_t letter) {
  return letter == '\n' || letter == '\r' || letter == 0x85 || letter == 0x2028 || letter == 0x2029;
}
bool IsControl(char32_t letter) { return letter < 0x20 || (letter >= 0x7F && letter < 0xA0); }

/// Decodes the escapes of a text one by one.
class Escapes {
 public:
  explicit Escapes(std::u32string text) : rest_(text), text_(std::move(text)) {}

  std::optional<std::u32string> Decode() {
    std::u32string done;
    rest_ = text_;
    while (!rest_.empty()) {
      const std::optional<char32_t> letter = Next();
      if (!letter) return {};
      if (!done.empty() && IsHighSurrogate(done.back()) && IsLowSurrogate(*letter))
        done.back() = 0x10000 + ((done.back() - 0xD800) << 10) + (*letter - 0xDC00);
      else done += *letter;
    }
    const auto isHalf = [](char32_t letter) {
      return IsHighSurrogate(letter) || IsLowSurrogate(letter);
    };
    if (std::ranges::any_of(done, isHalf)) return {};
    return done;
  }

 private:
  char32_t ReadLetter() {
    const char32_t letter = rest_[0];
    rest_.remove_prefix(1);
    return letter;
  }
  std::optional<char32_t> Next() {
    const char32_t letter = ReadLetter();
    if (letter != '\\') return letter;
    if (rest_.empty()) return {};
    const char32_t kind = ReadLetter();
    static constexpr std::u32string_view names = U"abtnvfre", codes = U"\a\b\t\n\v\f\r\x1B";
    if (const size_t place = names.find(kind); place != names.npos) return codes[place];
    if (kind == '0') return Number(8, 0, 2);
    if (kind == 'x') return Number(16, 2, 2);
    if (kind == 'u') return Number(16, 4, 4);
    if (kind != 'c') return kind;
    if (rest_.empty() || rest_[0] < 64 || rest_[0] > 95) return {};
    return ReadLetter() - 64;
  }
  /// Reads a number of `minCount` to `maxCount` digits.
  std::optional<char32_t> Number(int base, int minCount, int maxCount) {
    char32_t number = 0;
    int count = 0;
    for (; count < maxCount && !rest_.empty(); ++count) {
      const int digit = DigitOf(rest_[0]);
      if (digit < 0 || digit >= base) break;
      number = number * char32_t(base) + char32_t(digit);
      ReadLetter();
    }
    return count < minCount ? std::nullopt : std::optional(number);
  }
  static int DigitOf(char32_t letter) {
    static constexpr std::u32string_view digits = U"0123456789abcdef", large = U"0123456789ABCDEF";
    return int(std::min(digits.find(letter), large.find(letter)));
  }

  std::u32string_view rest_;
  const std::u32string text_;
};

std::string CleanAndCut(std::string_view text, int lines, size_t maxCount) {
  std::u32string shown;
  char32_t before = 0;
  for (const char32_t letter : ToUtf32(text)) {
    const bool isSecondHalf = before == '\r' && letter == '\n';
    before = letter;
    if (shown.size() == maxCount) break;
    if (isSecondHalf) continue;
    if (IsBreak(letter)) shown += --lines > 0 ? U'\n' : U' ';
    else if (letter == '\t') shown += U' ';
    else if (!IsControl(letter)) shown += letter;
  }
  return ToUtf8(shown);
}
}  // namespace

std::optional<std::string> DecodeEscapes(std::string_view text) {
  if (text.find('\\') == text.npos) return std::string(text);
  const std::optional<std::u32string> undone = Escapes(ToUtf32(text)).Decode();
  return undone ? std::optional(ToUtf8(*undone)) : std::nullopt;
}

std::string CleanEscapedText(std::string_view text, int lines) {
  return CleanText(DecodeEscapes(text).value_or(std::string(text)), lines);
}
std::string CleanText(std::string_view text, int lines) {
  return CleanAndCut(text, lines, maxTextLetters);
}
std::string CleanEscapedName(std::string_view text) {
  return CleanName(DecodeEscapes(text).value_or(std::string(text)));
}
std::string CleanName(std::string_view text) { return CleanAndCut(text, 1, maxNameLetters); }
std::string CleanForChat(std::string_view text) {
  return WithOwnDirection(StripMarks(CleanText(text)));
}
