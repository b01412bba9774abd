/*
 * Checks how icon atlases are loaded and searched, how an enemy figure chooses its pictures, and
 * how a bar with two values rounds them to steps. The fixture turns threads off and has loads
 * delivered within the frame, so a fixed number of frames is enough to finish them. Atlas layouts
 * are written to the program folder before the managers ask for them. The destructor empties
 * scenes, resources, clock and frame services, because they are shared by the whole process.
 */
#include <gmock/gmock.h>

#include "contentstore/ResourceCache.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/stream/Pool.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "masterdata/tables/meta/IconAtlases.h"
#include "services/icons/EnemyFigureManager.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/UITripleProgressBar.h"
#include "tests/services/screens/GameServices.h"

namespace {

using engine::Frame;
using engine::SceneObject;
using engine::Sprite;
using engine::Widget;
using Animation = EnemyFigureManager::Animation;
using RogueLib::DIRECTION;

class IconsTest : public testing::Test {
 protected:
  IconsTest() {
    RegisterServicesOnce();
    Frame::Add(Frame::Step::Results, &engine::Pool::Deliver);
    engine::Pool::UseThreads(false);
    SceneObject::Create("Cache")->Add<ResourceCache>();
  }
  ~IconsTest() override {
    engine::Scenes::Clear();
    engine::Resources::Clear();
    engine::Clock::Reset();
    Frame::RemoveServices();
  }

