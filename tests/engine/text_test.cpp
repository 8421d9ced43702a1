#include "engine/base/text.h"

#include <gtest/gtest.h>

TEST(Text, FormatsAndRoundsNumbers) {
  const std::pair<double, const char*> texts[] = {
      {1700000000000.25, "1700000000000.25"},       {2513.27, "2513.27"}, {0.1 + 0.2, "0.3"},
      {123456789012345678, "1.23456789012346E+17"}, {-0.0, "0"},          {5, "5"},
  };
  for (const auto& [number, text] : texts) EXPECT_EQ(NumberText(number), text);
  const std::pair<double, int64_t> rounded[] = {{0.5, 0},   {1.5, 2},  {2.5, 2},
                                                {-1.5, -2}, {2.51, 3}, {1e300, INT64_MAX}};
  for (const auto& [number, whole] : rounded) EXPECT_EQ(RoundToEven(number), whole);
}

TEST(Text, ChangesCaseInEveryAlphabetAndReplacesInvalidUtf8) {
  EXPECT_EQ(Upper("Zoé größer Жизнь"), "ZOÉ GRÖSSER ЖИЗНЬ");
  EXPECT_EQ(Lower("ÄÖÜ ЖИЗНЬ"), "äöü жизнь");
  // Truncated, overlong, a surrogate, beyond U+10FFFF.
  for (const char* broken : {"a\xC3", "a\xC0\xAF", "a\xED\xA0\x80", "a\xF4\x90\x80\x80"}) {
    EXPECT_FALSE(IsUtf8(broken));
    EXPECT_TRUE(IsUtf8(Lower(broken)));
    EXPECT_EQ(ToUtf32(broken).substr(0, 2), U"a\uFFFD");
  }
  EXPECT_EQ(ToUtf8(ToUtf32("é€😀")), "é€😀");
}

TEST(Text, MakesDigestsAndIds) {
  EXPECT_EQ(Md5(R"({"name":"Zo?B","cmdId":1)"
                "}#!%x&+?*"),
            "4F864789DFEF7F6CCA47A9DC2554DF01");
  const std::string guid = NewGuid();
  EXPECT_EQ(guid.size(), 36u);
  EXPECT_EQ(guid.find_first_not_of("0123456789abcdef-"), std::string::npos);
  EXPECT_NE(guid, NewGuid());
}

TEST(Text, MakesFileNamesAndAddressesSafe) {
  const std::pair<const char*, const char*> names[] = {
      {"https://cdn.example/img/promo_12.png", "promo_12.png"},
      {"https://cdn.example/a.png?size=2", "a.png?size=2"},
      {"https://cdn.example/..", nullptr},
      {"https://cdn.example/img/", nullptr},
      {"", nullptr},
      {"https://cdn.example/a\nb", nullptr},
  };
  for (const auto& [address, name] : names) {
    const std::string found = FileNameOfAddress(address);
    if (name) EXPECT_EQ(found, name);
    else EXPECT_EQ(found.find_first_not_of("0123456789ABCDEF"), std::string::npos) << address;
    EXPECT_EQ(PlainFileName(found), found);
  }
  EXPECT_EQ(PlainFileName(std::string(5000, 'a')).size(), 32u);
  EXPECT_EQ(SanitizeUrl(R"(http:\/\/127.0.0.1:8080\/hats)"), "http://127.0.0.1:8080/hats");
  for (const char* other : {"file:///etc/passwd", "javascript:alert(1)", "hats", ""})
    EXPECT_EQ(SanitizeUrl(other), "");
  EXPECT_EQ(UrlEncoded("{\"a\": \"é+&\"}"), "%7B%22a%22%3A%20%22%C3%A9%2B%26%22%7D");
}
