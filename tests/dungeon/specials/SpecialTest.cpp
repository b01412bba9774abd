/*
 * Tests skills from their JSON to their outcome: the cells and targets a scope finds, the effects
 * on the run, passive specials, party battles, the cues of the scene and the commands that items
 * run on the bag. Most tests build a skill on the stage of SkillStage, run it and compare Changes,
 * or aim it and read its Scope. TakeDraws, TakeIds and TakeCommands hand over what has gathered
 * since they were last called, so the order of these calls is part of each check. CueRecorder
 * stands in for the presentation and has to be alive when the cues are played.
 */
#include <gmock/gmock.h>

#include "account/MonsterVorn.h"
#include "dungeon/core/run/EffectCue.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeon/specials/items/SpecialItem.h"
#include "engine/frame/Frame.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/core/PartyDouble.h"
#include "tests/dungeon/specials/SkillStage.h"
#include "tests/support/Expect.h"

namespace RogueLib {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class SpecialTest : public testing::Test, public SkillStage {
 protected:
  // The framework makes a new fixture for each test, so each one starts from a fresh stage and
  // snapshot.
  SpecialTest() { Begin(); }

  // From where the player began: "1,0 2,0".
  std::string Cells(const std::vector<POINT>& cells) const {
    std::string text;
    for (const POINT& cell : cells) {
      const POINT step = cell - At('@');
      text += (text.empty() ? "" : " ") + std::to_string(step.x) + "," + std::to_string(step.y);
    }
    return text;
  }

  // Takes the keys of a skill without the outer braces and adds a special that does nothing, so
  // that only the scope matters. The mask has one bit for each direction; 255 lets all eight
  // through.
  std::shared_ptr<Special> Aimed(const std::string& keys, uint8_t mask = 255) {
    auto special = Build("{" + keys + R"(,"special":{"type":"none"}})");
    EXPECT_TRUE(special->Aim(player.position, player.direction, mask));
    return special;
  }

  // With no itemNos the commands work on the contents of the folder; otherwise on the items named.
  void RunAction(const std::string& action, int folderNo, std::vector<int> itemNos = {}) {
    const auto chain = SpecialItemUtil::CreateSpecial(SkillJson::Parse(action).get());
    chain->ItemTarget = SpecialItem::ITEM_TARGET::PLAYERBAG;
    chain->FolderItemNo = folderNo;
    chain->ItemNo = std::move(itemNos);
    chain->ExecuteStart();
  }

