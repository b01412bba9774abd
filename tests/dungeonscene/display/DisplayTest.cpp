/*
 * Runs the dungeon's scene objects frame by frame, without a real screen, and looks at what they
 * would show: floor, markers, figures, effects, backgrounds and windows. The fixture opens a room
 * in a test run and hangs the objects of a test under one root, which is destroyed at its end.
 * Time moves only through the engine's frames, so a test sets its objects up, lets a stretch of
 * time pass and then reads positions, sprites or scales. Many checks sit shortly before and after
 * the moment at which something should change.
 */
#include <gmock/gmock.h>

#include "contentstore/ResourceCache.h"
#include "dungeonscene/RegisterDungeonScene.h"
#include "dungeonscene/bag/ButtonItemMenuClose.h"
#include "dungeonscene/bag/ItemDialogManager.h"
#include "dungeonscene/bag/lists/WarehouseButtonManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/SceneRunPort.h"
#include "dungeonscene/effects/EffectAutoMoveManager.h"
#include "dungeonscene/effects/FlashScreen.h"
#include "dungeonscene/effects/ShakePanel.h"
#include "dungeonscene/effects/parts/EffectManager.h"
#include "dungeonscene/effects/parts/Projectiles.h"
#include "dungeonscene/effects/parts/TimedEffects.h"
#include "dungeonscene/figures/BOSSPanel.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PanelAnimeManager.h"
#include "dungeonscene/hud/indicators/CheckUIController.h"
#include "dungeonscene/map/MapChipDebugPrefab.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MapFloorManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "dungeonscene/map/backgrounds/MapBGObjects.h"
#include "engine/frame/Frame.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/system/Files.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "tests/dungeon/support/TestRun.h"

namespace {

using engine::Files;
using engine::Resources;
using engine::SceneObject;
using engine::Vector3;
using RogueLib::DIRECTION;
using RogueLib::POINT;
using RogueLib::MAP::ChipLayer;

class DisplayTest : public testing::Test {
 protected:
  DisplayTest() {
    // The registry outlives a single test, so the scene's types are registered only the first
    // time.
    if (!engine::Registry::Find("MapChipManager")) RegisterDungeonScene();
    // The run's content has put a folder without layouts in its place.
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), programFolder);
    run.OpenRoom();
    run.map.stageData->TextureName.clear();
    root->Add<ResourceCache>();
  }
  // Objects reached through Instance() would otherwise remain for the next test.
  ~DisplayTest() override { root->DestroyNow(); }

  static void Pass(double seconds, int framesPerSecond = 30) {
    // Rounds to whole frames, so that a product just below a whole number loses none: 0.17 seconds
    // at 30 a second are 5.1 and become 5 frames.
    engine::Frame::Run(1.0 / framesPerSecond, static_cast<int>(seconds * framesPerSecond + 0.5));
  }

  // Without effects of its own, which would be asked of the content store.
  MapChipManager& ShowFloor() {
    // Created inactive, so the effect creator can be removed before activation sets anything
    // going.
    SceneObject* field = SceneObject::Create("Field", root.Get(), false);
    Resources::Create("Game/Field", field)->Find("GameEffectCreator")->DestroyNow();
    field->SetActive(true);
    MapChipManager& chips = *MapChipManager::Instance();
    // Puts the hero's cell in the middle of the window.
    chips.Move(here().x, here().y, 1);
    return chips;
  }

  EnemyManager& NewFigure(const std::vector<std::string>& pictures) {
    std::vector<engine::AtlasSprite> sprites;
    for (const std::string& name : pictures) sprites.push_back({name, 0, 0, 8, 8});
    // Inactive until its atlas, number and sprite are set, because the figure may need them as
    // soon as it wakes.
    SceneObject* object = SceneObject::Create("Enemy", root.Get(), false);
    object->Add<engine::Atlas>().SetSprites(sprites);
    auto& figure = object->Add<EnemyManager>();
    figure.prefabNo = 1;
    figure._spriteEnemy = &SceneObject::Create("Sprite", object)->Add<engine::Sprite>();
    figure._spriteEnemy->SetAtlas(object->Get<engine::Atlas>());
    object->SetActive(true);
    return figure;
  }

  POINT here() const { return run.player.position; }

  // Members are initialised in the order of their declaration. This one must stay above the run,
  // whose content changes the program folder; the constructor then puts the saved one back.
  const engine::Path programFolder = Files::ProgramFolder();
  RogueLib::TestRun run;
  engine::Ref<SceneObject> root = SceneObject::Create("Root");
};

