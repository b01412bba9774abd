/*
 * Checks two parts of the dungeon's controls that can be judged by their values alone: which cell
 * a touch on the screen means, and which icons follow from a figure's counters. The first goes
 * through a real screen root and camera, the second takes JSON as it would come from the run.
 */
#include <gtest/gtest.h>

#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/input/UIController.h"
#include "engine/draw/Screen.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "foundation/json/Json.h"

namespace {

TEST(TouchController, FindsTheCellUnderAFinger) {
  using engine::SceneObject;
  SceneObject* screen = SceneObject::Create("Screen");
  auto& root = screen->Add<engine::ScreenRoot>();
  SceneObject::Create("Camera", screen)->Add<engine::Camera>();
  auto& controller = SceneObject::Create("Controller", screen)->Add<UIController>();
  controller.gamePanel = SceneObject::Create("Game", screen);
  // A cell is 100 units wide, and half cells round away from the centre: 49 is still cell 0, 50 is
  // cell 1. Touches count upwards and cells downwards, so 150 above the centre gives -2. On 1280 x
  // 720 the shorter side holds 640 units, a factor of 1.125, which puts the border of 150 units at
  // 168.75 pixels, between the last two cases.
  const struct {
    int width, height;
    bool fitsShorterSide;
    engine::Vector2 touch;
    float panelScale, panelY;
    RogueLib::POINT cell;
  } cases[] = {
      {640, 1136, false, {320 + 49, 568}, 1, 0, {0, 0}},
      {640, 1136, false, {320 + 50, 568 + 150}, 1, 0, {1, -2}},
      {640, 1136, false, {320 - 50, 568 - 149}, 1, 0, {-1, 1}},
      {640, 1136, false, {320 + 100, 568}, 0.5f, 0, {2, 0}},
      {640, 1136, false, {320, 568 + 151}, 1, 100, {0, -1}},
      {320, 568, false, {160, 284 + 76}, 1, 0, {0, -2}},
      {1280, 720, true, {640 + 168, 360}, 1, 0, {1, 0}},
      {1280, 720, true, {640 + 169, 360}, 1, 0, {2, 0}},
  };
  for (const auto& c : cases) {
    engine::Screen::SetSize(c.width, c.height);
    root.fitShorterSide = c.fitsShorterSide;
    controller.gamePanel->SetLocalScale({c.panelScale, c.panelScale, 1});
    controller.gamePanel->SetLocalPosition({0, c.panelY, 0});
    EXPECT_EQ(controller.CellOffset(c.touch), c.cell) << c.touch.x << ", " << c.touch.y;
  }
  // The size is shared by the whole program, so later tests need the usual one back.
  engine::Screen::SetSize(640, 1136);
  screen->DestroyNow();
}

TEST(StatusIcons, FollowChangesOfTheCountersByWhoHasThem) {
  using Icons = std::vector<std::string>;
  const Json hastyAndSlow = {{"poisonRateCount", 200}, {"hasteRateCount", 3}, {"slowRateCount", 3}};
  StatusIconManager hero, enemy;
  enemy.Mode = StatusIconManager::MODE::ENEMY;
  hero.UpdateStatusIcon(hastyAndSlow);
  enemy.UpdateStatusIcon(hastyAndSlow);
  EXPECT_EQ(hero.Icons, (Icons{"status_poisoned", "status_quick", "status_slow"}));
  // The same counters show haste and slowness on the hero but not on an enemy.
  EXPECT_EQ(enemy.Icons, Icons{"status_poisoned"});

  // Two kinds of sleep share one picture.
  enemy.UpdateStatusIcon(Json{{"sleepRateCount", 3}, {"deepSleepRateCount", 5}});
  // Poison is not mentioned in this update and keeps its icon: a missing counter means no change.
  EXPECT_EQ(enemy.Icons, (Icons{"status_poisoned", "status_sleeping"}));
  enemy.UpdateStatusIcon(Json{{"sleepRateCount", 0}, {"deepSleepRateCount", 5}});
  // A counter of 0 removes the shared picture although the other sleep goes on, and the enemy
  // still cannot act.
  EXPECT_EQ(enemy.Icons, Icons{"status_poisoned"});
  EXPECT_TRUE(enemy.IsFreeze());
}

}  // namespace
