#include "core/font_cache.h"

#include "engine/scene/class_table.h"

template class ClassTable<FontCache, Field<&FontCache::theFont>, Field<&FontCache::size>,
                          Field<&FontCache::fontStyle>, Field<&FontCache::onlyNumbers>>;

namespace {
constexpr std::string_view kPrecacheFontNumbersString = "0123456789";
constexpr std::string_view kPrecacheFontGlyphsString =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"
    "!@#$%^&*()-_+=~`[]{}|\\:;\"'<>,.?/ ";
}  // namespace

Routine FontCache::PrecacheFontGlyphs() {
  for (const char glyph : onlyNumbers ? kPrecacheFontNumbersString : kPrecacheFontGlyphsString) {
    PrepareCharacter(std::string(1, glyph), {theFont, size, fontStyle});
    co_await NextFrame();
  }
}