TEST_F(DisplayTest, AOneshotPlaysOnEveryLayerThroughAChangeAndItsEndOutlastsARedraw) {
  RogueLib::MAP::FLOOR& cell = run.map.mapArray[here()];
  cell.baseMapChipId = 21;
  cell.backMapChipId = cell.frontMapChipId = 31;
  run.map.mapEventAnimationData.animationChipDataDict = {{21, {21, 22}}, {31, {31, 32, 33, 34}}};
  MapChipManager& chips = ShowFloor();
  const auto shown = [&](ChipLayer layer) {
    // Sprites count from 0 and chip ids from 1.
    return chips.Layer(layer)->GetSpriteNo(here().x, here().y) + 1;
  };

  chips.DrawOneshotAnimation2(here().x, here().y);
  // Comes while the animation runs. The front layer goes on playing and shows chip 40 only when it
  // is over.
  chips.ChangeMapchipFront(here().x, here().y, 40);
  Pass(0.17);
  EXPECT_EQ(shown(ChipLayer::Back), 32);
  EXPECT_EQ(shown(ChipLayer::Front), 32);
  Pass(0.5);
  EXPECT_EQ(shown(ChipLayer::Front), 40);
  // Moving to the same cell draws the window again. The layers without a change must keep the last
  // picture of their animation, 22 and 34, and not return to 21 and 31.
  chips.Move(here().x, here().y, 1);
  EXPECT_EQ(shown(ChipLayer::Base), 22);
  EXPECT_EQ(shown(ChipLayer::Back), 34);
}

TEST_F(DisplayTest, EachFloorLoopsByItsOwnTable) {
  run.map.mapArray[here()].baseMapChipId = 5;
  run.map.mapAnimationData.animationChipDataDict = {{5, {11, 12}}};
  MapChipManager& chips = ShowFloor();
  // Stands for the next floor: the same chip now has other pictures, and the redraw has to pick
  // them up. Chips 14 and 15 are sprites 13 and 14.
  run.map.mapAnimationData.animationChipDataDict = {{5, {14, 15}}};
  chips.Move(here().x, here().y, 1);
  Pass(0.5);
  EXPECT_EQ(chips.Layer(ChipLayer::Base)->GetSpriteNo(here().x, here().y), 13);
  Pass(1);
  EXPECT_EQ(chips.Layer(ChipLayer::Base)->GetSpriteNo(here().x, here().y), 14);

  // Chip 7 has no entry in the table, so it must stand still; the old loop may not write over it.
  chips.ChangeMapchipBase(here().x, here().y, 7);
  Pass(1);
  EXPECT_EQ(chips.Layer(ChipLayer::Base)->GetSpriteNo(here().x, here().y), 6);
}

TEST_F(DisplayTest, TheWindowFollowsALongWayCellByCell) {
  MapChipManager& chips = ShowFloor();
  const QwidMapUISprite& ground = *chips.Layer(ChipLayer::Base);
  chips.TweenMove(here().x + 4, here().y, 1, 0.4f, nullptr, true);
  Pass(0.2);
  // Half of the time has passed, so the window has moved on by 2 of 4 cells. It begins 4 cells to
  // the left of its centre.
  EXPECT_EQ(ground.GetDrawableMinX(), here().x + 2 - 4);
  Pass(0.3);
  chips.EndMapMove();
  EXPECT_EQ(ground.GetDrawableMinX(), here().x);
  // The panel moves against the hero, 100 units for a cell.
  EXPECT_EQ(chips.LocalPosition().x, -100 * (here().x + 4));

  // The hero changes places with somebody.
  auto& game = SceneObject::Create("Game", root.Get(), false)->Add<GameManager>();
  game._mapRoot = chips.rootPanel;
  // The last known place is 4 cells to the right of the hero, so the update has to bring the map
  // back over that distance.
  game.lastplayer_x = here().x + 4;
  game.lastplayer_y = here().y;
  game.updateDirectPlayer(here());
  Pass(0.14);
  EXPECT_EQ(ground.GetDrawableMinX(), here().x + 2 - 4);
}