  // A folder for four with one item of each code in it; its number.
  int Folder(const std::vector<std::string>& codes) {
    // The stack count of a folder is its room, here four. Tests count on the numbers that follow:
    // the first code gets the folder's number plus one, the second plus two.
    content->NewItem("BOX", "folder").MergeCount = 4;
    const int folderNo = Give("BOX");
    playerManager.BagSlot(folderNo)->stackCount = 4;
    for (const std::string& code : codes) {
      // Ten is the largest stack of each item; the types differ so that a command can tell the
      // wand from the rest.
      content->NewItem(code, code == "WAND" ? "wand" : "potion").MergeCount = 10;
      playerManager.BagSlot(Give(code))->parentNo = folderNo;
    }
    return folderNo;
  }
};

// --- scopes ---

TEST_F(SpecialTest, ScopesCoverTheirCellsInOrder) {
  // Enemy a stands at 1,0 and b at 3,0, and y grows to the south. A plain straight line stops at
  // a, while pierce and direct_attack go on to b. The rays of the cross end on the first wall
  // cell: the room reaches to -2,0, so the path ends with -3,0. A scope without a range covers
  // nothing, yet Aim succeeds.
  const struct {
    std::string keys, path, targets;
    uint8_t mask = 255;
  } cases[] = {
      {R"("scope":"self")", "0,0", "0,0"},
      {R"("scope":"straight","range":5)", "1,0", "1,0"},
      {R"("scope":"straight","range":4,"pierce":true)", "1,0 2,0 3,0 4,0", "1,0 3,0"},
      {R"("scope":"direct_attack","range":3)", "1,0 2,0 3,0", "1,0 3,0"},
      {R"("scope":"straight")", "", ""},
      {R"("scope":"threeway","range":1)", "1,0 1,-1 1,1", "1,0"},
      {R"("scope":"threeway","range":1)", "1,-1", "", ToBit(DIRECTION::NORTHEAST)},
      {R"("scope":"fiveway","range":1)", "0,-1 1,-1 1,0 1,1 0,1", "1,0"},
      {R"("scope":"eightway","range":1)", "1,0 1,1 0,1 -1,1 -1,0 -1,-1 0,-1 1,-1", "1,0"},
      {R"("scope":"cross","range":9)", "1,0 0,1 0,2 0,3 -1,0 -2,0 -3,0 0,-1 0,-2 0,-3", "1,0"},
      {R"("scope":"beam","range":2)", "1,0 1,1 2,1 1,-1 2,-1", "1,0"},
      {R"("scope":"around","range":1,"center":true)", "-1,-1 -1,0 -1,1 0,-1 0,0 0,1 1,-1 1,0 1,1",
       "0,0 1,0"},
      {R"("scope":"ROOM","range":1,"target":"player")", "-1,-1 -1,0 -1,1 0,-1 0,1 1,-1 1,0 1,1",
       ""},
  };
  for (const auto& [keys, path, targets, mask] : cases) {
    const auto scope = Aimed(keys, mask)->Scope;
    EXPECT_EQ(Cells(scope->Path), path) << keys;
    EXPECT_EQ(Cells(scope->Targets), targets) << keys;
  }
  // One flag for each of the three rays, in the order of the path: only the one straight ahead
  // meets an enemy.
  EXPECT_THAT(Aimed(R"("scope":"threeway","range":1)")->Scope->IsHitStraightPathTargets,
              ElementsAre(true, false, false));
  EXPECT_EQ(TakeDraws(), 0);
}

TEST_F(SpecialTest, TargetsAreFilteredSortedAndCut) {
  // Three enemies differ in traits and health: a has none and 100, b has FLY and 30, this one has
  // both traits and 70.
  PutEnemy(Near(4, 1), "ROCK,FLY").hitPoint = 70;
  b->AddDriverParam("FLY");
  b->hitPoint = 30;
  // With "priority" the enemy that has both traits comes before b, which has only FLY. "hp" puts
  // the healthiest first and "-hp" the weakest; without a limit, just one target is left.
  const struct {
    std::string keys, targets;
  } cases[] = {
      {R"("without_rock":true)", "1,0 3,0"},
      {R"("only_rock":true)", "4,1"},
      {R"("only":"FLY","without":["ROCK"])", "3,0"},
      {R"("priority":["FLY","ROCK"],"max_num":2)", "4,1 3,0"},
      {R"("order":"hp")", "1,0"},
      {R"("order":"-hp","limit":2)", "3,0 4,1"},
  };
  for (const auto& [keys, targets] : cases) {
    EXPECT_EQ(Cells(Aimed(R"("scope":"room",)" + keys)->Scope->Targets), targets) << keys;
  }
  EXPECT_EQ(TakeDraws(), 0);
  // With no order given, the one target is picked at random, so only the number of targets and the
  // draws can be checked.
  EXPECT_EQ(Aimed(R"("scope":"room","max_num":1)")->Scope->Targets.size(), 1);
  EXPECT_EQ(TakeDraws(), 2);
}

// --- the pipeline ---

TEST_F(SpecialTest, ASkillThatFailsIsLoggedAndThrowsNothing) {
  // Each skill fails one stage further on: the first two are not built, the third cannot be aimed
  // and the last aims but does not run. ElementsAre also proves that each failure logs a single
  // line.
  LogLines log;
  EXPECT_FALSE(Build(R"({"scope":"self","target":"nobody","special":{"type":"none"}})"));
  EXPECT_FALSE(Build(R"({"scope":"self","special":{"type":"none"},"next":{"scope":"self"}})"));
  EXPECT_FALSE(Build(R"({"scope":"floor","special":{"type":"none"}})")->Aim(At('@'), {}));
  const auto mix = Build(R"({"scope":"self","special":{"type":"mix"}})");
  EXPECT_TRUE(mix->Aim(At('@'), {}));
  EXPECT_FALSE(mix->Run(At('@'), {}));
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("nobody"), HasSubstr("\"special\" is missing"),
                                      HasSubstr("invalid scope FLOOR"), HasSubstr("specials")));
}

