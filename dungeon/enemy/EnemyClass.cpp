// An enemy's set-up, what it is, and its script.

#include "dungeon/enemy/EnemyClass.h"

#include "account/MonsterVorn.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/enemy/World.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {
namespace {

// Cut toward zero; what 32 bits do not hold becomes their limit.
int ShareOf(int value, int percent) {
  // The percent becomes a factor first, so 30 percent of 55 is 16.5 and the result is 16. A
  // negative percent gives a negative share.
  const float share = static_cast<float>(percent) / 100.0f;
  return Calculation::Truncate(static_cast<float>(value) * share);
}

}  // namespace

// Neither this Reset nor that of DATA touches enemyNo, so the slot number given here stays through
// each enemy that the slot holds.
EnemyClass::EnemyClass(int slot) {
  enemyNo = slot;
  Reset();
}

void EnemyClass::Reset() {
  DATA::Reset();
  // Handle() pairs the slot number with this count, so a handle taken before a reset differs from
  // one taken after it. The death claim is cleared along with it, because a claim counts for one
  // life.
  ++life_;
  isDeathClaimed_ = false;
  excelEnemyData = nullptr;
  walkflyType = WALKFLY::WALK;
  ClearTurnFlags();
  movingOnlyFlag = false;
  driverParams.Clear();
  saveTurnStartPosition.Clear();
  saveNewPosition.Clear();
  saveNewDirection = DIRECTION::NONE;
  routePath.clear();
  pvpData = {};
  decision = coverDecision = {};
}

// The position must be set before the call, as the steps below read its cell and take it as target
// and turn start. A missing row returns false before anything has changed. The steps build on each
// other: the base values from the row come first, then the parameters, then whatever asks for
// parameters.
bool EnemyClass::SetEnemyCommonProcessing(std::shared_ptr<Master::Enemy> excelData,
                                          std::string_view driverParam, bool resetFlag,
                                          bool initializeFlag) {
  if (!excelData) excelData = world::EnemyRow(excelId);
  if (!excelData) {
    world::DevLog("excelEnemyData is not found:" + std::to_string(excelId));
    return false;
  }
  excelEnemyData = excelData;
  if (initializeFlag) ResetCommonProcessing(*excelData, resetFlag);
  TakeDriverParams(driverParam.empty() ? excelData->DriverParam : driverParam);
  if (!initializeFlag) return true;

  // ResetCommonProcessing has just turned it south, so a random direction can only be drawn after
  // that.
  if (IsDriverParam("BORN_RANDOM_DIR")) direction = DIRECTIONExtension::Random();
  if (resetFlag) {
    saveTurnStartPosition = saveNewPosition = position;
    saveNewDirection = DIRECTION::NONE;
    ClearTurnFlags();
  }
  if (run::InDungeon()) {
    RollDrops();
    if (IsDriverParam("MIMETIC")) {
      // ResetCommonProcessing has set the shown row to its own. Without "MIMETIC" it therefore
      // keeps its own name and looks.
      mimeticExcelId = EnemyManager::Instance().GetMimeticEnemyId(excelId);
      world::DevLog("MIMETIC:" + std::to_string(mimeticExcelId));
    }
  }
  TakeInbornTraits();
  TakeInbornStatuses();
  // The hook runs last, so the script finds the finished enemy, and what it changes is not
  // overwritten by the set-up.
  FuncLua("CreateAfter");
  return true;
}

// The old parameters go completely; nothing is merged. The way it moves is worked out here, so a
// later AddDriverParam("FLY") alone leaves walkflyType as it was.
void EnemyClass::TakeDriverParams(std::string_view text) {
  driverParams.Clear();
  driverParams.Add(text);
  walkflyType = IsDriverParam("FLY") ? WALKFLY::FLY : WALKFLY::WALK;
}

// Both callers do this after ClearBelongingsAndMarks has run, which would otherwise wipe the item
// again.
void EnemyClass::RollDrops() {
  EnemyManager::SetEnemydropItemCommonProcessing(*this, ExcelData().DropItem255);
  EnemyManager::setEnemydropGoldCommonProcessing(*this, ExcelData().DropGold);
}