TEST_F(DisplayTest, MarkersOnOneCellShowByRank) {
  auto& map = *Resources::Create("Game/MiniMap", root.Get())->Get<MiniMapManager>();
  // The marker sprite is read only after some frames, in which the map can bring it up to date.
  const auto shown = [&] {
    Pass(0.1);
    const int number = map.miniMapObjSprite->GetSpriteNo(3, 4);
    return number < 0 ? "" : map.miniMapObjSprite->GetAtlas()->Sprites()[size_t(number)].name;
  };
  // An enemy disguised as an item. It uses the item marker until it is changed back below.
  map.makeEnemyForItem(1, 3, 4);
  map.makeTrap(9, 3, 4);
  map.showEnemyOutofItem(1, true);
  EXPECT_EQ(shown(), "");
  map.showEnemy(1, true);
  EXPECT_EQ(shown(), "item");
  map.showTrap(9, true);
  // Trap goes before item and enemy before trap, whatever the order in which they were made.
  EXPECT_EQ(shown(), "trap");
  map.changeEnemyFromItem(1);
  EXPECT_EQ(shown(), "enemy");
  map.ResetFloor();
  EXPECT_EQ(shown(), "");

  // It comes into view without a change to its marker.
  RogueLib::MAP::ITEM::DATA& item = run.PutItem({3, 4}, "I02");
  item.isShowBit = 0;
  map.makeItem(item.itemNo, 3, 4);
  EXPECT_EQ(shown(), "");
  // Now the hero can sense items. The port has to work out again what is visible, as the marker
  // itself was made while the item was hidden.
  run.player.itemEyeRateCount = 1;
  GameManager game;
  game.miniMapManager = &map;
  SceneRunPort(game).ShowAllEnemys();
  EXPECT_EQ(shown(), "item");
}

TEST_F(DisplayTest, AMissingDirectionFallsBackToItsMirrorAndThenToTheSouth) {
  EnemyManager& figure = NewFigure({"move_BC_1", "move_ML_1", "move_BR_1"});
  // East has no picture of its own and borrows the one for west, mirrored. North-east lacks its
  // mirror too and takes the south picture, which is not mirrored.
  const struct {
    DIRECTION direction;
    std::string picture;
    bool isMirrored;
  } cases[] = {{DIRECTION::EAST, "move_ML_1", true},
               {DIRECTION::WEST, "move_ML_1", false},
               {DIRECTION::SOUTHEAST, "move_BR_1", false},
               {DIRECTION::NORTHEAST, "move_BC_1", false}};
  for (const auto& [direction, picture, isMirrored] : cases) {
    figure.SetDirection(direction);
    EXPECT_EQ(figure._spriteEnemy->SpriteName(), picture);
    EXPECT_EQ(figure._spriteEnemy->IsMirroredX(), isMirrored) << picture;
  }
}

TEST_F(DisplayTest, MotionsTakeAsLongOnASlowScreen) {
  for (const int framesPerSecond : {10, 30, 60}) {
    EnemyManager& figure = NewFigure({"move_BC_1"});
    figure.SetAttack(false, 3, false);  // 3 and 10 frames of a thirtieth
    // 3 + 10 frames of a thirtieth are 0.433 seconds: still going after 0.4, over after 0.5. At 10
    // frames a second these are the 4th and 5th frame.
    Pass(0.4, framesPerSecond);
    EXPECT_TRUE(figure.IsDemo()) << framesPerSecond;
    Pass(0.1, framesPerSecond);
    EXPECT_FALSE(figure.IsDemo()) << framesPerSecond;

    figure.SetDead();
    Pass(0.4, framesPerSecond);
    // The figure stays active while it fades and is switched off between 0.4 and 0.6 seconds.
    EXPECT_TRUE(figure.Owner().IsActive()) << framesPerSecond;
    Pass(0.2, framesPerSecond);
    EXPECT_FALSE(figure.Owner().IsActive()) << framesPerSecond;
  }
}

