#include "engine/drawing/picture.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include "engine/drawing/screen.h"

TEST(Pictures, AreDecodedOnlyIfValid) {
  const std::string png = Picture::BuiltIn("check-on")->Png();
  const Shared<Picture> read = Picture::Decode(png);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width(), Picture::BuiltIn("check-on")->width());

  std::string huge = png, empty = png;
  huge.replace(16, 4, {0x7F, 0, 0, 0});  // its width
  empty.replace(16, 4, {0, 0, 0, 0});
  const std::string jpeg{"\xFF\xD8\xFF\xC0\0\x11\x08\x7F\xFF\x7F\xFF\x03", 12};
  for (const std::string& bytes :
       {std::string(), std::string("GIF89a"), png.substr(0, 20), huge, empty, jpeg,
        jpeg.substr(0, 6), std::string("\xFF\xD8\xFF\xE0\0\0", 6)})
    EXPECT_FALSE(Picture::Decode(bytes)) << bytes.size();
  EXPECT_FALSE(Picture::BuiltIn("../../secret"));
}

TEST(Pictures, AreRejectedIfTruncated) {
  const Shared<Picture> picture = Picture::BuiltIn("check-on");
  std::string jpeg(100'000, '\0');
  SDL_RWops* file = SDL_RWFromMem(jpeg.data(), int(jpeg.size()));
  ASSERT_EQ(IMG_SaveJPG_RW(&picture->pixels(), file, 0, 80), 0);
  jpeg.resize(size_t(SDL_RWtell(file)));
  SDL_RWclose(file);
  for (const std::string& whole : {picture->Png(), jpeg}) {
    EXPECT_TRUE(Picture::Decode(whole));
    for (size_t length = 0; length < whole.size(); ++length)
      EXPECT_FALSE(Picture::Decode(whole.substr(0, length))) << length;
  }
}

TEST(Pictures, BuiltInOnesAreSharedAndFitTheScreen) {
  const MemoryScreen small(1280, 720);
  const Shared<Picture> picture = Picture::BuiltIn("check-on");
  EXPECT_EQ(picture, Picture::BuiltIn("check-on"));
  EXPECT_EQ(picture->width(), 44);
  EXPECT_EQ(picture->size().x, 66);
  const MemoryScreen large(1920, 1080);
  EXPECT_EQ(Picture::BuiltIn("check-on")->width(), 66);
}

TEST(Pictures, AreListedByPrefix) {
  EXPECT_EQ(PictureNames("check-"), (std::vector<std::string>{"check-off", "check-on"}));
  EXPECT_TRUE(PictureNames("no such").empty());
}
