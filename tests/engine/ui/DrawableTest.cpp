/*
 * Draws pictures, particles and developer windows on the sample screen and checks single pixels of
 * the result. Each call of Shown runs one more frame, so a change made before it is in the
 * picture, and time moves on as well. Image rows count from the top, with the middle of the screen
 * at (320, 568).
 */
#include "engine/input/Input.h"
#include "engine/screen/Drawable.h"
#include "engine/screen/Gui.h"
#include "engine/screen/PlainPicture.h"
#include "engine/ui/ParticleEffect.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

using DrawableTest = SampleScreen;

TEST_F(DrawableTest, AQueueNumberSortsItAmongThePanels) {
  // In pixels, this sprite spans x from 270 to 370 and the window's from 370 to 470. The picture,
  // 300 wide, spans 170 to 470 and so lies across both.
  AddSprite(main, "red", {}, 100, 100);
  SceneObject* window = SceneObject::Create("Window", root);
  Panel& above = window->Add<Panel>();
  above.SetDepth(1);
  AddSprite(window, "red", {100, 0}, 100, 100);
  PlainPicture& picture = SceneObject::Create("Plain", root)->Add<PlainPicture>();
  picture.width = 300;
  picture.SetTexture(std::make_shared<Texture>(Image(1, 1, {0, 0, 200, 255})));
  EXPECT_EQ(picture.WorldBounds().Size(), (Vector3{300, 100, 0}));

  // Neither the sprites nor the background have a blue of 200, so that value can only come from
  // the picture.
  const auto covers = [&](int x) { return Shown().At(x, 568).b == 200; };
  picture.SetQueue(panel.StartingQueue());
  EXPECT_TRUE(covers(300));
  EXPECT_FALSE(covers(420));
  picture.SetQueue(above.StartingQueue());
  EXPECT_TRUE(covers(420));
  // One below the panel's first number puts the picture behind the panel's own sprite.
  picture.SetQueue(panel.StartingQueue() - 1);
  EXPECT_FALSE(covers(300));
  picture.SetEnabled(false);
  // At 200 no sprite is in the way, so only disabling the picture explains its absence.
  EXPECT_FALSE(covers(200));
}

TEST_F(DrawableTest, ParticlesFlyAndVanish) {
  ParticleEffect& effect = SceneObject::Create("Effect", root)->Add<ParticleEffect>();
  effect.SetTexture(Texture::White());
  effect.startColour = {1, 0.6f, 0.2f, 1};
  effect.loops = false;
  effect.duration = 0.2f;
  effect.burst = 40;
  effect.Play();
  Frame::Run(1.0 / 60, 20);
  SavePicture("particles", Shown());
  // A third of a second has passed, more than the duration of 0.2, but the effect counts as
  // playing while its particles live.
  EXPECT_TRUE(effect.IsPlaying());
  Frame::Run(1.0 / 60, 70);
  EXPECT_FALSE(effect.IsPlaying());
  EXPECT_EQ(Shown().At(320, 568), (Colour32{40, 50, 60, 255}));
}

TEST_F(DrawableTest, ASpriteComesAfterItsDelayTurnedAndRightOverItsPanel) {
  panel.SetDepth(1);
  SceneObject::Create("Below", root)->Add<Panel>();
  AddSprite(main, "green", {}, 400, 400);
  ParticleEffect& effect = SceneObject::Create("Effect", main)->Add<ParticleEffect>();
  effect.followsPanel = true;
  effect.atlas = &atlas;
  effect.spriteName = "red";
  effect.SetAdditive(false);
  effect.delay = 0.1f;
  effect.burst = 1;
  effect.perSecond = effect.speed = effect.spread = effect.fadeOut = 0;
  effect.radius = 100;
  effect.startSize = effect.endSize = 80;
  effect.turn = 90;
  effect.Play();
  // One frame has passed, less than the delay of 0.1 seconds, so the green sprite is still
  // uncovered.
  EXPECT_EQ(Shown().At(320, 468), (Colour32{40, 160, 60, 255}));
  Frame::Run(1.0 / 60, 7);
  const Image& shown = Shown();
  EXPECT_EQ(shown.At(320, 468), (Colour32{200, 40, 40, 255}));
  // The particle is centred on (320, 468) and 80 wide, twice the size of the picture, so the light
  // corner measures 20. A quarter turn anticlockwise brings it to x 280 to 300 and y 488 to 508.
  EXPECT_EQ(shown.At(290, 498), (Colour32{255, 220, 180, 255})) << "the light corner, now below";
}

// OnGui describes the whole window anew each time and keeps nothing itself, so text, count and
// switch live in the members. The controls change them by reference or, like the button, by what
// they return.
class RoomWindow : public GuiWindow {
 public:
  void OnGui() override {
    Gui::Box({10, 10, 400, 200}, "rooms");
    Gui::BeginRow();
    Gui::Label("Room:");
    Gui::TextField(name, 120);
    made += Gui::Button("作成");
    Gui::EndRow();
    Gui::Toggle(shows, "Log");
    if (shows) Gui::Label("a line");
    Gui::Button(".", 1, 1);
  }
  std::string name = "部屋";
  int made = 0;
  bool shows = false;
};

TEST_F(DrawableTest, DeveloperWindowsTakeClicksAndText) {
  RoomWindow& window = root->Add<RoomWindow>();
  // In pixels from the upper left.
  const auto click = [](float x, float y) {
    // Input counts y from the bottom: 60 from the top becomes 1076.
    Input::Press({x, 1136 - y});
    Frame::Run(1.0 / 60);
    Input::Release();
    Frame::Run(1.0 / 60, 2);
  };
  Shown();
  click(230, 60);
  EXPECT_EQ(window.made, 1);
  click(40, 90);
  EXPECT_TRUE(window.shows);
  click(120, 60);
  // The backspace must take off a whole character, which is three bytes in UTF-8, and leave "部"
  // before the "A".
  Input::Type("\bA");
  SavePicture("gui", Shown());
  EXPECT_EQ(window.name, "部A");
  EXPECT_EQ(window.made, 1);
}

class LogWindow : public GuiWindow {
 public:
  void OnGui() override { Gui::Tail(std::string(200, '\n') + "■"); }
};

TEST_F(DrawableTest, ALongLogShowsItsEnd) {
  root->Add<LogWindow>();
  const Image& shown = Shown();
  int lit = 0;
  // Counts bright pixels in one column of the lowest 76 rows, where the mark after 200 line breaks
  // must appear.
  for (int y = 1060; y < 1136; ++y) lit += shown.At(16, y).r == 255;
  EXPECT_GT(lit, 8);
}

}  // namespace
}  // namespace engine