TEST_F(SpecialTest, AnArrowIsUsedUpAndFallsWhereItMisses) {
  // The text ends inside the outer object, so that more can add further keys before the brace
  // closes it.
  const auto shot = [](const char* more) {
    return std::string(
               R"({"scope":"threeway","range":1,"is_arrow":true,"special":{"type":"bow","amount":10})") +
           more + "}";
  };
  // Without arrows Aim and Run still succeed, as Use asserts, but nobody is hit and no message is
  // sent.
  player.arrow = 0;
  Remember();
  Use(player, shot(""));
  EXPECT_EQ(Changes(), "");
  EXPECT_THAT(TakeIds(), IsEmpty());

  const char* chained =
      R"(,"next":{"scope":"self","need_brave":3,"special":{"type":"invincible","turn":2}})";
  player.arrow = 2;
  // One short of need_brave, so the chained link is left out. Three rays fly, yet one arrow is
  // taken.
  player.braveChainCount = 2;
  Remember();
  Use(player, shot(chained));
  EXPECT_EQ(Changes(), "a.hp=90 p.arrows=1");

  // Exactly need_brave is enough. The count is not spent, or p.brave would be among the changes.
  player.braveChainCount = 3;
  Remember();
  Use(player, shot(chained));
  EXPECT_EQ(Changes(), "a.hp=80 items=2 p.arrows=0 p.invincible=2");
}

TEST_F(SpecialTest, ProtectionsOfTheSkillComeBeforeItsEffect) {
  a->AddDriverParam("PROTECT_MISSILE");
  b->AddDriverParam("PROTECT_WATER");
  Remember();
  const std::string attack = R"({"scope":"room","special":{"type":"attack","amount":10},)";
  // The throw effect alone makes this attack a missile, from which a is protected.
  Use(player, attack + R"("effect":{"type":"throw"}})");
  EXPECT_EQ(Changes(), "b.hp=90");
  // Without the throw a is hit, and now b is protected. The snapshot is still the one from before
  // both attacks, so b.hp=90 stems from the first.
  Use(player, attack + R"("protect_type":"WATER"})");
  EXPECT_EQ(Changes(), "a.hp=90 b.hp=90");
}

TEST_F(SpecialTest, TheFarthestIsBlownBackFirst) {
  // b goes from 3 to 5 and so clears cell 3, where a lands from 1. In the other order b would
  // stand in the way of a.
  Use(player,
      R"({"scope":"straight","range":3,"pierce":true,"special":{"type":"blowback","len":2}})");
  EXPECT_EQ(Changes(), "a.cell=3,0 b.cell=5,0");
}

TEST_F(SpecialTest, TheFarthestAreSummonedAndWarpsStayInRange) {
  const int kind = b->excelId;
  // Of the same kind as b but in the second room, so it is the farther of the two that could be
  // summoned.
  const EnemyClass& far = PutEnemy(Near(10, 0), kind);
  Use(*a, R"({"scope":"player","special":{"type":"summon_enemy","num":1,"range":1,"target_id":)" +
              std::to_string(kind) + "}}");
  // A distance below 2 means one of the eight cells around the player, as a diagonal step is about
  // 1.41 long.
  EXPECT_LT((far.position - player.position).Length(), 2);
  EXPECT_EQ(b->position, At('b'));
  EXPECT_EQ(TakeDraws(), 1);

  Use(*b, R"({"scope":"self","special":{"type":"warp","range":1}})");
  // Greater than 0, because a warp must not end on the cell where it began.
  EXPECT_THAT((b->position - At('b')).Length(), testing::AllOf(testing::Gt(0), testing::Lt(2)));
  EXPECT_EQ(TakeDraws(), 1);
}

