/*
 * Checks small components that sit beside a widget and change its sprite, colour, size, place or
 * visibility. Each test writes a layout as text, creates the object from it and lets frames pass
 * with Step, 64 of which make a second. It then reads the neighbouring widget, not the component
 * itself. Some tests set the locale or the screen size, which belong to the whole program and not
 * to the fixture.
 */
#include "engine/draw/Screen.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/resource/Resources.h"
#include "engine/screen/PlainPicture.h"
#include "engine/system/Files.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/SpriteAnimation.h"
#include "services/edition/EditionScenes.h"
#include "services/edition/pqSceneModifier.h"
#include "services/widgets/WidgetHelpers.h"
#include "services/widgets/animated/ClipWrappers.h"
#include "services/widgets/animated/QwidSpriteAnimationEx.h"
#include "services/widgets/lists/PoolBehavior.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

class SmallWidgets : public SmallScreen {
 protected:
  // An object with these lines. Its sprite, if it has one, shows `spriteName` of a small atlas.
  engine::SceneObject& Made(const std::string& lines) {
    // The counter gives each object a layout file of its own, so that one test can make several.
    const std::string name = "Sample" + std::to_string(++count_);
    engine::Files::Write(engine::Files::ProgramFolder() / (name + ".layout"),
                         "object " + name + "\n" + lines);
    engine::SceneObject& object = *engine::Ref(engine::Resources::Create(name, camera));
    auto& atlas = engine::SceneObject::Create("Atlas")->Add<engine::Atlas>();
    atlas.SetTexture(std::make_shared<engine::Texture>(engine::Image(64, 64)));
    atlas.SetMaterialKind(engine::Material::Kind::Flash);
    // The run sprites are listed out of order, so that playing them in order proves a sort by
    // name. Their sizes differ to show that the widget takes on the size of its sprite.
    atlas.SetSprites({{"run2", 0, 0, 22, 22},
                      {"run1", 0, 0, 11, 11},
                      {"run3", 0, 0, 33, 33},
                      {"sign", 0, 0, 8, 8},
                      {"sign_en", 0, 0, 8, 8}});
    for (auto* sprite : object.GetAllInChildren<engine::Sprite>(true)) sprite->SetAtlas(&atlas);
    return object;
  }

 private:
  int count_ = 0;
};

TEST_F(SmallWidgets, ASpriteAnimationPlaysOnceInTheOrderOfItsNames) {
  engine::Ref object = &Made("  Sprite\n  QwidSpriteAnimationEx\n    mPrefix: run\n    mFPS: 10\n");
  auto& animation = *object->Get<QwidSpriteAnimationEx>();
  const auto& sprite = *object->Get<engine::Sprite>();
  int ends = 0;
  animation.endOfPlayDelegate = [&] { ++ends; };
  // Eight steps are 0.125 s, and at ten pictures a second that is the second one.
  Step(8);
  EXPECT_EQ(sprite.SpriteName(), "run2");
  EXPECT_EQ(sprite.Width(), 22);
  // A full second is far more than three pictures need; the animation stays on the last and tells
  // its end once.
  Step(64);
  EXPECT_EQ(sprite.SpriteName(), "run3");
  EXPECT_EQ(ends, 1);

  animation.destroyTarget = object;
  // Shows the first picture at once, without a step.
  animation.Reset();
  EXPECT_EQ(sprite.SpriteName(), "run1");
  // Half a second covers the 0.3 s of the animation, whose end now destroys the object. The
  // references to its components are dead from here on.
  Step(32);
  EXPECT_FALSE(object);
}

