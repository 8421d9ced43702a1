#include "engine/base/text.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <clocale>
#include <cwctype>
#include <stdexcept>

#include "engine/base/parse.h"

namespace {
constexpr char32_t unknownLetter = 0xFFFD;
constexpr size_t longestFileName = 100;

/// Returns the length in bytes of the first letter; 0 if the text doesn't begin with valid UTF-8.
size_t FirstLetterLength(std::string_view text) {
  const uint8_t first = uint8_t(text[0]);
  if (first < 0x80) return 1;
  const size_t length = first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
  if (length == 0 || first > 0xF4 || text.size() < length) return 0;
  for (size_t i = 1; i < length; ++i)
    if ((text[i] & 0xC0) != 0x80) return 0;
  // Overlong encodings, surrogates and values above U+10FFFF are invalid.
  const uint8_t second = uint8_t(text[1]);
  const bool isLetter = (first != 0xE0 || second >= 0xA0) && (first != 0xED || second < 0xA0) &&
                        (first != 0xF0 || second >= 0x90) && (first != 0xF4 || second < 0x90);
  return isLetter ? length : 0;
}

/// Returns a locale that knows the letters of all scripts, whatever the device's language; null if
/// the system lacks it.
locale_t UnicodeLocale() {
  static const locale_t all = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return all;
}
std::string MapCharacters(std::string_view text, wint_t (*change)(wint_t, locale_t)) {
  std::u32string letters = ToUtf32(text);
  if (const locale_t all = UnicodeLocale())
    for (char32_t& letter : letters) letter = char32_t(change(wint_t(letter), all));
  return ToUtf8(letters);
}
}  // namespace

int64_t RoundToEven(double number) { return Saturated<int64_t>(std::nearbyint(number)); }

std::string NumberText(double number) {
  return fmt::format("{:.15G}", number == 0 ? 0 : number);  // no "-0"
}

std::u32string ToUtf32(std::string_view text) {
  std::u32string letters;
  letters.reserve(text.size());
  while (!text.empty()) {
    const size_t length = FirstLetterLength(text);
    char32_t letter = length < 2 ? uint8_t(text[0]) : uint8_t(text[0]) & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) letter = letter << 6 | (text[i] & 0x3F);
    letters += length == 0 ? unknownLetter : letter;
    text.remove_prefix(std::max<size_t>(length, 1));
  }
  return letters;
}
bool IsUtf8(std::string_view text) {
  while (!text.empty()) {
    const size_t length = FirstLetterLength(text);
    if (length == 0) return false;
    text.remove_prefix(length);
  }
  return true;
}

std::string ToUtf8(std::u32string_view letters) {
  std::string text;
  for (const char32_t letter : letters) {
    const int more = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    static const uint8_t marks[] = {0, 0xC0, 0xE0, 0xF0};
    text += char(marks[more] | letter >> (6 * more));
    for (int i = more; i-- > 0;) text += char(0x80 | (letter >> (6 * i) & 0x3F));
  }
  return text;
}

bool IsLetterOrDigit(char32_t letter) {
  const locale_t all = UnicodeLocale();
  return all ? iswalnum_l(wint_t(letter), all) != 0 : letter >= 0x80 || std::isalnum(int(letter));
}
std::string Upper(std::string_view text) {
  std::string upper = MapCharacters(text, towupper_l);
  // "ß" has no capital letter. "SS" replaces it and takes two bytes as well.
  for (size_t at = 0; (at = upper.find("ß", at)) != upper.npos;) upper.replace(at, 2, "SS");
  return upper;
}
std::string Lower(std::string_view text) { return MapCharacters(text, towlower_l); }

std::string Md5(std::string_view bytes) {
  static const EVP_MD* const kind = EVP_MD_fetch(nullptr, "MD5", nullptr);  // a slow search
  uint8_t digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr))
    throw std::runtime_error("this system has no MD5");
  return fmt::format("{:02X}", fmt::join(digest, digest + size, ""));
}
std::string RandomHex(int digits) {
  std::string text;
  while (int(text.size()) < digits) {
    uint8_t byte;
    if (RAND_bytes(&byte, 1) != 1)
      throw std::runtime_error("the system provides no random numbers");
    text += fmt::format("{:02x}", byte);
  }
  text.resize(size_t(digits));
  return text;
}
std::string NewGuid() {
  std::string text = RandomHex(32);
  text[12] = '4';  // version 4: random digits
  text[16] = "89ab"[text[16] % 4];
  for (const size_t place : {20, 16, 12, 8}) text.insert(place, 1, '-');
  return text;
}

std::string UrlEncoded(std::string_view text) {
  std::string encoded;
  for (const char letter : text) {
    const bool isPlain = (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') ||
                         (letter >= 'a' && letter <= 'z') ||
                         std::string_view("-._~").find(letter) != std::string_view::npos;
    if (isPlain) encoded += letter;
    else encoded += fmt::format("%{:02X}", uint8_t(letter));
  }
  return encoded;
}

std::string WithoutBackslashes(std::string text) {
  std::erase(text, '\\');
  return text;
}
std::string SanitizeUrl(std::string_view text) {
  const std::string address = WithoutBackslashes(std::string(text));
  const std::string scheme = Lower(address.substr(0, address.find(':')));
  return scheme == "http" || scheme == "https" ? address : "";
}
std::string PlainFileName(std::string_view text) {
  const bool isPlain = !text.empty() && text.size() <= longestFileName && text.front() != '.' &&
                       std::ranges::none_of(text, [](char letter) {
                         return uint8_t(letter) < 0x20 || letter == '/' || letter == '\\';
                       });
  return std::string(isPlain ? text : Md5(text));
}
std::string FileNameOfAddress(std::string_view address) {
  const std::string_view name = address.substr(address.rfind('/') + 1);
  return PlainFileName(name.empty() ? address : name);
}