TEST_F(SpecialTest, ABombInItsOwnBlastDiesOnceAndBurnsWhatIsNotExclusive) {
  content->NewItem("STRAW");
  content->NewItem("RELIC").IsExclusive = true;
  PutItem(Near(2, 1), "STRAW");
  PutItem(Near(2, -1), "RELIC");
  // Puts a new bomb between a and b and counts the messages of death. The "only" filter keeps a
  // and b out, whose traits were cleared, so the single death is that of the bomb, whether or not
  // its own cell is part of the scope.
  const auto deaths = [&](const char* center) {
    Use(PutEnemy(Near(2, 0)),
        std::string(R"({"scope":"around","range":1,"target":"enemy","center":)") + center +
            R"(,"only":"EXPLOSIONCENTER","special":{"type":"explosion","amount":500}})");
    return std::ranges::count_if(TakeMessages(), [](Message message) {
      return message == Message::EnemyPerished || message == Message::EnemyDefeated;
    });
  };
  EXPECT_EQ(deaths("false"), 1);
  EXPECT_EQ(deaths("true"), 1);
  EXPECT_FALSE(map.getItemData(Near(2, 1).x, Near(2, 1).y));
  // The relic is what is left; the straw has burnt.
  EXPECT_EQ(map.itemDict.size(), 1);
}

TEST_F(SpecialTest, ASlantingTunnelCanBeWalkedAndTheRestLooksAsBefore) {
  Floor({"@###", "#a##", "####", "###b"});
  map.mapchipNoData = std::make_shared<ChipLists>();
  // With the same chip in the whole list, any cell that the tunnel redraws shows 102. The 41 and
  // the 8 set below can therefore stay only if their cells are left alone.
  map.mapchipNoData->mapChipNoDataList.assign(48, 102);
  const POINT brazier = At('@') + POINT(3, 1);
  map.mapArray[brazier].backMapChipId = 41;
  map.mapArray[At('a')].baseMapChipId = 8;  // spikes
  player.direction = DIRECTION::SOUTHEAST;
  playerManager.UseSkill(R"({"scope":"straight","range":3,"special":{"type":"breakdownwall"}})",
                         false, PlayerManager::kAllVorns);
  EXPECT_EQ(map.mapArray[brazier].backMapChipId, 41);
  EXPECT_EQ(map.mapArray[At('a')].baseMapChipId, 8);
  EXPECT_EQ(map.mapArray[At('a') + POINT(0, 1)].backMapChipId, 102);  // the side of the tunnel
  // Three diagonal steps lead from 0,0 through 1,1 and 2,2 to b at 3,3, which shows that the
  // corners beside them do not block the way.
  for (int i = 0; i < 3; ++i) Walk(DIRECTION::SOUTHEAST);
  EXPECT_EQ(player.position, At('b')) << Picture();
}

TEST_F(SpecialTest, TheThunderPowerComesAfterTheUpdateWithoutAnyScene) {
  // The power must not depend on a callback of the scene: with these off it is still missing right
  // after Use, and one frame brings it.
  runsCallbacks = false;
  Use(*a, R"({"scope":"self","special":{"type":"emperor_of_thunder"}})");
  EXPECT_FALSE(a->IsInvincible());
  engine.UpdateFrame(true);
  EXPECT_EQ(Changes(),
            "a.actions=2 a.driver=MOVERANDOM50 a.haste=127 a.invincible=127 a.power=127");
}

