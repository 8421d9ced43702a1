#include "engine/drawing/particle_emitter.h"

#include "engine/drawing/canvas.h"
#include "engine/drawing/screen.h"
#include "rig/rig.h"

namespace {
class EmitterTest : public testing::Test {
 protected:
  ParticleEmitter& Make(const std::string& attributes) {
    SetTemplate("templates/sparks", "<object layer='TopBar' w='40' h='20'><ParticleEmitter " +
                                        attributes + " pictures='star; hat'/></object>");
    auto& emitter =
        *Instantiate("sparks", CreateRoot(Layer::TopBar).root.object()).Get<ParticleEmitter>();
    rig.Frames(1);
    return emitter;
  }
  size_t Flying() {
    screen.Draw();
    return screen.canvas().quadCount();
  }

  Rig rig;
  MemoryScreen screen{1280, 720};
};

TEST_F(EmitterTest, PlaysUntilTheLastParticleIsGone) {
  ParticleEmitter& emitter = Make("burst='5' rate='10' seconds='1' life='0.5' speed='0 100'");
  EXPECT_FALSE(emitter.playing());
  emitter.Play();
  EXPECT_EQ(Flying(), 5u);
  rig.Seconds(0.45);
  EXPECT_EQ(Flying(), 9u);
  rig.Seconds(0.5);
  EXPECT_EQ(Flying(), 5u);  // those of the last half second
  rig.Seconds(0.5);
  EXPECT_TRUE(emitter.playing());
  rig.Seconds(0.1);
  EXPECT_FALSE(emitter.playing());
  EXPECT_EQ(Flying(), 0u);
}

TEST_F(EmitterTest, StopLetsParticlesFinishAndClearRemovesThem) {
  ParticleEmitter& emitter = Make("rate='20' life='1' plays='yes'");
  rig.Seconds(2);
  EXPECT_NEAR(double(Flying()), 20, 1);
  emitter.Stop();
  rig.Seconds(0.5);
  EXPECT_NEAR(double(Flying()), 10, 1);
  EXPECT_TRUE(emitter.playing());
  emitter.Clear();
  EXPECT_FALSE(emitter.playing());
  emitter.emits = false;
  emitter.Play();
  rig.Seconds(1);
  EXPECT_EQ(Flying(), 0u);
  emitter.emits = true;
  rig.Seconds(0.5);
  EXPECT_NEAR(double(Flying()), 10, 1);
}

TEST_F(EmitterTest, MovesParticlesWithItsOwnRandomNumbers) {
  Random::Seed(7);
  const int next = Random::NextInt(0, 1'000'000);
  Random::Seed(7);
  ParticleEmitter& emitter =
      Make("burst='200' life='2' speed='100' degrees='90' spread='0' gravity='50' sizes='1; 0'");
  emitter.object().SetSize({0, 0});
  emitter.Play();
  rig.Seconds(1);
  EXPECT_EQ(Random::NextInt(0, 1'000'000), next);
  screen.Draw();
  // After one second they have risen by 100 and fallen by 25, and have half their size.
  const SDL_Surface& pixels = screen.pixels();
  const auto lit = [&](int up) {
    return static_cast<const uint32_t*>(
               pixels.pixels)[(360 - up * 2 / 3) * pixels.pitch / 4 + 640] != 0xFF000000;
  };
  EXPECT_TRUE(lit(75));
  EXPECT_FALSE(lit(30) || lit(120));
}
}  // namespace