TEST_F(DisplayTest, AHitLandsAlsoWhenTheFigureWasHiddenMeanwhile) {
  EnemyManager& figure = NewFigure({"move_BC_1", "damage"});
  // The hit is to land after 15 frames of a thirtieth, half a second.
  figure.SetHit("", 5, false, 15);
  figure.Owner().SetActive(false);
  Pass(0.3);
  figure.Owner().SetActive(true);
  Pass(0.4);
  // The 0.3 seconds in hiding do not count: 0.7 have passed, but only 0.4 of them in view. The
  // next 0.1 completes the wait.
  EXPECT_FALSE(figure.is_hit);
  Pass(0.1);
  EXPECT_EQ(figure._spriteEnemy->SpriteName(), "damage");
  Pass(0.6);
  EXPECT_EQ(figure._spriteEnemy->SpriteName(), "move_BC_1");
}

TEST_F(DisplayTest, AFireBallWindsUpFliesAndIsGone) {
  // Held by a reference that turns empty when the object is destroyed, which the last check relies
  // on.
  const engine::Ref<SceneObject> effect = Resources::Create("Effects/FireBall", root.Get());
  auto& ball = *effect->Get<EffectFireBallManager>();
  // Returns the seconds until the end, so a caller can wait for them.
  EXPECT_NEAR(ball.Fire(DIRECTION::EAST, 100, -100, 650, -100), 0.73, 0.001);
  Pass(0.2);
  // Still winding up: the ball has not left its start and its last child has no size yet.
  EXPECT_EQ(effect->LocalPosition().x, 100);
  EXPECT_EQ(effect->Children().back()->LocalScale(), Vector3());
  Pass(0.3);
  // After 0.5 seconds it has covered about 295 of the 550 units.
  EXPECT_NEAR(effect->LocalPosition().x, 395, 40);
  EXPECT_EQ(effect->Children().back()->LocalScale().x, 1);
  Pass(0.3);
  EXPECT_FALSE(effect);
}

TEST_F(DisplayTest, SpellsGoTheirWayAndLeaveNothing) {
  SceneObject& ball = *Resources::Create("Effects/MagicBall", root.Get());
  SceneObject& breath = *Resources::Create("Effects/FireBreath", root.Get());
  SceneObject& bonus = *Resources::Create("Effects/TimePlus", root.Get());
  ball.Get<EffectMagicBallManager>()->Shot(DIRECTION::SOUTHWEST);
  breath.Get<EffectFireBreathManager>()->Breath(DIRECTION::EAST);
  bonus.Get<EffectTimePlusManager>()->SetFrom(200, -400);
  Pass(0.2);
  EXPECT_NEAR(ball.LocalPosition().x, -300, 60);
  // South-west is an exact diagonal, so both coordinates stay equal.
  EXPECT_EQ(ball.LocalPosition().y, ball.LocalPosition().x);
  const SceneObject& flames = *breath.Find("Breath(Clone)/Flames(Clone)");
  EXPECT_TRUE(flames.IsActive());
  EXPECT_GT(flames.WorldPosition().x, 0);
  const Vector3 spark = bonus.Find("Spark(Clone)")->LocalPosition();
  EXPECT_TRUE(spark.x > 0 && spark.y < 0);
  Pass(1);
  // No floor is shown in this test, so the three effects are the root's only children, and each
  // has to remove itself.
  EXPECT_THAT(root->Children(), testing::IsEmpty());
}