TEST_F(SpecialTest, SpecialsThatSetEachOtherOffComeToAnEnd) {
  LogLines log;
  MovePlayer(Near(-2, 0), DIRECTION::EAST);  // with his back to the wall
  const std::string push = R"({"scope":"self","special":{"type":"step_back"}})";
  // The trap under his feet holds the same push. He cannot step back, stays on the trap and sets
  // it off again, so the chain has to be cut short, which the log tells.
  PutTrap(player.position, content->NewTrap("special", push).Id);
  Use(player, push);
  EXPECT_THAT(log.Take(), Contains(HasSubstr("without end")));
}

TEST_F(SpecialTest, PassiveSpecialsAnswer) {
  // at(0) throws if no special was built. The specials read the player when they are asked, so
  // changes made to him after this call count.
  const auto passive = [&](const char* json) {
    return SpecialUtil::CreatePassiveSpecial(SkillJson::Parse(json), &player).at(0);
  };
  const auto guard = passive(R"({"type":"guard","element":["fire","WATER"],"prob":99})");
  // An element that is not in the list gives no answer and costs no draw. Upper and lower case do
  // not matter: "fire" in the list matches FIRE.
  EXPECT_EQ(guard->OnEvent("TREE"), nullptr);
  EXPECT_EQ(TakeDraws(), 0);
  EXPECT_EQ(guard->OnEvent("FIRE"), true);
  EXPECT_EQ(TakeDraws(), 1);

  const auto value = passive(R"([{"type":"value","pow":10,"pow_brave":20,"need_brave":5}])");
  player.braveChainCount = 4;
  EXPECT_EQ(value->OnEvent(nullptr), 10);
  // The higher value counts from need_brave on, not only above it.
  player.braveChainCount = 5;
  EXPECT_EQ(value->OnEvent(nullptr), 20);

  const auto amplify =
      passive(R"({"type":"amplify","target":{"SLEEP":2,"FLY":1.25},"hp":{"30":1.5}})");
  const auto answer = [&] {
    const AmplifyDamageInfo info = amplify->AmplifyDamage(*a);
    return std::pair(info.Amplifier, info.ShowFlash);
  };
  player.hitPoint = 31;
  a->AddDriverParam("FLY");
  // Amplifiers add up by what they have above 1, so FLY with 1.25 gives 0.25. At 31 hit points the
  // "30" entry does not count yet.
  EXPECT_EQ(answer(), std::pair(0.25f, false));
  a->sleepRateCount = 1;
  player.hitPoint = 30;
  // SLEEP adds 1, FLY 0.25 and the low health 0.5, which makes 1.75. These fractions are exact as
  // floats, so they can be compared directly.
  EXPECT_EQ(answer(), std::pair(1.75f, true));
}

// --- party battles ---

TEST_F(SpecialTest, InAPartyBattleSkillsTellPartiesApartAndFeverGrows) {
  struct Battle : PartyDouble {
    using PartyDouble::PartyDouble;
    // Finds members by their cell among those the test has put into field; an empty cell gives
    // null.
    EnemyClass* FindPosition(const POINT& cell) const override {
      const auto member = std::ranges::find(field, cell, &EnemyClass::position);
      return member == field.end() ? nullptr : *member;
    }
  };
  EnemyClass& ally = PutEnemy(Near(1, 1));
  Battle battle(*this);
  battle.field = {b, a, &ally};
  // Seen from a, ally is a friend and b the foe. The caster is not among his own "pvp_player"
  // targets.
  a->pvpData.partyNo = ally.pvpData.partyNo = 2;
  b->pvpData.partyNo = 1;
  const auto targets = [&](const std::string& whom) {
    const auto special =
        Build(R"({"scope":"room","special":{"type":"none"},"target":")" + whom + "\"}");
    special->Aim(a->position, a->direction);
    EXPECT_EQ(special->Scope->TeamDir, 1);
    return Cells(special->Scope->Targets);
  };
  EXPECT_EQ(targets("pvp_enemy"), "3,0");
  EXPECT_EQ(targets("pvp_player"), "1,1");

  // Level 1 counts tenfold, the hits a tenth and two tenths.
  battle.IsOverKillMode = true;
  b->level = 1;
  // The first hit costs 10 * 10 * 0.1 = 10 and leaves 90, the second 10 * 10 * 0.2 = 20 and leaves
  // 70. The second attack relies on the first having raised the fever.
  for (const int left : {90, 70}) {
    Use(*a, R"({"scope":"room","target":"pvp_enemy","special":{"type":"attack","amount":10}})");
    EXPECT_EQ(b->hitPoint, left);
  }
}