  static void PutAtlas(const std::string& name, const std::string& sprites) {
    engine::Files::Write(engine::Files::ProgramFolder() / (name + ".layout"),
                         "object " + name + "\n  Atlas\n    sprites:\n" + sprites);
  }
};

TEST_F(IconsTest, TheLastIconPackIsSearchedFirst) {
  for (const char* pack : {"VornIconPack01Atlas", "VornIconPack02Atlas", "VornIconPack03Atlas",
                           "IconMapChips01Atlas", "ArmIconAtlas"}) {
    // Each atlas holds a sprite with its own name and one called "shared", so whichever atlas is
    // found for "shared" was searched first.
    PutAtlas(pack, std::string("      - ") + pack + "\n      - shared\n");
  }
  // Looking something up before a manager exists gives null and does not fail.
  EXPECT_EQ(Port<IconAtlases>::Get().Find("shared"), nullptr);
  auto& first = SceneObject::Create("First")->Add<engine::Atlas>();
  first.SetSprites({{"shared"}, {"of the program"}});
  SceneObject::Create("Icons")->Add<VornIconManager>().defaultAtlases = {&first};
  // Binding a second time must not add the packs again: one default atlas and five packs make 6 in
  // both passes, and the bundle checked at the end still has a single reference.
  for (int i = 0; i < 2; ++i) {
    VornIconManager::Bind();
    // The release comes while the packs are still being loaded, and they must arrive all the same.
    ResourceCache::ReleaseAll(0);  // the player leaves the title at once
    Frame::Run(0.01, 3);
    EXPECT_EQ(VornIconManager::Instance()->Atlases.size(), 6u);
  }
  EXPECT_EQ(Port<IconAtlases>::Get().Find("shared")->Owner().name, "ArmIconAtlas");
  EXPECT_EQ(VornIconManager::GetAtlas("VornIconPack02Atlas")->Owner().name, "VornIconPack02Atlas");
  // The search goes by the name of a sprite, not of an atlas: "of the program" is a sprite in the
  // default atlas.
  EXPECT_EQ(VornIconManager::GetAtlas("of the program"), &first);
  EXPECT_EQ(VornIconManager::GetAtlas("unknown"), nullptr);
  EXPECT_EQ(ResourceCache::Instance()->Bundles["ArmIconAtlas"]->RefCount, 1);
}

TEST_F(IconsTest, AnUnknownPictureLeavesTheSpriteOrBlanksIt) {
  auto& atlas = SceneObject::Create("Atlas")->Add<engine::Atlas>();
  atlas.SetSprites({{"sword"}});
  SceneObject::Create("Icons")->Add<VornIconManager>().Atlases = {&atlas};
  auto& sprite = SceneObject::Create("Sprite")->Add<Sprite>();
  EXPECT_TRUE(parts::ShowIcon(sprite, "sword"));
  EXPECT_FALSE(parts::ShowIcon(sprite, "unknown"));
  // A failed ShowIcon leaves the earlier picture in place, whereas ShowIconOrBlank clears the
  // name.
  EXPECT_EQ(sprite.SpriteName(), "sword");
  parts::ShowIconOrBlank(&sprite, "unknown");
  EXPECT_EQ(sprite.SpriteName(), "");
}

TEST_F(IconsTest, NamesWhatIsBehindAVorn) {
  // The number is not simply copied into the name: 4 gives a 3 at the end, while 5 gives a 5.
  EXPECT_EQ(VornIconManager::GetVornBackSpriteName("FIRE", 4), "vorn_icon_back_1r_3");
  EXPECT_EQ(VornIconManager::GetVornBackSpriteName("DARK", 5), "vorn_icon_back_5d_5");
  EXPECT_EQ(VornIconManager::GetVornBaseName("WATER"), "vorn_base_blue");
  EXPECT_EQ(VornIconManager::GetVornBaseName("?"), "");
}

TEST_F(IconsTest, AMonsterStepsInPlaceAndKeepsOtherPictures) {
  // The numbers after a sprite are its position and size, so move_BC_1 is 48 wide, as checked
  // below, and move_ML_1 starts right beside it.
  PutAtlas("Enemy0007Atlas", "      - move_BC_1 0 0 48 32\n      - move_ML_1 48 0 48 32\n");
  PutAtlas("Enemy0008Atlas", "      - other\n");
  SceneObject* object = SceneObject::Create("Figure");
  auto& sprite = object->Add<Sprite>();
  auto& figure = object->Add<EnemyFigureManager>();
  figure.mainSprite = &sprite;
  // Number 8 is replaced before its atlas can arrive. The figure must end up with the atlas of 7,
  // whatever becomes of the earlier load.
  figure.SetEnemyNo(8);
  figure.SetEnemyNo(7);
  Frame::Run(0.1, 3);
  EXPECT_EQ(sprite.GetAtlas()->Owner().name, "Enemy0007Atlas");
  EXPECT_EQ(sprite.SpriteName(), "move_BC_1");
  EXPECT_EQ(sprite.Width(), 48);
  EXPECT_EQ(object->LocalScale().x, 2.5f);
  Frame::Run(0.1, 3);
  // The step moves on by time alone. The atlas has no move_BC_2, and the name is set nevertheless.
  EXPECT_EQ(sprite.SpriteName(), "move_BC_2");
  figure.SetDir(DIRECTION::NORTHEAST);
  Frame::Run(0.1, 4);
  EXPECT_EQ(sprite.SpriteName(), "move_TR_1");
  figure.SetDir(DIRECTION::EAST);
  Frame::Run(0.01, 1);
  // East uses the ML pictures and mirrors them; the wand example further down shows that WEST has
  // the same ML in its name.
  EXPECT_EQ(sprite.SpriteName(), "move_ML_1");
  EXPECT_TRUE(sprite.IsMirroredX());

  figure.SetAnim(Animation::Damage);
  // A fixed number stops the stepping, so the picture is still the third after a whole second.
  // Damage has no direction in its name, and the mirroring left from east must go.
  figure.SetAnimNum(3);
  Frame::Run(0.1, 10);
  EXPECT_FALSE(sprite.IsMirroredX());
  EXPECT_EQ(sprite.SpriteName(), "damage_3");
  // A value outside the animations is refused with an error and does not produce a sprite name.
  EXPECT_THROW(figure.SetAnim(static_cast<Animation>(10)), engine::Error);
  EXPECT_EQ(EnemyFigureManager::GetSpriteName(DIRECTION::WEST, Animation::Wand, 2), "wand_ML_2");
  // Number 0 stands for no enemy and takes the atlas away at once, without a frame in between.
  figure.SetEnemyNo(0);
  EXPECT_EQ(sprite.GetAtlas(), nullptr);
}

TEST_F(IconsTest, ABarShowsTwoValuesInSteps) {
  SceneObject* object = SceneObject::Create("Bar");
  auto& bar = object->Add<UITripleProgressBar>();
  auto& before = SceneObject::Create("Before", object)->Add<Sprite>();
  auto& after = SceneObject::Create("After", object)->Add<Widget>();
  before.SetKind(Sprite::Kind::Filled);
  bar.foreground = &before;
  bar.foregroundWidget2 = &after;
  // Five steps leave four intervals, so values snap to quarters. 0.3 * 4 = 1.2 rounds to 1 and
  // gives 0.25; 0.375 * 4 = 1.5 rounds to 2 and gives 0.5.
  bar.numberOfSteps = 5;
  bar.SetValue(0.3f);
  bar.SetValue2(0.375f);
  // A filled sprite shows the value as its fill amount, a plain widget as the width of its drawn
  // part.
  EXPECT_EQ(before.FillAmount(), 0.25f);
  EXPECT_EQ(after.DrawnPart().width, 0.5f);
  bar.SetValue2(0.1f);
  // 0.1 * 4 = 0.4 rounds to 0, and a widget with nothing to show is disabled.
  EXPECT_FALSE(after.IsEnabled());
  bar.SetAlpha(0.5f);
  EXPECT_EQ(after.Alpha(), 0.5f);

  auto& other = SceneObject::Create("Other", object)->Add<Widget>();
  Frame::Run(0.1, 1);
  bar.SetForegroundWidget(&other);
  Frame::Run(0.1, 1);
  // A widget put in later takes over the value the bar already has, 0.25.
  EXPECT_EQ(other.DrawnPart().width, 0.25f);

  // Finding no camera must not be remembered as the answer, since one may be created later.
  EXPECT_FALSE(bar.cachedCamera());
  auto& camera = SceneObject::Create("Camera")->Add<engine::Camera>();
  EXPECT_EQ(bar.cachedCamera().Get(), &camera);
}

}  // namespace