// Apart from TakeInbornStatuses because a split half takes these traits too, but not the statuses.
// It has to follow ClearBelongingsAndMarks, which sets IsEscapePlayer to false.
void EnemyClass::TakeInbornTraits() {
  if (IsDriverParam("INVISIBLE")) invisibleRateCount = Calculation::ContinuousState;
  if (IsDriverParam("ESCAPE")) IsEscapePlayer = true;
}

void EnemyClass::TakeInbornStatuses() {
  // This holds even without a reset of the ailments. Without a map there is no cell to ask, hence
  // the first test.
  if (MapManager::HasInstance() && run::Cell(position).isMonsterHouseBit) {
    deepSleepRateCount = Calculation::ContinuousState;
  }
  // Waking comes after the monster house and after the sleep rolled from the row, so "AWAKE" beats
  // both.
  if (IsDriverParam("AWAKE") || (IsRock() && IsDriverParam("PROTECT_SLEEP"))) WakedUp();
  // "BIND2:5" starts it with a count of 5. Without a number the counter stays as it is.
  if (const auto turns = driverParams.Number("BIND2", "BIND2")) {
    bind2RateCount = *turns;
    Configure::Log("Game.System.DriverParam", "BIND2:" + std::to_string(*turns));
  }
  if (const auto turns = SecondSilenceTurns("s")) silence2RateCount = *turns;
}

std::optional<int> EnemyClass::SecondSilenceTurns(const std::string& occasion) const {
  // "SILENCE2:3" gives 3 on every occasion. "SILENCE2:s=3&e=2" gives 3 at birth, 2 for an enchant
  // attack and nothing for the others.
  const auto turns = driverParams.NumberFor("SILENCE2", occasion);
  if (turns) {
    Configure::Log("Game.System.DriverParam", "[DriverParam] SILENCE2 " + occasion +
                                                  "発動:" + std::to_string(*turns) + " enemyNo;" +
                                                  std::to_string(enemyNo));
  }
  return turns;
}

// The row must be in place first, because Copy takes the id and the move wait from it. The
// parameters come fresh from the row, so those that the other half gained later are not passed on.
// It is woken after the copy, whatever the other half was doing.
void EnemyClass::SplitCopy(const EnemyClass& fromTarget) {
  excelEnemyData = world::EnemyRow(fromTarget.excelId);
  Copy(fromTarget, ExcelData());
  TakeDriverParams(ExcelData().DriverParam);
  StayPut();
  if (run::InDungeon()) {
    RollDrops();
    TakeInbornTraits();
  }
  WakedUp();
  FuncLua("CreateAfter");
}

void EnemyClass::SetSoloDuelParam(const Master::SoloDuel& param) {
  // A 0 in the table means that the stat stays as it was, and a negative value becomes 0. An
  // Attack of 120 sets 120, 0 changes nothing and -5 sets 0.
  const auto take = [](int& stat, int value) {
    if (value != 0) stat = std::max(value, 0);
  };
  take(maxHitPoint, param.Hp);
  take(hitPoint, param.Hp);
  take(attack, param.Attack);
  take(defense, param.Defense);
  take(level, param.Level);
  take(haveExperience, param.Exp);
  // The vorn gets the stats as they stand after the lines above, so a 0 in the table hands it the
  // value that the enemy already had. Its level alone is taken from the table directly.
  if (!pvpData.vorn) return;
  MonsterVorn& vorn = *pvpData.vorn;  // of which the player may read before the battle
  take(vorn.Level, param.Level);
  vorn.Hp = maxHitPoint;
  vorn.Attack = attack;
  vorn.Defense = defense;
}

// --- what it is ---

const Master::Enemy& EnemyClass::ExcelData() const {
  // One empty row serves all enemies and lives as long as the program, so callers may read fields
  // without a null test and keep the reference.
  static const Master::Enemy kNoRow;
  return excelEnemyData ? *excelEnemyData : kNoRow;
}

