#include <gtest/gtest.h>

#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/input/UIController.h"
#include "engine/draw/Screen.h"
#include "foundation/json/Json.h"

namespace {

TEST(TouchController, FindsTheCellUnderAFinger) {
  const struct {
    int width, height;
    float x, y, scale;
    RogueLib::POINT cell;
  } cases[] = {
      {640, 1136, 320 + 49, 568, 1, {0, 0}},        {640, 1136, 320 + 50, 568 + 150, 1, {1, -2}},
      {640, 1136, 320 - 50, 568 - 149, 1, {-1, 1}}, {640, 1136, 320 + 100, 568, 0.5f, {2, 0}},
      {1280, 720, 640 + 168, 360, 1, {1, 0}},       {1280, 720, 640 + 169, 360, 1, {2, 0}},
  };
  for (const auto& touch : cases) {
    engine::Screen::SetSize(touch.width, touch.height);
    EXPECT_EQ(UIController::CellOffset(touch.x, touch.y, touch.scale), touch.cell) << touch.x;
  }
  engine::Screen::SetSize(640, 1136);
}

TEST(StatusIcons, FollowChangesOfTheCountersByWhoHasThem) {
  using Icons = std::vector<std::string>;
  const Json hastyAndSlow = {{"poisonRateCount", 200}, {"hasteRateCount", 3}, {"slowRateCount", 3}};
  StatusIconManager hero, enemy;
  enemy.Mode = StatusIconManager::MODE::ENEMY;
  hero.UpdateStatusIcon(hastyAndSlow);
  enemy.UpdateStatusIcon(hastyAndSlow);
  EXPECT_EQ(hero.Icons, (Icons{"status_poisoned", "status_quick", "status_slow"}));
  EXPECT_EQ(enemy.Icons, Icons{"status_poisoned"});

  // Two kinds of sleep share one picture.
  enemy.UpdateStatusIcon(Json{{"sleepRateCount", 3}, {"deepSleepRateCount", 5}});
  EXPECT_EQ(enemy.Icons, (Icons{"status_poisoned", "status_sleeping"}));
  enemy.UpdateStatusIcon(Json{{"sleepRateCount", 0}, {"deepSleepRateCount", 5}});
  EXPECT_EQ(enemy.Icons, Icons{"status_poisoned"});
  EXPECT_TRUE(enemy.IsFreeze());
}

}  // namespace