TEST_F(SmallWidgets, WrappersHandTheirFieldsToTheWidget) {
  auto& object = Made(R"(  Sprite
    depth: 4
    width: 50
  QwidSpriteSizeWrapper
  QwidColorWrapper
    color: FF0000
  WhiteColorWrapper
    color: 00FF00
  SpriteSetter
    animationNo: 7.9
)");
  const auto& sprite = *object.Get<engine::Sprite>();
  // The fraction is cut off, which gives 20. The wrapper's width is not set and leaves the
  // sprite's 50 alone.
  object.Get<QwidSpriteSizeWrapper>()->height = 20.9f;
  Step();
  EXPECT_EQ(std::pair(sprite.Width(), sprite.Height()), std::pair(50, 20));
  EXPECT_EQ(sprite.GetColour(), (engine::Colour{1, 0, 0, 1}));
  EXPECT_EQ(sprite.GetAtlas()->GetMaterial()->GetColour("_FlashColor"),
            (engine::Colour{0, 1, 0, 1}));
  // The animationNo of 7.9 is cut to 7 and written with two digits.
  EXPECT_EQ(sprite.SpriteName(), "effect_dungeon_in07");
  EXPECT_EQ(sprite.Depth(), 5);
  // The depth is raised by one for a moment and must be back at 4 within four steps.
  for (int frame = 0; frame < 4 && sprite.Depth() == 5; ++frame) Step();
  EXPECT_EQ(sprite.Depth(), 4);
}

TEST_F(SmallWidgets, EventsOfClipsShowAButtonRestartAnimationsAndFlashAPicture) {
  auto& next = Made("  active: no\n  SetNextButton\n");
  next.Get<SetNextButton>()->MySetActive();
  EXPECT_TRUE(next.IsActive());

  auto& runner = Made("  Sprite\n  ResetQwidAnimation\n");
  auto& animation = runner.Add<engine::SpriteAnimation>();
  Step(4);
  const auto& sprite = *runner.Get<engine::Sprite>();
  animation.Restart();
  const std::string first = sprite.SpriteName();
  // Waits for another picture, since a reset could not be seen while the first one is still
  // showing.
  for (int frame = 0; frame < 64 && sprite.SpriteName() == first; ++frame) Step();
  ASSERT_NE(sprite.SpriteName(), first);
  // An empty entry in the list must be passed over.
  runner.Get<ResetQwidAnimation>()->spriteAnimations = {nullptr, &animation};
  runner.Get<ResetQwidAnimation>()->ResetAnimations();
  EXPECT_EQ(sprite.SpriteName(), first);

  auto& picture =
      *Made("  Picture\n  WhiteColorTextureWrapper\n    color: 00FF00\n").Get<engine::Picture>();
  // The colour is read from _FlashColor, so the picture needs the flash material before the
  // wrapper's step.
  picture.SetMaterialKind(engine::Material::Kind::Flash);
  Step();
  EXPECT_EQ(picture.GetMaterial()->GetColour("_FlashColor"), (engine::Colour{0, 1, 0, 1}));
}

TEST_F(SmallWidgets, MotionsFollowTheTime) {
  auto& sky = Made("  Picture\n  HomeBGUVScroll\n    scrollSpeed: -0.5\n  SpinSprite\n");
  auto& cloud = Made("  PlainPicture\n  CloudScroll\n    speed: 3\n");
  auto& spark = Made("  Sprite\n  StretchMover\n  TransparentColoredEx\n");
  // About half a second. The scroll of -0.5 a second gives roughly -0.26, which wraps round to
  // 0.74, and the cloud at speed 3 has moved by about 1.55.
  Step(33);
  EXPECT_NEAR(sky.Get<engine::Picture>()->TextureRect().x, 0.74, 0.01);
  EXPECT_NEAR(sky.LocalRotation().EulerAngles().z, 344.5, 0.5);
  EXPECT_NEAR(cloud.Get<engine::PlainPicture>()->GetMaterial()->GetTextureOffset().x, 1.55, 0.05);
  EXPECT_EQ(spark.LocalScale(), (engine::Vector3{1, 1, 1}));
  int lifted = 0;  // in a second
  // The depth changes between 0 and 1, so the sum counts the lifted frames, about half of the 64.
  for (int frame = 0; frame < 64; ++frame) Step(), lifted += spark.Get<engine::Sprite>()->Depth();
  EXPECT_NEAR(lifted, 32, 2);

  // A jump of 50 within one step makes the spark thin and long and turns it along its way.
  spark.SetLocalPosition({0, 50, 0});
  Step();
  EXPECT_EQ(spark.LocalScale(), (engine::Vector3{0.2f, 5, 1}));
  EXPECT_NEAR(spark.LocalRotation().EulerAngles().z, 180, 0.1);
}

