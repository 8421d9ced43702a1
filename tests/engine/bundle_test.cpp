#include "engine/base/device_clock.h"
#include "engine/network/download.h"
#include "rig/disk.h"
#include "rig/rig.h"

namespace {
const std::string url = "https://cdn.example/hats";
const std::string file =
    Bundle::Write({{"hat", Bundle::Kind::Picture, "png"},
                   {"coat", Bundle::Kind::Picture, Picture::BuiltIn("check-on")->Png()},
                   {"animated", Bundle::Kind::Template, "<object name='Feather'/>"}});
}  // namespace

TEST(Bundle, FindsPartsByNameAndKind) {
  Rig rig;
  Bundle bundle(file);
  EXPECT_TRUE(bundle.Contains("hat"));
  EXPECT_FALSE(bundle.Contains("shirt"));
  EXPECT_EQ(*bundle.Find("hat", Bundle::Kind::Picture), "png");
  EXPECT_EQ(bundle.Find("hat", Bundle::Kind::Template), nullptr);
  EXPECT_FALSE(bundle.LoadPicture("animated"));
  EXPECT_FALSE(bundle.LoadPicture("hat"));  // not a valid picture
  const Shared<Picture> coat = bundle.LoadPicture("coat");
  EXPECT_TRUE(coat);
  EXPECT_EQ(bundle.LoadPicture("coat"), coat);
  const TemplateRef animated = bundle.LoadTemplate("animated");
  EXPECT_EQ(Instantiate(animated, rig.world.root()).name, "Feather");
  bundle.Unload();
  EXPECT_FALSE(bundle.LoadTemplate("animated"));
  Instantiate(animated, rig.world.root());
  rig.ExpectErrors({"there is no template"});
  for (size_t length = 0; length < file.size(); ++length)
    EXPECT_ANY_THROW(Bundle(file.substr(0, length))) << length;
}

TEST(Assets, AreOnlyFoundInTheirFolder) {
  EXPECT_TRUE(FindTemplate("parts/button"));
  EXPECT_FALSE(FindTemplate("parts/nothing"));
  EXPECT_FALSE(FindTemplate("../templates/parts/button"));
}

TEST(Downloads, KeepBundlesUntilTheirVersionChangesOrTheyExpire) {
  Rig rig;
  DeviceClock::SetManually(1'700'000'000);
  const auto load = [&](int version) {
    const auto download = Downloads::Load(url, version);
    EXPECT_FALSE(download->isOver);
    rig.Frames(1);
    const bool asked = !rig.http.open.empty();
    if (asked) rig.http.Answer(200, file);
    rig.Frames(1);
    EXPECT_TRUE(download->bundle && download->bundle->Contains("hat"));
    return asked;
  };
  EXPECT_FALSE(Downloads::Has(url, 3));
  EXPECT_TRUE(load(3));
  EXPECT_TRUE(Downloads::Has(url, 3));
  EXPECT_FALSE(load(3));
  EXPECT_TRUE(load(4));
  EXPECT_FALSE(Downloads::Has(url, 3));
  Downloads::SetExpiry(100);
  EXPECT_FALSE(load(4));
  DeviceClock::SetManually(1'700'000'101);
  Downloads::SetExpiry(100);
  EXPECT_TRUE(load(4));
  Downloads::Clear();
  EXPECT_TRUE(load(4));
}

TEST(Downloads, ReturnNoOldVersionAfterAFailedWrite) {
  const Folder folder;
  Rig rig;
  Files::SetFolder(folder.path);
  const auto load = [&](int version, const std::string& name) {
    const auto download = Downloads::Load(url, version);
    rig.Frames(1);
    if (!rig.http.open.empty())
      rig.http.Answer(200, Bundle::Write({{name, Bundle::Kind::Picture, std::string(9000, 'x')}}));
    rig.Frames(1);
    return download->bundle && download->bundle->Contains(name);
  };
  EXPECT_TRUE(load(3, "old"));
  {
    const FullDisk full(1000);  // enough for the index, but not for the bundle
    EXPECT_TRUE(load(4, "new"));
  }
  rig.ExpectErrors({"cannot write"});
  EXPECT_TRUE(load(4, "new"));
}

TEST(Downloads, ReportWhyTheyFailed) {
  Rig rig;
  const struct {
    int status;
    std::string body, error;
  } cases[] = {{404, "", "status 404"}, {200, "<html>", "no bundle"}, {0, "", "no route"}};
  for (const auto& [status, body, error] : cases) {
    const auto download = Downloads::Load(url, 3);
    rig.Frames(1);
    if (status) rig.http.Answer(status, body);
    else rig.http.Fail(HttpState::Error, "no route");
    rig.Frames(1);
    EXPECT_TRUE(download->isOver && !download->bundle);
    EXPECT_EQ(download->progress, 1);
    EXPECT_EQ(download->error, error);
    EXPECT_FALSE(Downloads::Has(url, 3));
  }
  Downloads::Load(url, 3);  // the only reference is dropped at once
  rig.Frames(2);
  EXPECT_TRUE(rig.http.open.empty());
}