TEST_F(DisplayTest, BackgroundsObeyTheVariablesOfTheFloor) {
  using RogueLib::MapManager;
  ShowFloor();
  MapBGManager& backgrounds = *MapBGManager::Instance();
  // The object's own name matters: the variable that switches it off at the end is built from it.
  SceneObject& layer = *SceneObject::Create("bgFront_0", backgrounds.bgFrontPanel.Get());
  auto& picture = layer.Add<engine::Picture>();
  auto& scroll = layer.Add<MapBGObjectParamScroll>();
  auto& fade = layer.Add<MapBGObjectParamAlphaChange>();
  auto& jump = layer.Add<MapBGObjectParamRandom>();
  scroll.objectName = fade.objectName = "mist";
  scroll.scrollSpeed = {0.75f, 0};
  fade.time = 1;
  jump.objectName = "noise";
  jump.activeFunctionFlag = false;
  jump.time = 0.1f;
  // The moving parts are made from the parameters, so these have to be set before.
  MapBGObjectBase::AddAll(layer);
  Pass(0.5);
  EXPECT_EQ(picture.TextureRect().x, 0) << "before the variables have been read";

  MapManager::SetEventCommandVariable("mist_alpha", 51);
  backgrounds.Modification(false);
  Pass(0.5);
  // 51 of 255 is an alpha of 0.2. Half way through the fade from 1 it is 0.6.
  EXPECT_NEAR(picture.GetColour().a, 0.6, 0.05);
  Pass(1.5);
  // 0.75 a second for 2 seconds makes 1.5, and the offset wraps round to 0.5.
  EXPECT_NEAR(picture.TextureRect().x, 0.5, 0.03);

  scroll.scrollSpeed = {};
  // Makes the running scroll take over the changed speed. It then stops where it is and does not
  // jump back to 0.
  layer.Get<MapBGObjectScroll>()->ForceEditorUpdate();
  Pass(0.5);
  EXPECT_NEAR(picture.TextureRect().x, 0.5, 0.03);
  EXPECT_EQ(picture.TextureRect().y, 0);

  MapManager::SetEventCommandVariable("noise_active", 1);
  backgrounds.Modification(false);
  Pass(0.2);
  // The jumps were switched off until now, which is why this coordinate was still 0 above.
  EXPECT_NE(picture.TextureRect().y, 0);
  MapManager::SetEventCommandVariable("bgFront_0_active", 0);
  backgrounds.Modification(false);
  // Takes effect at once, without a frame in between.
  EXPECT_FALSE(layer.IsActive());
}

TEST_F(DisplayTest, DoorsOpenAfterTheirWindowHasComeAndShutBeforeItGoes) {
  auto& doors = *Resources::Create("Game/Spare/Doors", root.Get())->Get<PanelAnimeManager>();
  doors.PlayTween(true);
  Pass(0.2);
  EXPECT_GT(doors.MainPanel->LocalPosition().y, -900);
  // The window is on its way, but the door still stands at 150, its closed place.
  EXPECT_EQ(doors.RightDoor->LocalPosition().x, 150);
  Pass(0.6);
  EXPECT_EQ(doors.RightDoor->LocalPosition().x, 480);
  doors.PlayTween(false);
  Pass(0.2);
  // On the way out the order is reversed: the window waits in place while the doors close.
  EXPECT_EQ(doors.MainPanel->LocalPosition().y, 0);
  EXPECT_LT(doors.RightDoor->LocalPosition().x, 480);
}

TEST_F(DisplayTest, SparePiecesFitTheField) {
  MapChipManager& chips = ShowFloor();
  SceneObject& camera = *Resources::Create("Game/Spare/MapCamera", root.Get());
  camera.Get<MapBGCameraController>()->_mapRoot = chips.rootPanel;
  Pass(0.1);
  EXPECT_EQ(camera.LocalPosition().x, 100 * here().x);
  EXPECT_EQ(camera.Get<engine::Camera>()->visibleHeight, 1136);

  auto& dusk = *Resources::Create("Game/Spare/DarkFilter", root.Get())->Get<MapFloorManager>();
  dusk.SetDarkFilter(false);
  EXPECT_EQ(dusk.spriteDarkFilter->GetColour().a, 0);

  auto& info = *Resources::Create("Game/Spare/CellInfo", root.Get())->Get<MapChipDebugPrefab>();
  info.x = here().x;
  info.y = here().y;
  // Each setting turns on one line of the text. The cell is not a door, so that line does not
  // appear although it is asked for.
  Configure::Parse(
      "Game.DebugMap.FloorType=true\nGame.DebugMap.RoomNo=true\n"
      "Game.DebugMap.IsDoor=true");
  info.UpdateInfo();
  EXPECT_EQ(info.Owner().Get<engine::Label>()->Text(), "FLOOR\nRoom:1\n");
}