CharacterData& EnemyClass::PlayerData() const { return Battle::Current().PlayerRole(); }

std::string EnemyClass::Name() const {
  const ExcelDataManager* tables = ExcelDataManager::Instance();
  return tables ? tables->GetEnemyName(excelId, mimeticExcelId) : "";
}

std::string EnemyClass::TrueName() const {
  const ExcelDataManager* tables = ExcelDataManager::Instance();
  return tables ? tables->GetEnemyName(excelId) : "";
}

bool EnemyClass::IsRaceType(std::string_view type) const {
  // Whole names are compared: in "BIRD,BEAST" the type "BEAST" is found, but "BEA" is not.
  const std::string& races = ExcelData().RaceType;
  return !races.empty() && std::ranges::count(::Split(races, ","), type) > 0;
}

bool EnemyClass::IsProperty(std::string_view type) const {
  // Only the name asked for is put in upper case; the row's property is compared as it is written.
  // "ALL" fits any enemy.
  const std::string upper = AsciiUpper(type);
  return upper == "ALL" || upper == ExcelData().Property;
}

bool EnemyClass::IsAddled() const {
  return IsStun() || IsParalysis() || IsHallucinatory() || IsConfuse();
}

bool EnemyClass::IsVornHasPlusValue() const {
  return haveVornPlusHp > 0 || haveVornPlusAttack > 0 || haveVornPlusDefense > 0 ||
         IsDriverParam("HAVE_PLUS");
}

bool EnemyClass::IsSplitOwner() const {
  // Both spellings count as the owner, so parameters may hold either.
  const std::string_view part = driverParams.Plain("SPLIT");
  return part == "OWNER" || part == "ORNER";
}

// Null outside a party battle, and also when no member of the party is the owner, so callers have
// to test it.
EnemyClass* EnemyClass::GetSplitOwner() const {
  PartyBattle* battle = run::Party();
  if (!battle) return nullptr;
  for (EnemyClass* member : battle->FindInParty(battle->PartyNo(enemyNo))) {
    if (member->IsSplitOwner()) return member;
  }
  return nullptr;
}

float EnemyClass::HitPointShare() const {
  // 45 of 150 gives 0.3, where a division of integers would give 0. A maximum of 0 gives 0 instead
  // of a division by zero.
  return maxHitPoint > 0 ? static_cast<float>(hitPoint) / static_cast<float>(maxHitPoint) : 0;
}

// --- driver parameters ---

void EnemyClass::AddedConfigDriverParam(std::string_view configName) {
  // The text is read like that of a table, so one setting may bring several parameters, and each
  // replaces one of the same key.
  const std::string_view text = configName.empty() ? "" : Configure::Get(configName, "");
  if (!text.empty()) driverParams.Add(text);
}

void EnemyClass::UpdateDriverParam(std::string_view key, const DriverParams::Entries& param) {
  driverParams.Update(key, param);
}

bool EnemyClass::IsContainsDriverParam(std::string_view prefix) const {
  return driverParams.HasPrefix(prefix);
}

DriverParams::Entries EnemyClass::GetDriverParam(std::string_view findKey) const {
  return driverParams.EntriesOf(findKey);
}

std::string EnemyClass::GetDriverParamParam(std::string_view name) const {
  return std::string(driverParams.Plain(name));
}

int EnemyClass::GetDriverParamValue(std::string_view name, int defaultValue) const {
  // Text that is not a number counts as 0 and gives the default. 0.4 is not 0, so it is rounded
  // and 0 comes back; 2.5 becomes 2.
  const float value = ToFloat(driverParams.Plain(name)).value_or(0);
  return value == 0 ? defaultValue : Calculation::RoundHalfEven(value);
}

bool EnemyClass::IsCheckDriverParamRate(std::string_view name) const {
  if (!IsDriverParam(name)) return false;
  const int rate = driverParams.Number(name, name).value_or(0);
  // A key without a number, or with one below 1, always passes and takes no draw, which leaves the
  // run's dice untouched.
  return rate < 1 || run::Dice().Probability(rate);
}

