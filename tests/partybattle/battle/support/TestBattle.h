#pragma once

// Party battles on the sample game's fields, between vorns that a test makes up or the game's own.

#include <random>
#include <string>
#include <vector>

#include "account/MonsterVorn.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "partybattle/battle/Match.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/battle/RegisterPartyBattle.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

class TestBattle {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;

  static constexpr int kMeadow = 501;
  static constexpr const char* kTurnModes[] = {"ROUNDROBIN", "SEQUENTIAL_ENEMY_LIST",
                                               "SEQUENTIAL_ENEMY_NO", "SEQUENTIAL_COST", "RANDOM"};

  TestBattle() { Configure::Parse("PVP.Rule.ChargeSkillMode=TURN\nPVP.Rule.TurnMode=ROUNDROBIN"); }

  const std::shared_ptr<TestContent> content = Content();
  MapManager map;
  PVPEngine engine{map};
  RoguePVP::Match match{.stageId = kMeadow, .seed = 1};

  // 40 hit points, attack and defense 20; it always hits, never critically.
  Vorn NewVorn(std::string driverParam = {}, int cost = 1) {
    const Vorn vorn = TestContent::PlainVorn();
    vorn->CardId = content->NewEnemy(std::move(driverParam))->Id;
    vorn->Id = ++vornCount_;
    vorn->Template->Cost = cost;
    Row(*vorn).Name = "Vorn" + std::to_string(vornCount_);
    return vorn;
  }
  static Master::Enemy& Row(const MonsterVorn& vorn) {
    return *ExcelDataManager::Instance()->GetEnemyData(vorn.CardId);
  }

  // Its party-battle skill takes so many hit points from every foe.
  static Vorn WithSkill(Vorn vorn, int charge, int damage, const std::string& provided = "[{}]") {
    vorn->PvpSkill = std::make_shared<Master::PvpSkill>();
    vorn->PvpSkill->Charge = vorn->PvpSkill->ChargeTurn = charge;
    vorn->PvpSkill->Param = R"({"provided":)" + provided +
                            R"(,"scope":"room","target":"pvp_enemy","special":{"type":"attack",)"
                            R"("amount":)" +
                            std::to_string(damage) + "}}";
    return vorn;
  }

  // A stage of the tower whose team is one boss in three parts.
  void MeetSplitBoss(int hitPoints) {
    match.isTower = true;
    Master::SoloDuel::List.clear();
    for (const auto& [cardId, params] :
         {std::pair(13081, "SPLIT:OWNER,BIGBOSS,NotMOVE"), std::pair(13082, "SPLIT:CHILD,NotMOVE"),
          std::pair(13083, "SPLIT:CHILD,NotMOVE")}) {
      ExcelDataManager::Instance()->GetEnemyData(cardId)->DriverParam = params;
      Master::SoloDuel& row = *Master::SoloDuel::List.emplace_back(new Master::SoloDuel);
      row.StageId = match.stageId;
      row.EnemyNo = row.VornId = cardId;
      row.Hp = hitPoints;
      row.Attack = row.Defense = 10;
    }
  }

  // Parties of the game's own cards on any of its fields, by any order of turns.
  void DrawMatch(unsigned seed) {
    std::minstd_rand dice(seed);
    dice.discard(3);
    const auto& cards = Master::VornTemplate::Dict.All();
    const auto party = [&](size_t size) {
      RoguePVP::Match::Vorns vorns(size);
      for (Vorn& vorn : vorns) {
        const int cardId = cards.nth(dice() % cards.size())->first;
        vorn = TestContent::Vorn(cardId, static_cast<int>(20 + dice() % 20));
        vorn->Id = ++vornCount_;
      }
      return vorns;
    };
    match = {.stageId = kMeadow + static_cast<int>(dice() % 3), .seed = static_cast<int>(seed)};
    for (RoguePVP::Match::Vorns& side : match.parties) side = party(3 + dice() % 3);
    Configure::Parse(std::string("PVP.Rule.TurnMode=") + kTurnModes[dice() % 5]);
  }

  void SetUp() {
    if (!match.SetUp(engine)) throw engine::Error("The battle could not be set up");
    CommandQueueManager::Instance().ClearCommandQueue();
  }

  EnemyClass& Member(int enemyNo) { return engine.enemyManager->FindEnemy(enemyNo); }
  RoguePVP::Party& Party(int partyNo) { return *engine.partys->Get1(partyNo); }
  static int Draws() { return RogueDataManager::Random().Counter(); }

  // Updates up to the beginning of this turn, or the end.
  std::vector<COMMAND::DATA> Play(int untilTurn = INT32_MAX) {
    std::vector<COMMAND::DATA> commands;
    while (!engine.IsOver() && engine.rule->nowTurn < untilTurn) {
      engine.UpdateFrame();
      for (COMMAND::DATA& command : CommandQueueManager::Instance().TakeAll()) {
        commands.push_back(std::move(command));
      }
    }
    return commands;
  }

  // The battle from here on: at each turn the members and the generator's counter, then its events.
  std::string Transcript() {
    std::string text;
    while (!engine.IsOver()) {
      const int turn = engine.rule->nowTurn;
      text += Standing();
      for (const COMMAND::DATA& command : Play(turn + 1)) text += LineOf(command);
    }
    return text + Standing();
  }

 private:
  // Scripts see the classes that were registered when they were loaded.
  static std::shared_ptr<TestContent> Content() {
    TestContent::RegisterOnce();
    if (!engine::Registry::Find("RogueLib.PVPEngine")) RegisterPartyBattle();
    return TestContent::Shared();
  }

  std::string Standing() {
    std::string line =
        "turn " + std::to_string(engine.rule->nowTurn) + ", draws " + std::to_string(Draws()) + ":";
    for (const EnemyClass* member : engine.enemyManager->FindAllEnemy()) {
      if (member->IsDead()) continue;
      line += "  #" + std::to_string(member->enemyNo) + " " + std::to_string(member->hitPoint) +
              "@" + std::to_string(member->position.x) + "," + std::to_string(member->position.y);
    }
    return line + "\n";
  }

  // Ids and values rather than words, which change with the texts.
  static std::string LineOf(const COMMAND::DATA& command) {
    const bool isEvent = command.action == COMMAND::ACTION::NONE || !command.paramJson.empty() ||
                         command.action == COMMAND::ACTION::MESSAGE ||
                         command.message() == Message::AssistEntered;
    if (!isEvent || command.messageId.empty() || command.message() == Message::Callback) return "";
    return "    " + command.messageId + " #" + std::to_string(command.targetNo) +
           (command.paramJson.empty() ? "" : " " + command.paramJson) + "\n";
  }

  int vornCount_ = 0;
};

}  // namespace RogueLib
