/*
 * Loads the packed sample content into the game's global managers and gives the account a party,
 * so that a run can start at once. The constructor registers the classes, fixes locale and clock,
 * opens the store and binds the managers; the destructor takes the global state back. NewEnemy,
 * NewItem and NewTrap write straight into the loaded tables, so all who share the instance see
 * their rows.
 */
#include "tests/dungeon/support/TestContent.h"

#include "account/MonsterVorn.h"
#include "account/RegisterAccount.h"
#include "account/UserData.h"
#include "contentstore/Cfs.h"
#include "dungeon/RegisterDungeon.h"
#include "dungeon/core/random/RandomXS.h"
#include "engine/system/Clock.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/packing/ContentPacker.h"
#include "scripting/host/ScriptMachine.h"
#include "tests/contentstore/TestLocale.h"
#include "tests/services/screens/GameServices.h"
#include "webapi/RegisterWebApi.h"

namespace {

// The first new row gets 9001, as the counter goes up before it is added. EnemyIds stops below
// 9000 and so lists none of them.
constexpr int kFirstNewId = 9000;
constexpr int kFirstNewTrapId = 200;  // a cell keeps one byte of it

}  // namespace

TestContent::TestContent() {
  RegisterOnce();
  UseTestLocales();
  pqLocalization::SetLocale("en");
  engine::Clock::SetUtcNowTicks(DateTime::Parse("2026-04-01 12:00:00")->ticks);

  const std::string index = Packing::PackedIndex(TEST_STORE);
  _G::Cfs = std::make_shared<Cfs::Cfs>(TEST_STORE, "", index);
  _G::Cfs->LoadIndex(index);
  managers_ = engine::SceneObject::Create("Managers");
  managers_->Add<MasterDataManager>().Bind();
  managers_->Add<ExcelDataManager>().Bind();
  managers_->Add<StageDataManager>().Bind();
  managers_->Add<StringManager>().Bind();
  ScriptMachine& scripts = managers_->Add<ScriptMachine>();
  scripts.LoadFile("all.lua");
  scripts.IsUpdateReady = true;

  SetParty({PlainVorn(), PlainVorn(), PlainVorn()});
}

// The class registrations stay, which is why RegisterOnce looks before it registers.
TestContent::~TestContent() {
  UserData::Instance().Clear();
  if (managers_) managers_->DestroyNow();
  _G::Cfs = nullptr;
  pqLocalization::Reset();
  engine::Clock::Reset();
}

std::shared_ptr<TestContent> TestContent::Shared() {
  // Only a weak reference is kept, so the content goes with its last holder and the next call
  // loads it anew.
  static std::weak_ptr<TestContent> living;
  auto content = living.lock();
  if (!content) living = content = std::make_shared<TestContent>();
  return content;
}

void TestContent::RegisterOnce() {
  RegisterServicesOnce();
  // One class stands for its whole group here: if UserData is found, the web API and the account
  // count as registered.
  if (!engine::Registry::Find("UserData")) {
    RegisterWebApi();
    RegisterAccount();
  }
  if (!engine::Registry::Find("RogueLib.RogueEngine")) RegisterDungeon();
}

std::shared_ptr<Master::Enemy> TestContent::NewEnemy(std::string driverParam) {
  auto row = std::make_shared<Master::Enemy>();
  row->Id = kFirstNewId + ++newRows_;
  row->Name = "Dummy";
  row->DriverParam = std::move(driverParam);
  row->Property = "NONE";
  row->HitPoint = row->Agility = row->AttackRate = 100;
  row->AttackAdjust = row->DefenseAdjust = 20;
  row->CriticalDamageRate = 150;
  // This table is keyed by id, so the row can be found at once; items and traps are kept in lists
  // and go through IndexRows.
  return ExcelDataManager::Instance()->excelEnemys[row->Id] = row;
}

Master::Item& TestContent::NewItem(const std::string& code, std::string fittingType,
                                   const std::string& param) {
  ExcelDataManager& tables = *ExcelDataManager::Instance();
  // The list holds pointers, so the returned reference stays good when later rows make the list
  // grow.
  Master::Item& row = *tables.excelItems.emplace_back(std::make_shared<Master::Item>());
  row.Id = kFirstNewId + ++newRows_;
  row.ItemCode = row.Name = code;
  row.Type = "ITEM";
  row.FittingType = std::move(fittingType);
  row.ExtraType = "NONE";
  row.IsPickup = row.IsDrop = row.IsUse = true;
  if (!param.empty()) row.SetParam(param);
  // Comes after Id and ItemCode are set, since rows are looked up by them.
  tables.IndexRows();
  return row;
}

