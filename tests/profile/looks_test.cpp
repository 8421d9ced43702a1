#include "engine/drawing/widget.h"
#include "engine/text/label.h"
#include "net/external_communicator.h"
#include "net/item_service.h"
#include "profile/character_component.h"
#include "profile/person_picture.h"
#include "profile/trophies_component.h"
#include "rig/rig.h"
#include "shop/hat_component.h"
#include "shop/shop_controller.h"

namespace {
/// A client that knows two hats, the second of which is animated, a shirt and a pin.
class LooksTest : public testing::Test {
 protected:
  LooksTest() {
    ShopController::Instance().Init();
    ExternalCommunicator::Instance().itemService().OnItemDataRecieved(Json::Parse(R"({"itemList":[
        {"itemId":1,"image":101},{"itemId":2,"image":108,"animatedAssetIdentifier":"hat_108"},
        {"itemId":3,"shirtColor":"102030"},{"itemId":4,"image":601}]})"));
  }
  /// Returns the picture that a part shows, "" if it is hidden.
  static std::string PictureOf(const Component& whole, const char* part) {
    const Object& object = *whole.object().FindNearest(part);
    return object.Active() ? object.Require<SpriteRenderer>().picture : "";
  }

  Rig rig;
};
}  // namespace

TEST_F(LooksTest, FiguresWearWhatThePlayerHasChosen) {
  auto& figure = rig.Make<CharacterComponent>("pokerroom/objects/Character");
  const auto isShown = [&](const char* part) {
    return figure.object().FindNearest(part)->Active();
  };
  figure.InitCharacter(0, "", 0, 0, -1, true);
  EXPECT_TRUE(isShown("ArmsDealer"));

  figure.InitCharacter(0, "female", 1, 3, 4);
  EXPECT_EQ(PictureOf(figure, "Hat"), "ex_assets/Hats/101");
  EXPECT_EQ(PictureOf(figure, "Pin"), "ex_assets/Buttons/601");
  EXPECT_EQ(PictureOf(figure, "Body"), "figure/torso");
  EXPECT_EQ(figure.object().FindNearest("Body")->Require<SpriteRenderer>().color,
            (Color{0x10, 0x20, 0x30}));
  EXPECT_TRUE(isShown("ArmsFemale"));
  EXPECT_FALSE(isShown("ArmsDealer"));

  figure.UpdateCharacter(2, 3, -1);
  EXPECT_TRUE(figure.object().GetBelow<HatComponent>()) << "this hat is animated";
  EXPECT_EQ(PictureOf(figure, "Hat") + PictureOf(figure, "Pin"), "");
  figure.UpdateCharacter(1, 3, -1);
  rig.Frames(1);
  EXPECT_EQ(PictureOf(figure, "Hat"), "ex_assets/Hats/101");
  EXPECT_FALSE(figure.object().GetBelow<HatComponent>());
}

TEST_F(LooksTest, PlayersWithoutAPictureAreShownByTheirHat) {
  auto& person = rig.Make<PersonPicture>("parts/person");
  person.Show("", 1);
  EXPECT_EQ(PictureOf(person, "Picture"), "ex_assets/Hats/101");
  person.Show("", 999);
  EXPECT_EQ(PictureOf(person, "Picture"), "small-hat");
}

TEST_F(LooksTest, TrophiesShowTheirKindAndNumber) {
  auto& trophies = rig.Make<TrophiesComponent>("popups/ProfileMenu");
  trophies.Init(Json::Object({{"SILVER", 3}, {"GOLD", "1"}}));
  std::string shown;
  for (const Ref<TrophyComponent>& trophy : trophies.object().GetAllBelow<TrophyComponent>())
    if (const Label& amount = trophy->object().Require<Label>(); amount.object().Active())
      shown += trophy->object().Require<Sprite>().picture + " " + amount.Text() + " ";
  EXPECT_EQ(shown, "trophy02 3x trophy03 1x ");
}
