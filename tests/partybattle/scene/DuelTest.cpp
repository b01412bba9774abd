// What the roads of duels do not come to.

#include "engine/frame/Frame.h"
#include "engine/ui/ProgressBar.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/GradeGauge.h"
#include "partybattle/scene/result/UIProgressBarAnimation.h"
#include "partybattle/scene/run/BattleOutcome.h"
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

// Sets up battles but does not play them: the tests put turn and hit points where they want them
// and ask the scene's classes what follows.
class Duels : public BattleTest {
 protected:
  void SetUpIdlers(size_t own) {
    match.parties = {};
    while (match.parties[0].size() < own) match.parties[0].push_back(Idler());
    match.parties[1] = {Idler()};
    battle.SetUp();
  }

  // The keys of what has been counted, but for the highest hit points.
  std::string Counted() {
    std::string keys;
    for (const auto& [key, count] : BattleOutcome::Book(pvp).stats) {
      // sizeof counts the terminating null, so five characters go: the four of "+pvp" and the one
      // after them.
      if (count > 0 && key.starts_with('+')) keys += key.substr(sizeof("+pvp")) + ' ';
    }
    return keys;
  }

  static UserRecords::StackItem Item(const std::string& special) {
    UserRecords::StackItem item;
    item.Template = std::make_shared<Master::StackItemTemplate>();
    item.Template->Special = special;
    return item;
  }
};

TEST_F(Duels, AWinIsBookedByItsTurnAndItsWounds) {
  const struct {
    size_t members;
    int turn, firstMembersHitPoints;
    // Turns count from zero, so 4 is the fifth turn and still earns turn5, 7 earns win_turn8, and
    // 10 is too late for turn10. With four members no_dead is missing although nobody fell. The
    // last two rows set 40 and 39 against the foe's 40.
    const char* counted;
  } cases[] = {
      {5, 4, 40, "turn5 turn10 same_property no_dead no_damage "},
      {5, 7, 39, "turn10 same_property win_turn8 no_dead "},
      {4, 9, 40, "turn10 same_property no_damage "},
      {5, 10, 0, "same_property "},
      {1, 2, 40, "turn5 turn10 same_property no_damage "},  // a tie
      {1, 2, 39, ""},                                       // a loss
  };
  for (const auto& [members, turn, hitPoints, counted] : cases) {
    SetUpIdlers(members);
    pvp.rule->nowTurn = turn;
    battle.Member(1).hitPoint = hitPoints;
    EXPECT_EQ(Counted(), counted) << members << " members in turn " << turn;
  }
}

TEST_F(Duels, AnItemOfTheTowerNeedsSomethingToDoAndServesOnceAStage) {
  SetUpIdlers(2);
  PVPManagerParam& param = PVPManagerParam::Instance();
  param.SoloDuelHistory = std::make_shared<SoloDuelHistory>();
  const auto usable = [&] {
    std::string kinds;
    for (const std::string kind : {"heal", "resurrect", "assist", "overkill", "attack"}) {
      // Despite its name TryUseItem uses nothing up, so the same kinds can be asked about again
      // and again. It is CanUseItem, further down, that marks a kind as used.
      if (param.TryUseItem(Item(kind))) kinds += kind + ' ';
    }
    return kinds;
  };
  param.Tower().AssistGauge = 1199;
  // Both members are unhurt, which rules out heal and resurrect. The gauge is one short of 1200,
  // where assist stops being usable.
  EXPECT_EQ(usable(), "assist overkill attack ");
  param.Tower().AssistGauge = 1200;
  pvp.UsedCandy = 10;
  battle.Member(1).hitPoint = 0;
  // The candy already used blocks overkill. The fallen member does not count as wounded, so heal
  // has nothing to do, yet at 39 in the next step both heal and resurrect are usable.
  EXPECT_EQ(usable(), "resurrect attack ");
  battle.Member(1).hitPoint = 39;
  EXPECT_EQ(usable(), "heal resurrect attack ");

  EXPECT_TRUE(param.CanUseItem(Item("heal")));
  // The first yes has used up heal for this stage. Attack is counted separately, and
  // ResetUsedItem() frees them again.
  EXPECT_FALSE(param.CanUseItem(Item("heal")));
  EXPECT_TRUE(param.CanUseItem(Item("attack")));
  param.ResetUsedItem();
  EXPECT_TRUE(param.CanUseItem(Item("heal")));
}

TEST_F(Duels, PointsRunOverEveryGradeThatTheyTouch) {
  using Segment = GradeGauge::Segment;
  // The list is shared by the whole process, so it is swapped out here and put back at the end.
  const auto before = std::exchange(Master::PvpGrade::List, {});
  for (const auto& [top, bottom] : {std::pair(100, 0), {200, -100}, {50, 50}, {10000, -400}}) {
    Master::PvpGrade& grade = *Master::PvpGrade::List.emplace_back(new Master::PvpGrade);
    grade.PromotePoint = top;
    grade.DepromotePoint = bottom;
  }
  // Going up, a grade runs to its top and the next one starts at 0. Going down, it runs to its
  // bottom, -100, and the lower grade starts at its top, 100.
  EXPECT_THAT(GradeGauge::Segments(0, 80, 2, 20),
              ElementsAre(Segment{80, 100, 0}, Segment{0, 200, 1}, Segment{0, 20, 2}));
  EXPECT_THAT(GradeGauge::Segments(1, 10, 0, 70),
              ElementsAre(Segment{10, -100, 1}, Segment{100, 70, 0}));

  EXPECT_FLOAT_EQ(GradeGauge::Cover(50, 0), 0.25f);
  // Cover is the part left unfilled: -25 lies 75 above the bottom in a span of 300, so a quarter
  // is filled and 0.75 is covered.
  EXPECT_FLOAT_EQ(GradeGauge::Cover(-25, 1), 0.75f);
  // Points beyond the top are clamped.
  EXPECT_EQ(GradeGauge::Cover(999, 1), 0);
  // Top and bottom are both 50 here, so there is no span to divide by.
  EXPECT_EQ(GradeGauge::Cover(50, 2), 1) << "a grade without a span";
  EXPECT_EQ(GradeGauge::Text(50, 0), "50/100");
  EXPECT_EQ(GradeGauge::Text(50, 3), "50");
  Master::PvpGrade::List = before;
}

TEST(ExperienceBar, ATimedMoveWaitsRunsAndStopsAtItsGoal) {
  engine::SceneObject& object = *engine::SceneObject::Create("Bar");
  auto& animation = object.Add<UIProgressBarAnimation>();
  animation.bar = &object.Add<engine::ProgressBar>();
  animation.SetFromToValue(0.2f, 0.8f, 1, 0.5f);
  // Each step runs ten frames of 0.05, half a second. The first goes by in the wait of 0.5, the
  // second reaches the middle of the one-second move, the third the goal, and the fourth shows
  // that it stays there.
  for (const float expected : {0.2f, 0.5f, 0.8f, 0.8f}) {
    engine::Frame::Run(0.05, 10);
    EXPECT_NEAR(animation.bar->Value(), expected, 0.01f);
  }
  object.DestroyNow();
}

}  // namespace
}  // namespace RogueLib