// --- presentation ---

class CueRecorder : public RunPort {
 public:
  void PlayEffect(const EffectCue& cue) override { cues.push_back(cue); }
  void AddMessage(const std::string& text) override { lines.push_back(text); }
  // Counts the waits that are still open, so 0 means that nothing holds the scene any longer.
  void BeginScriptWait() override { ++waits; }
  void EndScriptWait() override { --waits; }

  std::vector<EffectCue> cues;
  std::vector<std::string> lines;
  int waits = 0;
  // Declared last, so that the lists exist before the port is opened and outlive it.
  Port<RunPort> port{*this};
};

TEST_F(SpecialTest, TheSceneWaitsAsLongAsTheEffectsTake) {
  // The seconds are those of the whole skill, not a sum over its parts: water_laser with banish
  // takes 1.3, as long as water_laser in the beam, and a throw beside an effect with a delay of
  // 1.5 takes 1.5. Cues need not match cells either, as the beam covers five cells with three
  // cues.
  const struct {
    std::string skill;
    size_t cues;
    float seconds;
  } cases[] = {
      {R"("scope":"direct_attack","range":3,"special":{"type":"cutoff"})", 6, 0.6f},
      {R"("scope":"around","range":1,"special":{"type":"cutoff"})", 8, 0.2f},
      {R"("scope":"self","special":{"type":"cutoff"})", 0, 0},
      {R"("scope":"direct_attack","range":4,"special":{"type":"bow"})", 1, 0.4f},
      {R"("scope":"fiveway","range":1,"special":{"type":"artemis_arrow"})", 5, 1},
      {R"("scope":"self","special":[{"type":"water_laser"},{"type":"banish"}])", 1, 1.3f},
      {R"("scope":"beam","range":2,"special":{"type":"water_laser"})", 3, 1.3f},
      {R"("scope":"self","special":[])", 0, 0},
      {R"("scope":"threeway","range":1,"effect":{"type":"rotate","delay":0.1})", 3, 1},
      {R"("scope":"direct_attack","range":12,"effect":{"type":"wave"})", 9, 2},
      {R"("scope":"direct_attack","range":7,"effect":{"type":"throw","hit_effect":"X","speed":2})",
       2, 0.6f},
      {R"("scope":"straight","range":1,"effect":[{"type":"throw"},{"type":"self","delay":1.5}])", 2,
       1.5f},
      {R"("scope":"around","range":1,"effect":{"type":"around"})", 8, 0.1f},
      {R"("scope":"self","effect":{"type":"team_wave"})", 50, 0.9f},
  };
  for (const auto& [skill, cues, seconds] : cases) {
    // Rows that test an effect name no special, so one that does nothing is added to them.
    const bool hasKind = skill.find("special") != std::string::npos;
    const auto special = Build("{" + skill + (hasKind ? "}" : R"(,"special":{"type":"none"}})"));
    special->Aim(player.position, player.direction);
    special->Execute(player.position, {}, player.direction);
    // Execute only queues the cues and TakeCommands plays them, so it is enough that the recorder
    // exists from here on.
    CueRecorder scene;
    TakeCommands();
    EXPECT_EQ(scene.cues.size(), cues) << skill;
    EXPECT_NEAR(special->Delay, seconds, 0.001) << skill;
  }
}

TEST_F(SpecialTest, AnEnemyMayInvokeASkillWithSeveralEffects) {
  a->UseSkill(R"({"scope":"self","effect":[{"type":"self"}],"special":{"type":"none"}})", nullptr,
              true);
  EXPECT_THAT(TakeIds(), Contains("P152"));
}

