// What no screen of ours asks of the vorns' components, but another one may.

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Clock.h"
#include "engine/ui/Sprite.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/merge/MonsterMergeFeedAnimation.h"

namespace {

// The time of death is kept in local seconds, hence kZone is added to the UTC noon. Death was 45
// seconds ago and recovery takes 600, which leaves 555.
TEST(VornPieces, ACellCountsItsRecoveryInLocalTime) {
  constexpr int64_t kSecond = 10'000'000, kNoon = 63'595'108'800, kZone = 9 * 3600;
  engine::Clock::SetUtcNowTicks(kNoon * kSecond, kZone * kSecond);
  MonsterButton cell;
  cell.deadAtSecond = kNoon + kZone - 45;
  EXPECT_EQ(cell.make_recovery_text(), "System:REST_SECOND {555}");
  EXPECT_EQ(cell.lastDispRecoverTime, 555);
  engine::Clock::Reset();
}

TEST(VornPieces, AFeedNamesItsPictureWithAtLeastTwoDigits) {
  // The engine must be registered before the scene object and its sprite are made. Clear at the
  // end removes them again.
  engine::RegisterEngine();
  MonsterMergeFeedAnimation feed;
  feed.spriteMonster = &engine::SceneObject::Create("Feed")->Add<engine::Sprite>();
  // The number is padded to two digits but never cut, so 7 becomes 07 and 1013 stays whole.
  for (const auto& [number, name] :
       {std::pair{7, "enemy07_move_BL_1"}, {1013, "enemy1013_move_BL_1"}}) {
    feed.SetFeed(number, 0.5f);
    EXPECT_EQ(feed.spriteMonster->SpriteName(), name);
  }
  engine::Scenes::Clear();
}

}  // namespace