void EnemyClass::ModifyDriverParam(std::string_view funcName, int value) {
  const auto store = [&](int number) {
    driverParams.Add(std::string(funcName) + ':' + std::to_string(number));
  };
  if (funcName == "HP_UP") {
    // Both values rise by the same amount, so the wound keeps its size: 20 of 50 with 30 percent
    // becomes 35 of 65.
    const int more = ShareOf(maxHitPoint, value);
    maxHitPoint += more;
    hitPoint += more;
  } else if (funcName == "ATTACK_UP") {
    // The share is of the present value, so repeated calls compound: 100 raised twice by 10
    // percent is 110, then 121.
    attack += ShareOf(attack, value);
  } else if (funcName == "DEFENSE_UP") {
    defense += ShareOf(defense, value);
  } else if (!IsDriverParam(funcName)) {
    // A new key with value 0 is added bare, so it works as a plain switch; any other value is
    // stored with it.
    value == 0 ? driverParams.Add(funcName) : store(value);
  } else if (!driverParams.Entry(funcName, funcName)) {
    driverParams.Add(funcName);
  } else if (const auto number = driverParams.Number(funcName, funcName)) {
    // "BIND2:5" with 3 becomes "BIND2:8". A plain value that is not a number is left alone.
    store(*number + value);
  }
}

void EnemyClass::ModifyDriverParams(const OrderedMap<std::string, int>& params) {
  for (const auto& [name, value] : params) ModifyDriverParam(name, value);
}

// --- its script ---

std::string EnemyClass::HookName(std::string_view funcName) const {
  // With "TYPE:Slime" the hook "CreateAfter" is looked up as "Slime.CreateAfter".
  const std::string_view type = driverParams.Plain("TYPE");
  if (type.empty()) return {};
  std::string name = std::string(type) + '.' + std::string(funcName);
  const ScriptMachine* scripts = ScriptMachine::Instance();
  return scripts && scripts->HasFunction(name) ? name : "";
}

bool EnemyClass::ExecuteScript(std::string_view funcName,
                               std::initializer_list<engine::Value> parameters) {
  const std::string name = HookName(funcName);
  // HookName gives a name only when there is a script machine, so Instance() needs no test here.
  if (!name.empty()) ScriptMachine::Instance()->Execute(name, parameters);
  return !name.empty();
}

bool EnemyClass::ExecuteScriptBool(std::string_view funcName,
                                   std::initializer_list<engine::Value> parameters) {
  const std::string name = HookName(funcName);
  if (name.empty()) return false;
  const engine::Value answer = ScriptMachine::Instance()->Execute(name, parameters);
  // Only a real boolean true counts. A number, no answer and a missing function all come out as
  // false.
  const bool* truth = std::get_if<bool>(&answer.content);
  return truth && *truth;
}

// Most enemies have no script, and these two run many times in each turn.
bool EnemyClass::FuncLua(std::string_view funcName) {
  return IsDriverParam("TYPE") && ExecuteScript(funcName, {this});
}

bool EnemyClass::FuncLuaWithPlayer(std::string_view funcName) {
  // The player is looked up only past the test for "TYPE", so an enemy without a script never asks
  // for one.
  return IsDriverParam("TYPE") && ExecuteScript(funcName, {this, &PlayerData()});
}

void EnemyClass::SetDirectionFromLua(int idx) {
  // An index outside the table is ignored, and nothing changes.
  if (idx < 0 || idx >= std::ssize(DirectionHelper::dir8)) return;
  // The planned step becomes its own cell, so the enemy turns on the spot and drops a step that it
  // had decided on.
  saveNewPosition = position;
  direction = saveNewDirection = DirectionHelper::dir8[idx];
  Update();
}

void EnemyClass::SetSSAnimation(std::string_view animName, bool isLoop) {
  // The scene gets only the pose and whether it loops, not which enemy asked.
  run::Scene().PlayBossPose(std::string(animName), isLoop);
}

}  // namespace RogueLib
