#include "core/font_cache.h"

#include "rig/rig.h"

TEST(FontCache, PreparesOneCharacterPerFontAndFrame) {
  Rig rig;
  std::string prepared;
  SetTextMeasurer({[&](const std::string& line, const Font& font) {
                     prepared += font.style == FontStyle::Bold ? "b" + line : line;
                     return 1.0f;
                   },
                   [](const Font&) { return 1.0f; }});
  SetTemplate(
      "templates/fonts",
      R"(<object><FontCache onlyNumbers="yes"/><FontCache size="40" fontStyle="Bold"/></object>)");
  rig.Make<FontCache>("fonts");
  EXPECT_EQ(prepared, "0ba");
  rig.Frames(2);
  EXPECT_EQ(prepared, "0ba1bb2bc");
  rig.Frames(200);
  EXPECT_EQ(prepared.size(), 10u + 2 * 95);
  SetTextMeasurer({});
}
