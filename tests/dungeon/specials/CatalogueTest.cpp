/*
 * Uses specials one at a time on a small stage with the player and the enemies a and b, and
 * compares what changed, how many random numbers were drawn and which ids were queued. The tables
 * of KindCase hold the expectations. Check prepares the stage for a case, lets SkillOf wrap the
 * special in a skill, has the player or a use it and reads the results back. The last test goes
 * through the same tables, so a registered kind without a case makes it fail.
 */
#include <set>

#include <gmock/gmock.h>

#include "account/MonsterVorn.h"
#include "dungeon/specials/SpecialRegistry.h"
#include "dungeon/specials/kinds/Lua.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/dungeon/specials/SkillStage.h"

namespace RogueLib {
namespace {

// Decides both who acts and with what scope: the player uses kSelf and kAtA, a uses the others.
enum Aim { kSelf, kAtA, kAtPlayer, kOfA, kAtB };  // kOfA: a on itself; kAtB: a on b

constexpr int kAny = -1;  // the draws are another part's

// The defaults are strict: a case that gives no draws claims that nothing random happens.
struct KindCase {
  Aim aim;
  std::string special;  // the members of the special object, "type" first and without its key
  std::string changes;
  std::string says;  // ids that are queued, in this order, among others; empty: nothing at all
  int draws = 0;     // the player's basic damage on an enemy takes 3, an enemy's on anybody 1
  void (*prepare)(SkillStage&) = nullptr;
};

using S = SkillStage&;
void Asleep(S s) { s.player.sleepRateCount = 4; }
// At 40 of 100 a gain shows as well as a loss: a drain of 30 ends at 10 and 70.
void Wounded(S s) { s.player.hitPoint = s.a->hitPoint = 40; }
void Immune(S s) { s.a->AddDriverParam("PROTECT_STATUS,PROTECT_TELEPORT"); }
void BraveAndImmune(S s) { Immune(s), s.player.braveChainCount = 3; }
void Ailing(S s) {
  s.player.poisonRateCount = s.player.blindRateCount = s.player.hasteRateCount = 9;
}
// An odd sum, so that taking half shows the rounding: 50 go and 51 stay.
void Rich(S s) { s.player.gold = 101; }
void Guarded(S s) { s.player.damageFloorRateCount = 3, s.player.amplifierDamageFloor = 0; }
void NoTeleports(S s) { s.engine.Stage().isTeleportReadyFlag = false; }
void AtWall(S s) { s.MovePlayer(s.Near(-2, 0), DIRECTION::WEST); }
// The turns lie near both limits. Charging by 2 gives 0/0/3, as nothing falls below 0; discharging
// by 3 gives 3/4/6, as 5 + 3 is cut to the BaseTurn of 6.
void Cooling(S s) {
  const int turns[] = {0, 1, 5};
  for (int i = 0; i < 3; ++i) {
    PLAYER::VORN& slot = s.player.equippedVorns[i];
    slot.vorn = TestContent::PlainVorn();
    slot.vorn->Skill = std::make_shared<Master::ActionSkill>();
    slot.vorn->Skill->BaseTurn = 6;
    slot.skillCooldown = turns[i];
  }
}
// The costs add up to 300, so a burst with amount 10 and rate 20 gives 10 + 60 = 70, and the first
// slot takes it whole.
void Costs(S s) {
  auto& slots = s.player.equippedVorns;
  slots[0].burstCost = 100, slots[1].burstCost = 150, slots[2].burstCost = 50;
}
// Disburst by 5 and 10% of the second slot's cost of 150 takes 20 from its 40. Disburst by 50
// empties the second slot, while the first falls only to 99 but is no longer bursted.
void FirstBursted(S s) {
  Costs(s);
  auto& slots = s.player.equippedVorns;
  slots[0].burstPoint = 100, slots[0].bursted = true, slots[1].burstPoint = 40;
}
void Carrying(S s) {
  s.content->NewItem("LOOT");
  s.Give("LOOT");
}
void OneKindOfItem(S s) {
  s.content->NewItem("LOOT");
  s.map.floorAvailableItems = {ExcelDataManager::Instance()->GetItemFromItemCode("LOOT")};
}

// Hit points start at 100, so a.hp=70 is a loss of 30. Draws add up over the blows: three slashes
// at 3 draws make 9.
std::vector<KindCase> AttackCases() {
  // amplify multiplies by the factor of a param that the target has: 10 * 3 = 30 for FLY, with the
  // 5 of ROCK unused. Percentages for one attack type are added up before they apply: 50 * (100 +
  // 20 - 30) / 100 = 45 leaves b 55. An outside_rate of 0.5 turns 30 into 15 for b. Rates of 0 and
  // 100 are settled without a draw, so jabber_punch counts one for its unprotect_rate of 50, and
  // none once confuse_rate is 0.
  std::vector<KindCase> cases = {
      {kAtA, R"("attack","amount":30,"sound":"slash")", "a.hp=70", "P152", 3},
      {kAtA, R"("attack","amount":30,"critical":true)", "a.hp=1", "P160", 3},
      {kAtA, R"("attack","amount":300,"not_dead":true)", "a.hp=1", "P160", 3},
      {kAtA, R"("attack","amount":30,"rand":101)", "a.hp=70", "P160", 3},
      {kAtPlayer, R"("attack","direct":50,"max_hp_rate":20)", "p.hp=70", "P160", 1},
      {kAtPlayer, R"("attack","flight_response_amount":50)", "p.hp=10", "P160", 1, Wounded},
      {kAtA, R"("attack","amount":10,"amplify":{"FLY":3,"ROCK":5})", "a.hp=70", "P160", 3,
       [](S s) { s.a->AddDriverParam("FLY"); }},
      {kAtB, R"("attack","amount":50,"attack_type":"slash")", "b.hp=55", "P160", 1,
       [](S s) {
         s.b->AddDriverParam("SUPPRESS_SLASH:30"), s.a->AddDriverParam("INCREASE_SLASH:20");
       }},
      {kAtA, R"("multislash","amount":10,"turn":3)", "a.hp=70", "P124 P124 P124", 9},
      {kAtA, R"("multislash","amount":100,"turn":3)", "a=dead p.brave=1", "P124 P04 P124 P124",
       kAny},
      {kAtA, R"("multislash","amount":10)", "", ""},
      {kAtA, R"("strong_attack","amount":30)", "a.hp=70", "P144", 3},
      {kAtA, R"("whip_attack","amount":30)", "a.hp=70", "P152", 3},
      {kAtA, R"("fenrir_whip","amount":30,"turn":2)", "a.bind=2 a.hp=70", "P152 P160 P152", 3},
      {kAtB, R"("fenrir_whip","amount":30,"turn":2,"outside_rate":0.5)", "b.bind=2 b.hp=85", "P152",
       1},
      {kAtPlayer, R"("jabber_punch","turn":2,"confuse_rate":100,"unprotect_rate":50)",
       "p.confuse=2", "", 1},
      {kAtPlayer, R"("jabber_punch","turn":2,"confuse_rate":0,"unprotect_rate":50)", "", ""},
      {kAtA, R"("jabber_punch","turn":2,"confuse_rate":100,"unprotect_rate":100)", "a.confuse=2",
       "", 0, Immune},
      {kAtA, R"("jabber_punch","turn":2,"confuse_rate":100,"unprotect_rate":0)", "", "P160", 0,
       Immune},
      {kAtA, R"("fire","amount":30)", "", "P160", 0,
       [](S s) { s.a->AddDriverParam("PROTECT_FIRE"); }},
      {kOfA, R"("emperor_of_thunder","turn":4)", "a.count=4", "P153 P134 P152"},
      {kOfA, R"("water_laser_ready","turn":2)", "a.count=2", "P152 S10"},
      {kAtA, R"("banish","amount":30)", "", ""},
      {kAtA, R"("shot_arrow","amount":50)", "a.hp=70 cooldowns=0/0/4/", "P160", 3, Cooling},
      {kAtPlayer, R"("shot_arrow","amount":50)", "", ""},
      {kAtA, R"("hpdrain","amount":30)", "a.hp=10 p.hp=70", "P160", 3, Wounded},
      {kAtA, R"("hpdrain","amount":30)", "", "P152", 0,
       [](S s) { s.a->AddDriverParam("NotDrain"); }},
      {kAtPlayer, R"("hpdrain","amount":30)", "a=dead p.brave=1 p.hp=70", "P57 P04", kAny,
       [](S s) {  // an undead that chokes on what it drinks is a kill like any other
         s.a->AddDriverParam("HEAL_DAMAGE");
         // Less than the 30 it drinks, which HEAL_DAMAGE turns into damage, so a dies by its own
         // drain.
         s.a->hitPoint = 10;
       }},
      {kAtA, R"("goldup","amount":100,"rate":150)", "a=dead p.brave=1 p.gold=30", "P99", kAny,
       [](S s) { s.a->gold = 20; }},
      {kAtA, R"("goldup","amount":10,"rate":150)", "a.hp=90", "P160", 3,
       [](S s) { s.a->gold = 20; }},
      {kAtPlayer, R"("explosion","amount":500)", "a=dead p.hp=1", "P160", 1},
      {kAtB, R"("explosion","amount":20)", "a=dead b.hp=60", "P160", 1},
      {kAtA, R"("explosion","rate":40)", "a.hp=80 p.hp=50", "P160", 3},
      {kSelf, R"("breakdownwall")", "ground=+2", "", kAny, AtWall},
      {kSelf, R"("breakdownwall")", "", "", 0,
       [](S s) { AtWall(s), s.map.stageData->DriverParam = R"({"skill_removewall":false})"; }},
      {kSelf, R"("breakdownrockwall")", "", "", kAny, AtWall},
      {kOfA, R"("breakdownwallexplosion")", "a=dead ground=+14", "S20", kAny},
  };
  // Given nothing but an amount, these ids must do just what a plain attack does, down to the 3
  // draws.
  for (const std::string id : {"slash", "thunder", "fire", "great_fire", "water_laser", "cutoff",
                               "charge", "artemis_arrow", "bow"}) {
    cases.push_back({kAtA, '"' + id + R"(","amount":30)", "a.hp=70", "P160", 3});
  }
  return cases;
}

// Each ailment: plain, against a protection, forced, and brave on both sides of its threshold.
std::vector<KindCase> AilmentCases() {
  // plain is the id of the ordinary form, name the stem of the forced and the brave one. They
  // differ for rust, whose other forms are acid_force and brave_acid. onEnemy is the change
  // expected on a; poison shows there as hit points, 100 to 50, and not as a count of turns.
  const struct {
    std::string plain, name, onEnemy;
  } ailments[] = {
      {"poison", "poison", "a.hp=50"},
      {"confuse", "confuse", "a.confuse=3"},
      {"hallucinatory", "hallucinatory", "a.visions=3"},
      {"bind", "bind", "a.bind=3"},
      {"sleep", "sleep", "a.actions=0 a.deep=3"},
      {"sleep_paralysis", "sleep_paralysis", "a.actions=0 a.paralysis=3"},
      {"rust", "acid", "a.weak=3"},
      {"silence", "silence", "a.silence=3"},
      {"blind", "blind", "a.blind=3"},
      {"slow", "slow", "a.actions=0 a.slow=3"},
  };
  // Acid on a power-up only ends it and adds no weakness. Sleep keeps poison off the player, but
  // poison_force gets through, and a poison of 3 turns leaves one of 9 as it is. cure_status ends
  // blindness and poison but not haste, which clear_status ends as well; with element, blindness
  // stays because it is not named. disprotect knows that PROTECT_STATUS is a group: naming it
  // removes the single PROTECT_SLOW, and taking PROTECT_POISON out of it leaves the other nine
  // protections one by one.
  std::vector<KindCase> cases = {
      {kAtA, R"("acid","turn":3)", "a.power=0", "P152", 0, [](S s) { s.a->powerUpRateCount = 5; }},
      {kAtPlayer, R"("sleep_paralysis2","turn":3)", "", ""},
      {kAtPlayer, R"("poison","turn":3)", "p.poison=3", "P152 P42"},
      {kAtPlayer, R"("poison","turn":3)", "", "P152 P42", 0, Ailing},
      {kAtPlayer, R"("poison","turn":3)", "", "", 0, Asleep},
      {kAtPlayer, R"("poison_force","turn":3)", "p.poison=3", "P42", 1, Asleep},
      {kAtPlayer, R"("confuse","turn":3)", "p.actions=0 p.confuse=3", "P152"},
      {kAtPlayer, R"("hallucinatory","turn":3)", "", "P127"},
      {kAtPlayer, R"("hallucinatory_force","turn":3,"rate":0)", "p.visions=3", "P152"},
      {kAtPlayer, R"("sleep","turn":9)", "p.actions=0 p.blind=0 p.poison=0", "P152", 0,
       [](S s) { Ailing(s), Asleep(s); }},
      {kSelf, R"("antidote")", "p.poison=0", "P66", 0, Ailing},
      {kSelf, R"("antidote")", "", "P133"},
      {kAtA, R"("antidote","amount":30)", "a.hp=70", "P160", 0,
       [](S s) { s.a->AddDriverParam("POISON_DAMAGE"); }},
      {kSelf, R"("clear_status","no_effect":true)", "p.blind=0 p.haste=0 p.poison=0", "", 0,
       Ailing},
      {kSelf, R"("cure_status")", "p.blind=0 p.poison=0", "P152", 0, Ailing},
      {kSelf, R"("cure_status","element":["poison","sleep"])", "p.poison=0", "P152 P227 P227", 0,
       Ailing},
      {kAtA, R"("disprotect","driver_param":"PROTECT_STATUS")", "a.driver=FLY", "", 0,
       [](S s) { s.a->AddDriverParam("FLY,PROTECT_SLOW"); }},
      {kAtA, R"("disprotect","driver_param":"PROTECT_POISON")",
       "a.driver=PROTECT_ACID,PROTECT_BIND,PROTECT_BLIND,PROTECT_CONFUSE,PROTECT_HALLUCINATORY,"
       "PROTECT_SILENCE,PROTECT_SLEEP_PARALYSIS,PROTECT_SLEEP,PROTECT_SLOW",
       "P152", 0, [](S s) { s.a->AddDriverParam("PROTECT_STATUS"); }},
  };
  // Both brave cases have a chain of 3 and a protected target. need_brave 3 gets through, so
  // reaching the threshold is enough; with 4 the protection holds.
  for (const auto& [plain, name, onEnemy] : ailments) {
    const std::string brave = "\"brave_" + name + R"(","turn":3,"rate":100,"need_brave":)";
    cases.push_back({kAtA, '"' + plain + R"(","turn":3)", onEnemy, "P152"});
    cases.push_back({kAtA, '"' + plain + R"(","turn":3)", "", "P160", 0, Immune});
    cases.push_back({kAtA, '"' + name + R"(_force","turn":3)", onEnemy, "P152", 1});
    cases.push_back({kAtA, brave + "3", onEnemy, "P152", 0, BraveAndImmune});
    cases.push_back({kAtA, brave + "4", "", "P160", 0, BraveAndImmune});
  }
  return cases;
}

// A flat amount and a share of the maximum are added: heal gives 10 + 20% of 100 = 30 and lifts 40
// to 70. maxhpdrain stops where one hit point is left, so 500 is cut to 119.
std::vector<KindCase> RecoveryCases() {
  // Some counts start one above turn: powerup and protect make 4 of 3, though a protect of 126
  // stays 126, while haste and invisible keep their 3. A power-up on a weakened player ends the
  // weakness and gives no power. suicide adds to the player's brave chain unless not_drop is set.
  return {
      {kSelf, R"("heal","amount":10,"max_hp_rate":20)", "p.hp=70", "", 0, Wounded},
      {kAtA, R"("heal","amount":30)", "a.hp=70", "P152", 3,
       [](S s) { s.a->AddDriverParam("HEAL_DAMAGE"); }},
      {kSelf, R"("maxhpup","amount":5,"max_hp_rate":10)", "p.bonusHp=15", "P152"},
      {kSelf, R"("maxhpdrain","amount":500)", "p.bonusHp=-119 p.hp=1", "P152", 0,
       [](S s) { s.playerManager.calcEquipPlayer(); }},
      {kSelf, R"("resurrection","max_hp_rate":50)", "p.hp=50", "P152"},
      {kSelf, R"("satiety","amount":20)", "p.satiety=70", "P154 P152"},
      {kSelf, R"("satiety","amount":20,"at_least":1,"no_effect":true)", "", ""},
      {kSelf, R"("dissatiety","amount":2)", "p.satiety=43", "P152"},
      {kOfA, R"("suicide")", "a=dead p.brave=1", "P04", kAny},
      {kOfA, R"("suicide","not_drop":true)", "a=dead", "P160"},
      {kSelf, R"("powerup","turn":3)", "p.power=4", "P152"},
      {kSelf, R"("powerup","turn":3)", "p.weak=0", "P152", 0,
       [](S s) { s.player.weakenedRateCount = 2; }},
      {kSelf, R"("protect","turn":3)", "p.protect=4", "P152 P140"},
      {kSelf, R"("protect","turn":126)", "p.protect=126", "P140"},
      {kSelf, R"("invisible","turn":3)", "p.invisible=3", "P111 P152"},
      {kSelf, R"("invincible","turn":3)", "p.invincible=3", "P153 P152"},
      {kSelf, R"("haste","turn":3)", "p.actions=2 p.haste=3", "P152"},
      {kAtA, R"("haste","turn":3)", "", "P160", 0,
       [](S s) { s.a->AddDriverParam("PROTECT_HASTE"); }},
      {kSelf, R"("nighteye")", "p.blind=0 p.trapEye=127", "P152 P88", 0, Ailing},
      {kSelf, R"("view_map")", "p.mapEye=127", "S20 P87"},
      {kSelf, R"("view_enemy")", "p.enemyEye=127", "P86"},
      {kSelf, R"("view_item")", "p.itemEye=127", "P89"},
      {kSelf, R"("view_trap")", "p.trapEye=127", "P88"},
      {kAtA, R"("view_trap")", "", ""},
      {kSelf, R"("view_mimic")", "", "E48", 0, [](S s) { s.b->AddDriverParam("TRAPGOLD"); }},
      {kSelf, R"("brave_up","turn":2)", "p.brave=2", "P152"},
      {kSelf, R"("keep_brave","turn":2)", "p.keep=2", "P152"},
      {kSelf, R"("burst","amount":10,"rate":20)", "bursts=70/0/0/", "P152", 0, Costs},
      {kSelf, R"("disburst","amount":50)", "bursts=99/0/0/", "P152", 0, FirstBursted},
      {kSelf, R"("disburst","amount":5,"rate":10)", "bursts=100!/20/0/", "P152", 0, FirstBursted},
      {kSelf, R"("vorn_fast_burst","pow":50)", "costs=50/75/25/", "", 0, Costs},
      {kSelf, R"("charge_skill","amount":2)", "cooldowns=0/0/3/", "P152", 0, Cooling},
      {kSelf, R"("vorn_charge_skill","amount":2)", "cooldowns=0/0/3/", "P152", 0, Cooling},
      {kSelf, R"("discharge_skill","amount":3)", "cooldowns=3/4/6/", "P152", 0, Cooling},
      {kSelf, R"("vorn_message")", "", ""},
      {kSelf, R"("serif","code":"E53")", "", "P160 P160"},
      {kOfA, R"("serif_oneshot","code":"E53")", "a.driver=SERIFONESHOT:E53=1", "P160 P160"},
  };
}

// Cells count from where the player starts, with a at 1,0 and b at 3,0. So a, blown back by 5,
// stops at 2,0 in front of b. direct_teleport takes cells of the map, where 6,9 is the player's
// -1,-1.
std::vector<KindCase> FloorCases() {
  // steal_gold without a rate takes the whole sum, and its turn is how long the thief is hasted,
  // 127 if none is given. StealFlag stops a second theft of gold, haveItemNo one of an item.
  // Guarded keeps off the damage of a poison floor but not the poison. In mix, a hit_rate of 99
  // adds one draw to the 3 of the attack, and ExcludeScope_WithoutAttack on the target drops the
  // bind but lets the attack through.
  std::vector<KindCase> cases = {
      {kAtA, R"("teleport")", "a.cell=away", "P152", kAny},
      {kAtA, R"("teleport")", "", "P152 P138", 0, NoTeleports},
      {kAtA, R"("forced_teleport")", "a.cell=away", "P152", kAny, NoTeleports},
      {kAtA, R"("forced_event_teleport")", "a.cell=away", "P152", kAny, Immune},
      {kSelf, R"("direct_teleport","x":6,"y":9)", "p.cell=-1,-1", "P152 P41"},
      {kOfA, R"("double_teleport")", "a.cell=away p.cell=away", "P152 P152 P41", kAny},
      {kSelf, R"("double_teleport")", "", ""},
      {kAtA, R"("warp","range":0)", "", ""},
      {kAtB, R"("warp_by","range":1)", "b.cell=-1,-1", "P152 P152", 0,
       [](S s) {  // the only cell on its side of the border
         // With a single candidate the landing cell is certain and no draw is counted.
         s.map.mapArray[s.Near(-1, -1)].isBossHouseBit = s.map.mapArray[s.At('b')].isBossHouseBit =
             1;
       }},
      {kAtPlayer, R"("step_move","dir":"front","len":9)", "p.cell=-2,0", "P148"},
      {kAtA, R"("step_move","dir":"left","len":1)", "a.cell=1,-1", "P160"},
      {kAtA, R"("step_move","dir":"up")", "", "", 0, [](S s) { s.a->bindRateCount = 3; }},
      {kSelf, R"("step_back","len":1)", "p.bind=0 p.cell=-1,0", "P148", 0,
       [](S s) { s.player.bindRateCount = 3; }},
      {kAtA, R"("swap")", "a.cell=0,0 p.cell=1,0", "P116"},
      {kAtB, R"("swap")", "a.cell=3,0 b.cell=1,0", "P116"},
      {kAtB, R"("convene")", "b.cell=2,0", "P121"},
      {kAtB, R"("convene")", "", "P138", 0, NoTeleports},
      {kAtA, R"("blowback","len":5,"amount":10)", "a.cell=2,0 a.hp=90", "P122", 3},
      {kAtPlayer, R"("blowback","len":1,"amount":10)", "p.cell=-1,0 p.hp=90", "P122 P148", 1},
      {kAtA, R"("blowback","len":5,"amount":10)", "a.hp=90", "P160", 3,
       [](S s) { s.a->AddDriverParam("PROTECT_BLOWBACK"); }},
      {kSelf, R"("floor_damage_needle","amount":10,"flash":{})", "p.hp=90", "P199 P57"},
      {kSelf, R"("floor_damage_needle","amount":10)", "", "P194", 0, Guarded},
      {kSelf, R"("floor_damage_attribute","amount":10,"element":"fire")", "p.hp=90", "P57"},
      {kSelf, R"("floor_damage_attribute","amount":10,"element":"fire","except":true)", "", ""},
      {kAtA, R"("floor_damage_poison","amount":10,"turn":3)", "", ""},
      {kSelf, R"("floor_damage_poison","amount":10,"turn":3)", "p.poison=3", "P194 P42", 0,
       Guarded},
      {kSelf, R"("guard_damage_floor","turn":2,"messageId":"P140")", "p.guard=3", "P152 P140"},
      {kSelf, R"("add_item")", "items=1", "A03 P152", 1, OneKindOfItem},
      {kSelf, R"("add_item","code":"nothing")", "", "P208"},
      {kAtPlayer, R"("steal_gold","rate":50)", "a.actions=0 a.gold=50 a.haste=127 p.gold=51",
       "E44 P152 S13", 0, Rich},
      {kAtPlayer, R"("steal_gold","turn":5)", "a.actions=0 a.gold=101 a.haste=5 p.gold=0", "E44", 0,
       Rich},
      {kAtPlayer, R"("steal_gold")", "", "E50 P213", 0, [](S s) { Rich(s), s.a->StealFlag(true); }},
      {kAtPlayer, R"("steal_gold")", "", "P217 P213"},
      {kAtPlayer, R"("steal_item")", "a.cell=away bag=0 items=1", "P152 E42 S12", kAny, Carrying},
      {kAtPlayer, R"("steal_item")", "", "P216 P213", kAny,
       [](S s) { Carrying(s), s.a->haveItemNo = 150; }},
      {kAtPlayer, R"("steal_item")", "", "P207"},
      {kAtA, R"("steal_item")", "bag=1", "P152 P79", 0, OneKindOfItem},
      {kAtPlayer, R"("summon_enemy","target_id":1,"num":1,"range":1)", "", "P164"},
      {kOfA, R"("spawn_enemy","num":2,"table":["J","Z"])", "others=2", "P152 E49@ P152 E49@", kAny},
      {kOfA, R"("spawn_enemy","num":0)", "", "P164"},
      {kSelf, R"("spawn_rock")", "", ""},
      {kAtA,
       R"("mix","specials":[{"type":"Attack","amount":10},{"type":"bind","turn":2,"hit_rate":99}])",
       "a.bind=2 a.hp=90", "P152", 4},
      {kAtA, R"("mix","specials":[{"type":"attack","amount":10},{"type":"bind","turn":2}])",
       "a.hp=90", "P160", 3, [](S s) { s.a->AddDriverParam("ExcludeScope_WithoutAttack"); }},
      {kAtA, R"("lua","lua_type":"Scratch","amount":7)", "a.hp=93", "", 0,
       [](S) {
         // lua_type names the function; s is the special and t the target, so a is left with 100 -
         // 7 = 93.
         TestContent::RunScript(
             "function Specials.Scratch(s, t) t.hitPoint = t.hitPoint - s.amount end");
       }},
  };
  // These floors both hurt and inflict: 100 - 10 = 90 hit points, and the ailment for 3 turns.
  for (const auto& [name, change] : std::initializer_list<std::pair<std::string, std::string>>{
           {"acid", "p.hp=90 p.weak=3"},
           {"bind", "p.bind=3 p.hp=90"},
           {"blind", "p.blind=3 p.hp=90"},
           {"confuse", "p.actions=0 p.confuse=3 p.hp=90"},
           {"sleep", "p.actions=0 p.hp=90 p.sleep=3"},
           {"silence", "p.hp=90 p.silence=3"},
           {"slow", "p.actions=0 p.hp=90 p.slow=3"}}) {
    cases.push_back(
        {kSelf, "\"floor_damage_" + name + R"(","amount":10,"turn":3)", change, "P57 P152"});
  }
  // Used on their own these kinds change nothing, yet a hit_rate under 100 still costs its draw.
  for (const std::string id : {"none", "effect_only", "amplify", "guard", "value"}) {
    cases.push_back({kAtA, '"' + id + R"(","amount":30,"hit_rate":99)", "", "", 1});
  }
  return cases;
}

// Builds the whole skill, for example {"scope":"self","range":3,"special":{"type":"antidote"}}.
// The key "type" is written here, which is why a case must begin with its value. A range of 2 is
// what a at 1,0 needs to reach b at 3,0.
std::string SkillOf(const KindCase& kind) {
  const char* scope = kind.aim == kSelf || kind.aim == kOfA ? R"("self","range":3)"
                      : kind.aim == kAtB ? R"("around","range":2,"target":"enemy")"
                                         : R"("direct_attack","range":1)";
  return std::string(R"({"scope":)") + scope + R"(,"special":{"type":)" + kind.special + "}}";
}

void ExpectSaid(const std::vector<std::string>& ids, const std::string& says) {
  // P160 is let through even where a case expects nothing; another id fails there.
  const auto isMore = [](const std::string& id) { return id != "P160"; };
  if (says.empty()) {
    EXPECT_TRUE(std::ranges::none_of(ids, isMore)) << testing::PrintToString(ids);
  }
  // The search goes on behind each match, so order counts and a repeated id needs as many entries:
  // P124 P124 P124 asks for three. Other ids in between are passed over.
  auto next = ids.begin();
  for (const std::string_view id : Split(says, " ")) {
    // An empty text still yields one empty piece, which must not be searched for.
    if (id.empty()) continue;
    next = std::find(next, ids.end(), id);
    ASSERT_NE(next, ids.end()) << id << " is missing in " << testing::PrintToString(ids);
    ++next;
  }
}

void Check(const std::vector<KindCase>& cases) {
  // One stage serves all the cases, so Begin has to undo what the case before has left.
  SkillStage stage;
  LogLines log;
  for (const KindCase& kind : cases) {
    SCOPED_TRACE(kind.special);
    stage.Begin();
    if (kind.prepare) kind.prepare(stage);
    // Comes after prepare, so that what prepare sets is not taken for a change by the special.
    stage.Remember();
    const bool isOfPlayer = kind.aim == kSelf || kind.aim == kAtA;
    stage.Use(isOfPlayer ? static_cast<CharacterData&>(stage.player) : *stage.a, SkillOf(kind));
    EXPECT_EQ(stage.Changes(), kind.changes);
    if (kind.draws != kAny) {
      EXPECT_EQ(stage.TakeDraws(), kind.draws);
    }
    ExpectSaid(stage.TakeIds(), kind.says);
    EXPECT_EQ(stage.Changes(), kind.changes) << "showing it has changed something";
    EXPECT_THAT(log.Take(), testing::IsEmpty());
  }
}

TEST(Catalogue, Attacks) { Check(AttackCases()); }
TEST(Catalogue, AilmentsAndCures) { Check(AilmentCases()); }
TEST(Catalogue, RecoveryAndGauges) { Check(RecoveryCases()); }
TEST(Catalogue, MovesFloorsAndThefts) { Check(FloorCases()); }

// Special::Create answers an id it does not know with a Lua, as the last line shows with "Attack":
// case matters here. A tried id other than lua that yields a Lua is therefore not registered.
TEST(Catalogue, EveryIdIsAClassOfItsOwnAndHasACase) {
  std::set<std::string> tried;
  for (const auto cases : {AttackCases, AilmentCases, RecoveryCases, FloorCases}) {
    // The text begins with a quote, so piece 0 is empty and piece 1 is the id: "heal","amount":10
    // gives heal.
    for (const KindCase& kind : cases()) tried.emplace(Split(kind.special, "\"")[1]);
  }
  std::set<std::string> classes;
  for (const std::string& id : tried) {
    const std::shared_ptr<Special> made = Special::Create(id);
    const Special& special = *made;
    EXPECT_EQ(typeid(special) == typeid(Lua), id == "lua") << id;
    classes.emplace(typeid(special).name());
  }
  // The set holds a class once however many ids lead to it, so equal counts mean that no two kinds
  // share a class and none is left out.
  EXPECT_EQ(classes.size(), SpecialRegistry::Kinds().size());
  EXPECT_THAT(SpecialRegistry::ContainerOf(SpecialRegistry::Kinds()).Duplicates(),
              testing::IsEmpty());
  // A kind may list several keys, and the count above is content with one of them; here each key
  // needs a case.
  for (const auto& kind : SpecialRegistry::Kinds()) {
    for (const std::string_view id : kind.listed.keys)
      EXPECT_TRUE(tried.contains(std::string(id))) << id;
  }
  EXPECT_TRUE(std::dynamic_pointer_cast<Lua>(Special::Create("Attack")));
}

}  // namespace
}  // namespace RogueLib