TEST_F(DisplayTest, AnItemCardTellsThePriceAndAMarkFollowsTheControls) {
  SceneObject& card = *Resources::Create("Game/Spare/ItemCard", root.Get());
  SceneObject& mark = *Resources::Create("Game/Spare/ControlsMark", root.Get());
  // The card takes the place of the controls here: the hand shows while it is active and goes when
  // it is closed.
  mark.Get<CheckUIController>()->_uiController = &card;
  auto& dialog = *card.Get<ItemDialogManager>();
  dialog.SetItemDialog("Something", 1, false);
  Pass(0.1);
  const int price = ExcelDataManager::Instance()->GetItemData(1)->Price;
  EXPECT_THAT(dialog.labelPrice->Text(), testing::EndsWith(" " + std::to_string(price) + "G"));
  EXPECT_LT(dialog.spriteItem->Owner().LocalPosition().x, -110);
  EXPECT_TRUE(mark.Find("Hand")->IsActive());
  card.Find("Close")->Get<ButtonItemMenuClose>()->OnClick();
  Pass(0.1);
  EXPECT_FALSE(mark.Find("Hand")->IsActive());
}

TEST_F(DisplayTest, ARowOfTheBagKeepsNoMarkOfItsLastItem) {
  auto& line = *Resources::Create("Game/Bag/Line", root.Get())->Get<WarehouseButtonManager>();
  const auto shown = [&] {
    std::vector<std::string> names;
    for (const SceneObject* part : line.warehouseButton[1]->Owner().Children()) {
      if (part->IsShown()) names.push_back(part->name);
    }
    return names;
  };
  // Sets as many marks as the row can carry, so that leftovers would be noticed when the next item
  // takes it over.
  line.SetItem(1, {.no = 3, .insurance = 2, .is_new = true, .is_put_mode = true});
  line.SetSelected(1, 4);
  EXPECT_THAT(shown(), testing::ElementsAre("Picture", "Name", "Put", "Mark", "New", "Insurance1",
                                            "Insurance2"));
  // Selections count from 0 and the pictures from 1, so 4 becomes select_mark5.
  EXPECT_EQ(line.warehouseButton[1]->spriteMark->SpriteName(), "select_mark5");
  line.SetItem(1, {.no = 4, .is_throwable = false});
  line.SetBring(1);
  // New, both insurance marks and the selection are gone, and "Use" replaces "Put" outside the put
  // mode.
  EXPECT_THAT(shown(), testing::ElementsAre("Picture", "Name", "Use", "Bring"));
  line.DisableItem(1);
  EXPECT_THAT(shown(), testing::IsEmpty());
}

TEST_F(DisplayTest, ABossOfMovingPartsIsDrawnWithItsPanelAndReplacesTheLast) {
  ShowFloor();
  BOSSPanel& panel = *BOSSPanel::Instance();
  const engine::Ref<SceneObject> first = SceneObject::Create("First", root.Get());
  SceneObject& second = *SceneObject::Create("Second", root.Get());
  const SceneObject& control = *SceneObject::Create("Animation_Poses_Control", &second);
  const auto& queue = second.Add<engine::FigureQueue>();
  const auto& ownPanel = second.Add<engine::Panel>();
  panel.SetCelanim(*first, panel.Owner());
  // The second figure replaces the first, which must be destroyed and not just hidden.
  panel.SetCelanim(second, panel.Owner());
  panel.SetPTN("hide", 0);
  Pass(0.1);
  EXPECT_FALSE(first);
  // A panel of its own would draw the figure apart from the boss panel. It is switched off, and
  // the parts are queued just after that panel's start.
  EXPECT_FALSE(ownPanel.IsEnabled());
  EXPECT_EQ(queue.offset, panel.Owner().Get<engine::Panel>()->StartingQueue() + 1);
  // "hide" shrinks the control object to nothing and leaves it in place, so "idle" can bring it
  // back.
  EXPECT_EQ(control.LocalScale(), Vector3());
  panel.SetPTN("idle", 1);
  EXPECT_EQ(control.LocalScale().x, 1);
}

