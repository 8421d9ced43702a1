#include "platform/practice_dialogue.h"

#include "engine/input/input.h"
#include "engine/text/label.h"
#include "rig/rig.h"

TEST(PracticeDialogue, ReportsThePlayersAnswerOnce) {
  const std::pair<std::string, std::string> cases[] = {
      {"PayButton", "yes"}, {"CloseButton", "no"}, {"back", "no"}, {"", "no"}};
  for (const auto& [way, answer] : cases) {
    SCOPED_TRACE(way);
    Rig rig;
    std::string heard;
    struct : Tracked {
    } service;
    auto& dialogue =
        PracticeDialogue::Open("practice/StoreDialogue", {"120,000 chips", "USD 4.99"},
                               {&service, [&](bool agreed) { heard += agreed ? "yes" : "no"; }});
    EXPECT_EQ(dialogue.object().FindNearest("Price")->Get<Label>()->Text(), "USD 4.99");
    rig.Frames(2);
    if (way == "back") Input::Instance().KeyDown(Key::Back);
    else if (way.empty()) dialogue.object().Destroy();
    else rig.Tap(way);
    rig.Frames(2);
    EXPECT_EQ(heard, answer);
    EXPECT_FALSE(rig.world.FindObject("StoreDialogue"));
  }
}