TEST_F(SpecialTest, AcrossAPartyBattleOnlyTheWaysToTheTargetsAreLit) {
  for (const char* keys : {R"("scope":"eightway","range":4,"pierce":true)", R"("scope":"room")"}) {
    const auto special = Aimed(keys);
    // Changed after aiming, so the targets stay a and b while the effects are shown as in a party
    // battle.
    special->Scope->targetType = SpecialScope::TargetType::PVP_ENEMY;
    CueRecorder scene;
    EXPECT_NEAR(SpecialUtil::TestEffect(*special->Scope, "Fire", -1, "Glow"), 0.3, 0.001) << keys;
    // Both targets lie on one line, so the way to b at 3,0 covers both: three cells, each with
    // "Fire" and "Glow", make six cues.
    EXPECT_EQ(scene.cues.size(), 2 * 3) << keys;  // one of the two stands in front of the other
    EXPECT_NEAR(SpecialUtil::ShowTeamWaveEffect(*special->Scope, "Fire", 1, 10, "", 0), 0.3, 0.001);
    // The wave has no second effect and adds one cue for each of the three cells, which makes
    // nine.
    EXPECT_EQ(scene.cues.size(), 3 * 3) << "in place of a wave over both parties";
  }
}

TEST_F(SpecialTest, EachScriptedEffectHoldsTheSceneUntilItEndsOrFails) {
  // A yield hands over to the next frame: slow lasts for as many frames as its entry says, while
  // broken raises its error after one. No function is defined for "missing".
  TestContent::RunScript(R"(Effects = Effects or {}
    function Effects.slow(scope, entry) for i = 1, entry.frames do coroutine.yield() end end
    function Effects.broken() coroutine.yield() error("no") end)");
  ExpectErrors errors;
  CueRecorder scene;
  SpecialUtil::ShowJsonEffect(
      Aimed(R"("scope":"self")")->Scope,
      *SkillJson::Parse(R"([{"type":"slow","frames":6},{"type":"broken"},{"type":"missing"}])"));
  // Only the two effects that exist hold the scene.
  EXPECT_EQ(scene.waits, 2);
  for (int i = 0; i < 3; ++i) engine::Frame::Run(0.1f);
  // broken has failed by now, and its wait is closed all the same; slow still has frames to go.
  EXPECT_EQ(scene.waits, 1);
  for (int i = 0; i < 5; ++i) engine::Frame::Run(0.1f);
  EXPECT_EQ(scene.waits, 0);
}

// --- items ---

TEST_F(SpecialTest, AMessageWithoutTextsCarriesAnEmptyObject) {
  Use(player, R"({"scope":"self","special":{"type":"view_trap"}})");
  const auto commands = TakeCommands();
  const auto revealed =
      std::ranges::find(commands, Message::TrapsRevealed, &COMMAND::DATA::message);
  // Stops the test here, as the line below would otherwise read past the end of the commands.
  ASSERT_NE(revealed, commands.end());
  EXPECT_EQ(revealed->paramJson, "{}");
}

TEST_F(SpecialTest, AHealerWithNobodyToHealFillsNoLines) {
  const std::string healing = R"({"scope":"self","special":{"type":"heal","amount":5}})";
  const auto linesAfterHealing = [&](const CharacterData& whom) {
    // A new recorder for each call starts the count at zero; TakeCommands has to run while it
    // lives to bring it the lines.
    CueRecorder scene;
    Use(whom, healing);
    TakeCommands();
    return scene.lines.size();
  };
  EXPECT_EQ(linesAfterHealing(*a), 0u);
  // Now there is something to heal, so the same skill on the same enemy does give a line.
  a->hitPoint -= 2;
  EXPECT_EQ(linesAfterHealing(*a), 1u);
  EXPECT_EQ(linesAfterHealing(player), 1u) << "he is told that he has wasted it";
}

