#include "engine/drawing/widget.h"
#include "profile/person_picture.h"
#include "rig/rig.h"

namespace {
struct Pictures : testing::Test {
  Rig rig;
  PersonPicture& person = rig.Make<PersonPicture>("parts/person");
  const SpriteRenderer& shown = person.object().Require<SpriteRenderer>();
  const std::string face = Picture::BuiltIn("portrait-1")->Png();
  std::string heard;

  Pictures() {
    person.OnLoaded.Add(&rig, [this](bool found) { heard += found ? "+" : "-"; });
  }
  /// Returns the name of the client's own picture on display, or the width of a loaded one.
  std::string Seen() const {
    return shown.content ? std::to_string(shown.content->width()) : shown.picture;
  }
  void Answer(int status, const std::string& body) {
    rig.http.Answer(status, body);
    rig.Frames(3);
  }
};
}  // namespace

TEST_F(Pictures, FallBackFromTheAddressToTheHatToANeutralHat) {
  EXPECT_EQ(Seen(), "small-hat");
  person.Show("", 110);
  EXPECT_EQ(Seen(), "ex_assets/Hats/110");
  person.Show("file:///etc/passwd", 5'000'000'000);
  EXPECT_EQ(Seen(), "small-hat");
  EXPECT_TRUE(rig.http.open.empty());

  person.Show(R"(http:\/\/a.example\/1\/face)", 110);
  EXPECT_EQ(Seen(), "ex_assets/Hats/110");
  Answer(200, face);
  EXPECT_EQ(Seen(), "192");
  EXPECT_FLOAT_EQ(shown.ShownSize().x * shown.object().pose.scale.x, person.object().size().x);
  person.Show("http://a.example/2/face", 111);  // ends like the other address
  Answer(404, "");
  EXPECT_EQ(Seen(), "ex_assets/Hats/111");
  person.Show("http://a.example/1/face", 111);  // stored
  EXPECT_EQ(Seen(), "192");
  EXPECT_EQ(heard, "+-+");
}

TEST_F(Pictures, AreIgnoredWhenTheyArriveLate) {
  person.Show("http://a.example/1", 110);
  person.Show("", 111);
  Answer(200, face);
  EXPECT_EQ(Seen(), "ex_assets/Hats/111");
  EXPECT_EQ(heard, "");
}
