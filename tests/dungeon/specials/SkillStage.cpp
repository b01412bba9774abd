/*
 * Sets up a small fixed map for skill tests and turns the state of the run into named strings, so
 * that a test can check a whole outcome against one line of text. Begin lays the floor and takes
 * the first snapshot; Use builds, aims and runs a skill; Changes then sets fresh Facts against the
 * snapshot. Changes leaves the snapshot as it is, so differences add up until the next Remember.
 * LogLines gathers log lines, and Take empties it.
 */
#include "tests/dungeon/specials/SkillStage.h"

#include <gtest/gtest.h>

namespace RogueLib {
namespace {

// Read for the player and for each living enemy of the stage; a number added here joins their
// facts without further code.
constexpr std::pair<const char*, int CharacterData::*> kNumbersOfAll[] = {
    {"hp", &CharacterData::hitPoint},
    {"gold", &CharacterData::gold},
    {"actions", &CharacterData::turnCounter},
    {"sleep", &CharacterData::sleepRateCount},
    {"deep", &CharacterData::deepSleepRateCount},
    {"bind", &CharacterData::bindRateCount},
    {"poison", &CharacterData::poisonRateCount},
    {"blind", &CharacterData::blindRateCount},
    {"visions", &CharacterData::hallucinatoryRateCount},
    {"confuse", &CharacterData::confuseRateCount},
    {"weak", &CharacterData::weakenedRateCount},
    {"power", &CharacterData::powerUpRateCount},
    {"protect", &CharacterData::protectRateCount},
    {"silence", &CharacterData::silenceRateCount},
    {"invisible", &CharacterData::invisibleRateCount},
    {"haste", &CharacterData::hasteRateCount},
    {"slow", &CharacterData::slowRateCount},
    {"invincible", &CharacterData::invincibleRateCount},
    {"paralysis", &CharacterData::sleepParalysisRateCount},
    {"keep", &CharacterData::keepBraveRateCount},
};

constexpr std::pair<const char*, int PlayerClass::*> kNumbersOfPlayer[] = {
    {"satiety", &PlayerClass::satiety},
    {"brave", &PlayerClass::braveChainCount},
    {"arrows", &PlayerClass::arrow},
    {"mapEye", &PlayerClass::mapEyeRateCount},
    {"enemyEye", &PlayerClass::enemyEyeRateCount},
    {"itemEye", &PlayerClass::itemEyeRateCount},
    {"trapEye", &PlayerClass::trapEyeRateCount},
    {"guard", &PlayerClass::damageFloorRateCount},
};

}  // namespace

LogLines::LogLines() {
  // Lines still waiting go out before the listener is added, so that lines_ starts without them;
  // Take delivers again to get the late ones.
  engine::Log::Deliver();
  listener_ = engine::Log::AddListener([this](std::string_view text, std::string_view,
                                              engine::LogKind) { lines_.emplace_back(text); });
}

std::vector<std::string> LogLines::Take() {
  engine::Log::Deliver();
  return std::exchange(lines_, {});
}

void SkillStage::Begin() {
  Floor({"........###....",  //
         "........###....",  //
         "..@a.b..+,+....",  //
         "........###....",  //
         "........###...."});
  player.direction = DIRECTION::EAST;
  player.hitPoint = player.maxHitPoint = 100;
  player.satiety = player.maxSatiety = 50;
  a = &PutEnemy(At('a'));
  b = &PutEnemy(At('b'));
  // Without the traits of their kind, only those a test adds can change the result.
  a->driverParams.Clear();
  b->driverParams.Clear();
  a->direction = DIRECTION::WEST;
  // Comes last, or the setup itself would show up as changes.
  Remember();
}

std::shared_ptr<Special> SkillStage::Build(const std::string& skill) {
  return SpecialUtil::CreateSpecialFromSkillJson(SkillJson::Parse(skill), map,
                                                 SpecialScope::TargetType::BOTH);
}

void SkillStage::Use(const CharacterData& caster, const std::string& skill) {
  const std::shared_ptr<Special> special = Build(skill);
  // A failed ASSERT leaves only Use, and the test goes on. Aim has to come before Run, as it finds
  // the targets.
  ASSERT_TRUE(special);
  ASSERT_TRUE(special->Aim(caster.position, caster.direction));
  ASSERT_TRUE(special->Run(caster.position, caster.direction));
}

std::map<std::string, std::string> SkillStage::Facts() const {
  using std::to_string;
  std::map<std::string, std::string> facts;
  const auto describe = [&](const std::string& who, const CharacterData& character) {
    for (const auto& [name, number] : kNumbersOfAll)
      facts[who + name] = to_string(character.*number);
    const POINT cell = character.position - At('@');
    // The first room ends at x 5 and its door is at 6; the second room starts at 9, so a jump
    // there gives "away" wherever it lands.
    facts[who + "cell"] = cell.x > 6 ? "away" : to_string(cell.x) + "," + to_string(cell.y);
  };
  describe("p.", player);
  for (const auto& [name, number] : kNumbersOfPlayer)
    facts[std::string("p.") + name] = to_string(player.*number);
  facts["p.bonusHp"] = to_string(player.adjust.maxHP);
  for (const PLAYER::VORN& slot : player.equippedVorns) {
    facts["cooldowns"] += to_string(slot.skillCooldown) + "/";
    facts["bursts"] += to_string(slot.burstPoint) + (slot.bursted ? "!/" : "/");
    facts["costs"] += to_string(slot.burstCost) + "/";
  }
  for (const auto& [who, enemy] : {std::pair<std::string, EnemyClass*>("a", a), {"b", b}}) {
    facts[who] = enemy->IsDead() ? "dead" : "alive";
    // Its other facts are left out, and Changes looks only at names that exist now, so a death
    // reads just "a=dead".
    if (enemy->IsDead()) continue;
    describe(who + ".", *enemy);
    facts[who + ".driver"] = enemy->DriverParamToString();
    facts[who + ".count"] = to_string(enemy->intParam2);
  }
  facts["bag"] = to_string(playerManager.GetItemNum());
  facts["items"] = to_string(map.itemDict.size());
  facts["ground"] = to_string(std::ranges::count_if(map.mapArray, &MAP::FLOOR::IsGround));
  facts["others"] =
      to_string(std::ranges::count_if(enemies.enemyClasses, [&](const EnemyClass& enemy) {
        return !enemy.IsDead() && &enemy != a && &enemy != b;
      }));
  return facts;
}

std::string SkillStage::Changes() const {
  std::string changes;
  for (const auto& [name, value] : Facts()) {
    const std::string& before = remembered_.contains(name) ? remembered_.at(name) : "";
    if (value == before) continue;
    // The count of ground cells depends on the map, so the gain is shown: 60 to 63 gives "+3".
    // Begin has remembered a count, which stoi needs.
    const std::string shown =
        name == "ground" ? "+" + std::to_string(std::stoi(value) - std::stoi(before)) : value;
    changes += (changes.empty() ? "" : " ") + name + "=" + shown;
  }
  return changes;
}

}  // namespace RogueLib
