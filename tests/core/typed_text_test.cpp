#include "core/typed_text.h"

#include <gtest/gtest.h>

TEST(CleanEscapedText, DecodesEscapesAndRemovesControlCharacters) {
  const struct {
    std::string typed, shown;
    int lines = 1;
  } cases[] = {
      {"plain", "plain"},
      {R"(Zo\u00eb \x41\0611 \q\\)", R"(Zoë A11 q\)"},
      {R"(\ud83d\ude00)", "😀"},
      {R"(\ud83d alone)", R"(\ud83d alone)"},
      {R"(\ude00 alone)", R"(\ude00 alone)"},
      {R"(ends in \)", R"(ends in \)"},
      {R"(\u12)", R"(\u12)"},
      {R"(\cZ\c1)", R"(\cZ\c1)"},
      {"a\tb\x01\x7F", "a b"},
      {R"(one\ntwo\r\nthree)", "one two three"},
      {"one\ntwo\r\nthree\nfour", "one\ntwo\nthree four", 3},
      {std::string(500, 'x'), std::string(400, 'x')},
      {"broken \xFF", "broken \uFFFD"},
  };
  for (const auto& [typed, shown, lines] : cases) EXPECT_EQ(CleanEscapedText(typed, lines), shown);
  EXPECT_EQ(CleanText(R"(a\nb)"), R"(a\nb)");
  EXPECT_EQ(CleanEscapedName("one\ntwo" + std::string(100'000, 'x')),
            "one two" + std::string(33, 'x'));
}
