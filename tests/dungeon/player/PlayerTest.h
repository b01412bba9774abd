#pragma once

// A run in an open room, with shorthands for vorns, armaments and items made for one test.

#include <algorithm>
#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeon/core/input/InputManager.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class PlayerTest : public testing::Test {
 protected:
  using Vorn = std::shared_ptr<MonsterVorn>;
  using Abilities = Master::AbilityTemplate::Types;

  PlayerTest() {
    Begin();
    engine::Log::Deliver();
    listener_ = engine::Log::AddListener(
        [this](std::string_view text, auto, auto) { logged_.emplace_back(text); });
  }
  ~PlayerTest() override {
    engine::Log::RemoveListener(listener_);
    Configure::Parse(oldSettings_);
  }

  void SwitchOn(const std::string& setting) {
    oldSettings_ += setting + "=" + std::string(Configure::Get(setting, "false")) + "\n";
    Configure::Parse(setting + "=true");
  }

  std::vector<std::string> TakeLog() {
    engine::Log::Deliver();
    return std::exchange(logged_, {});
  }

  // A plain vorn with a passive skill, which is the same when it has burst.
  static Vorn With(std::string type, std::string param, int pow = 100) {
    Vorn vorn = TestContent::PlainVorn();
    vorn->PSkill = std::make_shared<Master::PassiveSkill>();
    vorn->PSkill->Name = "Soul";
    vorn->PSkill->Type = std::move(type);
    vorn->PSkill->Param = vorn->PSkill->BurstParam = std::move(param);
    vorn->PSkill->Pow = vorn->PSkill->BurstPow = pow;
    return vorn;
  }
  static Vorn On(const std::string& event, const std::string& entry) {
    return With("EVENT", "{\"" + event + "\":" + entry + "}");
  }
  // An entry that adds to the satiety, which shows that it has run, and how often.
  static std::string Feeds(int satiety, const std::string& moreKeys = {}) {
    return R"({"scope":"self",)" + moreKeys +
           R"("special":{"type":"satiety","at_least":1,"amount":)" + std::to_string(satiety) + "}}";
  }

  // A new run in an open room; plain vorns fill the party up.
  void Begin(std::vector<Vorn> party = {}) {
    while (party.size() < 3) party.push_back(TestContent::PlainVorn());
    TestContent::SetParty(std::move(party));
    run.OpenRoom();
    player.maxSatiety = 999;
  }

  // An armament with one ability, at this strength whatever its level.
  void Wear(ArmKind kind, Abilities::Special special, Abilities::Param param, float num,
            std::string json = {}, std::string element = "NONE") {
    const auto ability = AddRow<Master::AbilityTemplate>();
    ability->Special = special;
    ability->Param = param;
    ability->BaseNum = ability->MaxNum = num;
    ability->MaxLevel = 1;
    ability->Json = std::move(json);
    Wear(kind, ability->Id, std::move(element));
  }
  void Wear(ArmKind kind, int abilityId, std::string element = "NONE") {
    const auto row = AddRow<Master::ArmamentTemplate>();
    row->Kind = kind == ArmKind::Weapon ? "W" : "S";
    row->Property = std::move(element);
    const auto armament = std::make_shared<Armament>();
    armament->ArmId = row->Id;
    armament->SoulId0 = abilityId;
    armament->SoulLevel0 = 99;
    player.equippedArmament.push_back({armament});
  }

  // Into the bag, at its top or into a folder; its number there.
  int Carry(const std::string& code, int count = 0, int folderNo = 0) {
    PLAYER::BAG item;
    item.itemNo = m.FindNewItemNoForFolderBag();
    item.excelId = TestContent::Item(code).Id;
    item.stackCount = count;
    item.parentNo = folderNo;
    EXPECT_TRUE(m.addInventory(item));
    return item.itemNo;
  }
  void FillBag() {
    while (m.FindNewItemNoForBag() != -1) Carry("I01");
  }
  void UseUpFloorNumbers() {
    for (int itemNo = MAP::CONST::ITEM_DROP_INDEX_START; itemNo < MAP::CONST::MAX_ITEM_NO;
         ++itemNo) {
      const auto item = std::make_shared<MAP::ITEM::DATA>();
      item->itemNo = itemNo;
      item->excelId = TestContent::Item("I01").Id;
      run.map.itemDict.emplace(itemNo, item);
    }
  }

  // "I01 F01*3 >R01*2": the slots in their order, with counts above 1; ">" is in a folder.
  std::string Bag() const {
    std::string text;
    for (const auto& item : m.FindItemAll()) {
      text += (text.empty() ? "" : " ") + std::string(item->parentNo ? ">" : "") + Label(*item);
    }
    return text;
  }
  std::string LyingOn(const POINT& cell) {
    const auto item = run.map.getItemData(cell.x, cell.y);
    return item ? Label(*item) : "";
  }

  // Plays the command that has been asked for; whether it has spent a turn.
  bool SpendsTurn() {
    const int turn = run.map.stageTurnCounter;
    run.Play();
    return run.map.stageTurnCounter != turn;
  }

  std::vector<Message> Told() {
    std::vector<Message> messages = run.TakeMessages();
    std::erase(messages, Message::Callback);
    return messages;
  }
  int TimesTold(Message message) { return static_cast<int>(std::ranges::count(Told(), message)); }
  COMMAND::DATA Last(Message message) {
    COMMAND::DATA last;
    for (const COMMAND::DATA& command : run.TakeCommands()) {
      if (command.message() == message) last = command;
    }
    return last;
  }

  // One that neither moves nor strikes, and falls at the first blow.
  EnemyClass& PutVictim(const POINT& cell, std::string driverParam = {}) {
    EnemyClass& enemy = run.PutEnemy(cell, std::move(driverParam));
    enemy.hitPoint = 1;
    enemy.agility = enemy.turnCounter = 0;
    enemy.IsLastAttackedPlayer = true;
    return enemy;
  }
  void Kill(EnemyClass& enemy) {
    enemy.hitPoint = 0;
    m.KilledEnemy(enemy.enemyNo, true, false);
  }

  MAP::FLOOR& Cell(const POINT& cell) { return run.map.mapArray[cell]; }

  TestRun run;
  PlayerManager& m = run.playerManager;
  PlayerClass& player = run.player;

 private:
  static std::string Label(const ItemData& item) {
    return item.ExcelData()->ItemCode +
           (item.stackCount > 1 ? "*" + std::to_string(item.stackCount) : "");
  }

  template <class Row>
  static std::shared_ptr<Row> AddRow() {
    auto rows = Row::Dict.All();
    const auto row = std::make_shared<Row>();
    row->Id = 900000 + static_cast<int>(rows.size());
    rows[row->Id] = row;
    Row::Dict = decltype(Row::Dict)(std::move(rows));
    return row;
  }

  int listener_ = 0;
  std::vector<std::string> logged_;
  std::string oldSettings_;
};

}  // namespace RogueLib