TEST_F(SmallWidgets, HelpersAdaptTheirNeighbours) {
  auto& figures =
      Made("  Panel\n    depth: 7\n  FigureQueue\n    offset: 1\n  Qwid_RenderQueueManager\n");
  auto& tween = Made("  PositionTween\n    to: 64 0 0\n  QwidTweenRestart\n");
  Step(80);
  EXPECT_EQ(figures.Get<engine::FigureQueue>()->offset,
            figures.Get<engine::Panel>()->StartingQueue());
  // The tween had long reached 64. Switching the object off and on starts it again, and 16 steps,
  // a quarter of a second, bring it to a quarter of the way.
  for (const bool active : {false, true}) tween.SetActive(active);
  Step(16);
  EXPECT_NEAR(tween.LocalPosition().x, 16, 1.5);

  const auto& root = *Made("  ScreenRoot\n  QwidUtilScalableUIRoot\n").Get<engine::ScreenRoot>();
  for (const auto [width, height, units] : {std::array{1080, 1920, 2275}, {1920, 1080, 1080}}) {
    engine::Screen::SetSize(width, height);
    Step();
    EXPECT_EQ(root.height, units);
  }
  // The screen size outlives the test, so it is set to another size again for those that follow.
  engine::Screen::SetSize(640, 1136);
}

TEST_F(SmallWidgets, APoolUsesRowsAgainWhetherItsModelHasWokenOrNot) {
  // With "no" the model is inactive from the start, and the pool has to work all the same.
  for (const std::string shown : {"yes", "no"}) {
    auto& model = Made("  active: " + shown + "\n  PoolBehavior\n");
    auto& pool = *model.Get<PoolBehavior>();
    engine::SceneObject& row = pool.Create();
    row.SetActive(true);
    EXPECT_TRUE(row.IsShown());
    pool.Release(row);
    EXPECT_FALSE(row.IsShown());
    // The released row comes back first. It is then in use again, so the next call has to make
    // another.
    EXPECT_EQ(&pool.Create(), &row);
    EXPECT_NE(&pool.Create(), &row);
  }
}

TEST_F(SmallWidgets, TheEditionHidesWhatItLacksAndTakesTheSpritesOfTheLanguage) {
  pqLocalization::SetLocale("en");
  auto& root = Made(R"(  pqHackHomeScene
  object Camera
    object Anchor(01_Top)
      object Panel(01_Home)
        object Button (15_Comm)
        object Sign
          Sprite
            spriteName: sign
)");
  const engine::SceneObject& button = *Util::FindByName(root, "Button (15_Comm)");
  Step();
  EXPECT_FALSE(button.IsActive());
  // Brings back what the first step had hidden.
  pqHackHomeScene::EnableAll(true);
  EXPECT_TRUE(button.IsActive());

  const auto& sign = *root.GetInChildren<engine::Sprite>();
  // The atlas has no sign_fr, so the sprite keeps its name.
  pqSceneModifier::LocalizeChildSprite(&root, "_fr");
  EXPECT_EQ(sign.SpriteName(), "sign");
  // Without an ending the one of the locale is used. The second pass must leave sign_en as it is
  // and not add the ending again.
  for (int twice = 0; twice < 2; ++twice) pqSceneModifier::LocalizeChildSprite(&root);
  EXPECT_EQ(sign.SpriteName(), "sign_en");
}

}  // namespace