TEST_F(DisplayTest, AShakeDiesDownAndEndsWhereItBegan) {
  ShowFloor();
  Pass(0.1);
  ShakePanel& panel = *root->GetInChildren<ShakePanel>();
  // The same limits hold for each frame rate, so the length may not depend on the number of
  // frames.
  for (const int rate : {30, 60, 120}) {
    panel.Shake(40, 4);
    float last = 0;  // seconds for which it shakes
    for (int frame = 1; frame <= rate; ++frame) {
      engine::Frame::Run(1.0 / rate);
      // Keeps the last moment away from the origin. The loop runs for a whole second, so a value
      // below 0.37 also shows that the panel then stayed at rest.
      if (panel.Owner().LocalPosition() != Vector3()) last = float(frame) / float(rate);
    }
    EXPECT_GT(last, 0.2) << rate;
    EXPECT_LT(last, 0.37) << rate;
  }
}

TEST_F(DisplayTest, ASpawnerPlaysEachSlotOnceAfterItsDelay) {
  auto& spawner = SceneObject::Create("Spawner", root.Get())->Add<EffectManager>();
  spawner.effectPrefab = {Resources::Load<SceneObject>("Effects/Arrow"),
                          Resources::Load<SceneObject>("Effects/Trail")};
  spawner.playEffectDelayA = 0.5f;
  // Slot C uses the second prefab, counted from 0.
  spawner.playEffectC = 1;
  spawner.playEffectDelayC = 0.2f;
  spawner.Play();
  Pass(1);
  ASSERT_EQ(spawner.Owner().Children().size(), 2u);
  // Children stand in the order of their making: Trail came after 0.2 seconds, Arrow after 0.5.
  EXPECT_EQ(spawner.Owner().Children()[0]->name, "Trail(Clone)");
}

TEST_F(DisplayTest, PathMarkersFadeInTurnAndAreUsedAgain) {
  ShowFloor();
  EffectAutoMoveManager& markers = *EffectAutoMoveManager::Instance();
  const auto shown = [&] { return markers.Owner().GetAllInChildren<EffectAutoMove>().size(); };
  markers.Add(std::vector<POINT>(12, here()));
  Pass(0.5);
  // The first two of twelve have faded by now; the rest follow one after another.
  EXPECT_EQ(shown(), 10u);
  markers.Add({here()});
  EXPECT_EQ(shown(), 1u);
  // The new path took a marker that was already there. The others are hidden but kept, so the
  // number of children stays 12.
  EXPECT_EQ(markers.Owner().Children().size(), 12u);
}

TEST_F(DisplayTest, AFlashTakesOnlyColours) {
  ShowFloor();
  Pass(0.1);
  FlashScreen& flash = *FlashScreen::Instance();
  // No digits, too few, a second "#", letters beyond F and a sign: each is refused as a whole, and
  // nothing lights up.
  for (const char* text : {"", "#ffff", "##ffffff", "ffgg00", "-fffff"}) {
    flash.Flash(text, 3);
    EXPECT_FALSE(flash.spriteObject->IsActive()) << text;
  }
  flash.Flash("#FF000080", 3);
  // The last two digits are the alpha: 80 is 128 of 255.
  EXPECT_EQ(flash.spriteObject->Get<engine::Widget>()->GetColour(),
            (engine::Colour{1, 0, 0, 128 / 255.0f}));
  // A length of 3 means thirtieths of a second: still lit after 2 frames, dark after the 3rd.
  Pass(2 / 30.0);
  EXPECT_TRUE(flash.spriteObject->IsActive());
  Pass(1 / 30.0);
  EXPECT_FALSE(flash.spriteObject->IsActive());
  flash.Flash("#FF000080", 3);
  // At 60 frames a second the same flash lasts 6 frames, so it is lit after the 5th.
  Pass(5 / 60.0, 60);
  EXPECT_TRUE(flash.spriteObject->IsActive());
  Pass(1 / 60.0, 60);
  EXPECT_FALSE(flash.spriteObject->IsActive());
}

}  // namespace