Master::Trap& TestContent::NewTrap(std::string driverName, std::string driverParameter) {
  ExcelDataManager& tables = *ExcelDataManager::Instance();
  // The last row must exist and have the highest id. If it has 57, the new trap gets 200 and the
  // next one 201.
  const int id = std::max(kFirstNewTrapId, tables.excelTraps.back()->Id + 1);
  Master::Trap& row = *tables.excelTraps.emplace_back(std::make_shared<Master::Trap>());
  row.Id = id;
  row.Name = "Trap";
  row.TrapCode = "T" + std::to_string(id);
  row.DriverName = std::move(driverName);
  row.DriverParameter = std::move(driverParameter);
  row.Probability = 100;
  tables.IndexRows();
  return row;
}

// Tries the ids from 1 to 8999 and keeps those for which Read calls back. The list is made once
// per instance.
const std::vector<int>& TestContent::EnemyIds() {
  if (!enemyIds_.empty()) return enemyIds_;
  const PbxFiles files([](std::string_view name) { return name.ends_with("content-enemy.pbx"); });
  for (int id = 1; id < kFirstNewId; ++id) {
    files.Read(id, [&](std::string_view) { enemyIds_.push_back(id); });
  }
  return enemyIds_;
}

Master::Item& TestContent::Item(std::string_view code) {
  const auto row = ExcelDataManager::Instance()->GetItemFromItemCode(code);
  if (!row) throw engine::Error("There is no item " + std::string(code));
  return *row;
}

void TestContent::SetParty(std::vector<std::shared_ptr<MonsterVorn>> vorns) {
  UserData& user = UserData::Instance();
  // Fills up with null or cuts to three. For {A, null, B} the ids are 1 and 3, Vorns has two
  // entries, and EquipVorns keeps the gap in the middle.
  vorns.resize(3);
  user.Vorns.clear();
  for (size_t slot = 0; slot < vorns.size(); ++slot) {
    if (!vorns[slot]) continue;
    vorns[slot]->Id = static_cast<int64_t>(slot) + 1;
    user.Vorns.push_back(vorns[slot]);
  }
  user.EquipVorns = std::move(vorns);
  user.CostMax = 100;
}

std::shared_ptr<MonsterVorn> TestContent::PlainVorn() {
  auto vorn = std::make_shared<MonsterVorn>();
  vorn->Template = std::make_shared<Master::VornTemplate>();
  vorn->Template->Name = "Vorn";
  vorn->Template->Property = "NONE";
  vorn->Template->BraveGuage = 1;
  // Far out of reach, so that the vorn never bursts.
  vorn->Template->BurstCost = 1000000;
  vorn->Template->BurstHpRate = 100;
  vorn->Level = vorn->SkillLevel = 1;
  vorn->Hp = vorn->BaseHp = 40;
  vorn->Attack = vorn->BaseAttack = vorn->Defense = vorn->BaseDefense = 20;
  return vorn;
}

std::shared_ptr<MonsterVorn> TestContent::Vorn(int cardId, int level) {
  auto vorn = MonsterVorn::FromCardId(cardId);
  // The level is capped first, and Recalc has to follow, as it works out the values for the level
  // set here.
  vorn->Level = std::min(level, vorn->MaxLevel);
  vorn->Recalc();
  return vorn;
}

void TestContent::SetRandomParty(int seed, int level) {
  std::vector<int> cards;
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    if (card->SkillId > 0) cards.push_back(id);
  }
  // A generator of its own, so that choosing a party draws nothing from the run's.
  RogueLib::Random::RandomXS random(seed);
  std::vector<std::shared_ptr<MonsterVorn>> party;
  for (int slot = 0; slot < 3; ++slot) party.push_back(Vorn(random.Lots(cards), level));
  SetParty(std::move(party));
}

void TestContent::RunScript(std::string_view lua) {
  ScriptMachine::Instance()->GetLua().Run(lua, "test");
}