TEST_F(SpecialTest, StacksGrowToTheirMaximumExceptTheTypeThatIsNamed) {
  const int box = Folder({"HERB", "WAND"});
  PLAYER::BAG& herb = *playerManager.BagSlot(box + 1);
  PLAYER::BAG& wand = *playerManager.BagSlot(box + 2);
  // Two below the maximum of 10. Even the smallest amount, 3, would go beyond it, so the result is
  // the same whatever is drawn.
  herb.stackCount = wand.stackCount = 8;
  RunAction(R"({"command":"StackItem","params":{"rate":100,"val":"3~5","fitting_type":"wand"}})",
            box);
  EXPECT_EQ(std::pair(herb.stackCount, wand.stackCount), std::pair(10, 8));
  EXPECT_EQ(TakeDraws(), 1);
  // The command reports the 2 that were really added, not the amount drawn.
  EXPECT_EQ(TakeCommands().at(0).dataJson, R"({"itemCode":"HERB","itemCount":2})");

  RunAction(R"({"command":"durability","param":{"rate":100,"val":2,"ignore_item_id":"HERB"}})",
            box);
  EXPECT_EQ(std::pair(herb.durability, wand.durability), std::pair(0, 2));
}

TEST_F(SpecialTest, CopiesFillTheFolderAndLossesEndWithItsLastItem) {
  const int box = Folder({"HERB", "WAND"});
  // Two of the four places are taken, so only two of the five copies are made.
  RunAction(R"({"command":"copy","param":{"rate":100,"count":5,"fitting_type":"wand"}})", box);
  EXPECT_EQ(playerManager.FolderCount(box), 4);
  EXPECT_THAT(TakeIds(), ElementsAre("P79", "P79"));
  // The first link has no command and is passed over. The loss asks for nine items but ends with
  // the fourth, when the folder is empty.
  RunAction(R"([{"param":{}},{"command":"lost","param":{"rate":100,"count":9}}])", box);
  EXPECT_EQ(playerManager.FolderCount(box), 0);
  EXPECT_THAT(TakeIds(), ElementsAre("A12", "A12", "A12", "A12"));
  // Covers both actions, as the draws were not taken in between.
  EXPECT_EQ(TakeDraws(), 3);
}

TEST_F(SpecialTest, AnItemIsAppraisedOnce) {
  const int box = Folder({"HERB"});
  ExcelDataManager::Instance()->nameDictCache["HERB"] = {1, false};
  playerManager.BagSlot(box + 1)->SetIsGetNotification(false);
  // The second run finds the item already appraised and answers with another message.
  for (int i = 0; i < 2; ++i) RunAction(R"({"command":"appraisal"})", box, {box + 1});
  EXPECT_THAT(TakeIds(), ElementsAre("S21", "A09"));
}

TEST_F(SpecialTest, AFolderUsesItsSkillAndIsLostWithItsContents) {
  const int box = Folder({"HERB"});
  Remember();
  RunAction(R"({"command":"skill","param":{"rate":100,"lost_rate":100,
      "json":{"scope":"around","range":1,"special":{"type":"bind","turn":2}}}})",
            box);
  // The skill runs although its folder is lost by the same action; bag=0 shows that the herb is
  // gone along with it.
  EXPECT_EQ(Changes(), "a.bind=2 bag=0");
  EXPECT_FALSE(playerManager.BagSlot(box + 1));
}

TEST_F(SpecialTest, ItemsCallOnlyFunctionsThatAScriptDefines) {
  LogLines log;
  TestContent::RunScript("function shout(command) print(command:ParamString('word')) end");
  // shout comes from the script and gets the command with its parameters. print and error belong
  // to Lua itself and are not called, whether named as the command or through "lua", so "hey" is
  // the only line.
  RunAction(R"([{"command":"shout","param":{"word":"hey"}},{"command":"print"},
                {"command":"lua","param":{"function":"error"}}])",
            0);
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("hey")));
}

}  // namespace
}  // namespace RogueLib
