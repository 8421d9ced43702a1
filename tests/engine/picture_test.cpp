#include "engine/drawing/picture.h"

#include <gtest/gtest.h>

TEST(Pictures, AreReadFromBytesOrRefused) {
  const std::string png = Picture::BuiltIn("check-on")->Png();
  const Shared<Picture> read = Picture::Decode(png);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width(), Picture::BuiltIn("check-on")->width());

  std::string huge = png, empty = png;
  huge.replace(16, 4, {0x7F, 0, 0, 0});  // its width
  empty.replace(16, 4, {0, 0, 0, 0});
  const std::string jpeg{"\xFF\xD8\xFF\xC0\0\x11\x08\x7F\xFF\x7F\xFF\x03", 12};
  for (const std::string& bytes :
       {std::string(), std::string("GIF89a"), png.substr(0, 20), png.substr(0, png.size() / 2),
        huge, empty, jpeg, jpeg.substr(0, 6), std::string("\xFF\xD8\xFF\xE0\0\0", 6)})
    EXPECT_FALSE(Picture::Decode(bytes)) << bytes.size();
  EXPECT_FALSE(Picture::BuiltIn("../../secret"));
}

TEST(Pictures, AreFoundByPrefixInOrder) {
  EXPECT_EQ(PictureNames("check-"), (std::vector<std::string>{"check-off", "check-on"}));
  EXPECT_TRUE(PictureNames("no such").empty());
}
