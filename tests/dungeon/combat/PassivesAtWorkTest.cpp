// Every passive skill of the content does something, and so does each event that it names.

#include "dungeon/save/RecordLayout.h"
#include "dungeon/save/RecordStream.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

using Row = std::shared_ptr<Master::PassiveSkill>;

// All that is left to chance happens, so that a difference is the skill's and not the dice's.
void MakeSure(Json& json) {
  // value() throws on anything but an object, and this function also gets arrays, so the type is
  // asked first. A guard without a pow is given one.
  if (json.is_object() && json.value("type", "") == "guard") json["pow"] = 100;
  for (auto& [key, value] : json.items()) {
    if (key == "prob" || key == "hit_rate" || key == "durability") value = 100;
    if (value.is_structured()) MakeSure(value);
  }
}

// A skill for each event of a row, or the row itself when it is of a kind that has none.
std::vector<std::pair<std::string, Row>> PartsOf(const Master::PassiveSkill& row, bool isBursted) {
  const auto part = [&](const std::string& param) {
    const auto skill = std::make_shared<Master::PassiveSkill>();
    skill->Name = "Soul";
    skill->Type = row.Type;
    // The same text goes into both fields, so that the part acts alike whether its vorn has burst
    // or not; which field of the row it came from was chosen by isBursted.
    skill->Param = skill->BurstParam = param;
    skill->Pow = skill->BurstPow = 100;
    return skill;
  };
  const std::string& param = isBursted ? row.BurstParam : row.Param;
  if (!param.starts_with("{\"on_")) return {{"", part(param)}};
  std::vector<std::pair<std::string, Row>> parts;
  Json events = ReadJson(param);
  for (auto& [event, value] : events.items()) {
    MakeSure(value);
    // Each part holds one event alone, such as {"on_trap":...}. Tested whole, a row with one
    // working event would hide another that does nothing.
    parts.emplace_back(event, part(Json{{event, value}}.dump()));
  }
  return parts;
}

class PassivesAtWork : public PlayerTest {
 protected:
  using Situation = void (PassivesAtWork::*)();

  // What there is to see of a situation, and how it leaves everybody.
  std::string Trace(Situation situation, const Row& skill, bool isBursted) {
    bearer_ = TestContent::PlainVorn();
    bearer_->Template->BraveGuage = 9;
    // The bearer gets an empty skill even when the one under test is a soul, because the souls of
    // a vorn without any skill are not run.
    bearer_->PSkill = std::make_shared<Master::PassiveSkill>();
    (isSoul_ ? bearer_->CustomSouls.emplace_back() : bearer_->PSkill) = skill;
    isBursted_ = isBursted;
    trace_.clear();
    player.IsUsedItem = player.IsUsedSkill = false;  // which the next run of one engine keeps
    (this->*situation)();
    // Many situations only act and leave the noting to this call. Those that start anew in a loop
    // call Note themselves, as the next Enter wipes out what the last round left.
    Note();
    return trace_;
  }

  void Note() {
    for (const COMMAND::DATA& command : run.TakeCommands()) {
      trace_ += command.messageId + command.paramJson;
    }
    LOADSAVE::RecordStream record;
    std::string spare;
    player.name = "P";
    // The player is compared through the bytes of his save record, so a change in any field
    // written there counts. The fixed name keeps the record the same from run to run.
    LOADSAVE::PlayerFields(record, LoadSaveManager::VERSION, player, spare);
    trace_ += record.TakeBytes();
    for (const int enemyNo : run.enemies.actionList) {
      EnemyClass& enemy = *run.enemies.Find(enemyNo);
      trace_ += std::to_string(enemy.hitPoint) + enemy.position.ToString();
    }
    // The slots' burst values and cooldowns and the durability of the bag are added by hand, so
    // that skills which touch nothing else still show.
    for (const PLAYER::VORN& slot : player.equippedVorns) {
      trace_ += std::to_string(slot.burstCost) + ',' + std::to_string(slot.burstPoint) + ',' +
                std::to_string(slot.skillCooldown) + ';';
    }
    for (const PLAYER::BAG& item : player.bag) trace_ += std::to_string(item.durability);
  }

  void Burst() { player.equippedVorns[0].bursted = isBursted_; }

  // A new room, in which he is wounded, brave and under the full moon.
  void Enter() {
    Begin({bearer_});
    // Begin fills the slots anew, so the flag is set after it, and before the two calculations
    // that have to take it into account.
    Burst();
    m.calcStatusByVornSkill(true, false);
    m.calcEquipPlayer();
    for (const auto& [id, dungeon] : StageDataManager::Instance()->dungeonDataDict) {
      if (const auto area = dungeon->area.lock(); area && area->Id == 11) {
        run.map.dungeonData = dungeon;
      }
    }
    // These come after the calculations, which would set another maximum. 150 of 1000 is 15
    // percent, low enough for a skill that waits for 25.
    player.maxHitPoint = 1000;
    player.hitPoint = 150;
    player.braveChainCount = 9;
  }

  EnemyClass& Foe(const std::string& race = {}, const std::string& element = "NONE") {
    const auto row = run.content->NewEnemy();
    row->RaceType = race;
    row->Attribute = row->Property = element;
    EnemyClass& foe = run.PutEnemy(run.Near(0, 1), row);
    // With 9000 hit points the foe outlives ordinary blows, so that their damage shows in the
    // trace.
    foe.hitPoint = foe.maxHitPoint = 9000;
    foe.direction = DIRECTION::NORTH;
    return foe;
  }

  // --- what may happen ---

  void SetsOut() {
    // This one does not go through Enter, because it needs the true start of a run and then the
    // way down to a later floor, each with events of its own.
    TestContent::SetParty({bearer_, TestContent::PlainVorn(), TestContent::PlainVorn()});
    run.Enter(1, 7);
    player.hitPoint /= 2;
    run.Wait();
    Burst();
    player.poisonRateCount = 9;
    run.TakeGoal();
    run.Wait();
  }

  void Walks() {
    Enter();
    run.Floor({"....#....", ".@..+,,+..", "....#....", "....#...."});
    Burst();
    player.maxHitPoint = 1000;
    player.hitPoint = 150;
    player.satiety = 50;
    run.PutItem(run.Near(1, 0), "G01", 100);
    run.PutTrap(run.Near(2, 0), 3);
    // Eight cells lie ahead of him in his row, so twenty steps reach its end with turns to spare
    // for stops on the way.
    for (int i = 0; i < 20; ++i) run.Walk(DIRECTION::EAST);
  }

  void UsesWhatHeFinds() {
    Enter();
    for (const char* code : {"W04", "W05"}) {
      run.PutItem(player.position, code);
      run.engine.ItemPickUp();
      run.Play();
    }
    for (int i = 0; i < 9; ++i) {
      // A fixed seed before each swing gives the run with the skill the same dice as the run
      // without it; otherwise chance alone could make the traces differ.
      run.Seed(i);
      run.engine.ItemSwing(1);
      run.Play();
    }
    run.engine.ItemUse(run.Give("I01"));
    run.Play();
  }

  void Strikes() {
    for (const char* element : {"TREE", "NONE"}) {
      // Even rounds bind the foe and odd ones put it to sleep, so skills that ask for either state
      // get ten seeds each per element.
      for (int i = 0; i < 20; ++i) {
        Enter();
        EnemyClass& foe = Foe("PLANT", element);
        (i % 2 ? foe.sleepRateCount : foe.bindRateCount) = 20;
        player.nextAttackMustHit = true;
        run.Seed(i);
        run.Attack(DIRECTION::SOUTH);
        Note();
      }
    }
  }

  void Kills() {
    Enter();
    EnemyClass& foe = Foe("UNDEAD");
    run.PutEnemy(run.Near(1, 0)).agility = 0;
    foe.hitPoint = 1;
    player.nextAttackMustHit = true;
    run.Attack(DIRECTION::SOUTH);
    run.Wait(4);
  }

  void Shoots() {
    Enter();
    player.arrow = 9;
    // Two sleeping foes stand in one line, so the trace also shows an arrow that reaches the
    // second.
    for (const int distance : {3, 4}) {
      EnemyClass& foe = run.PutEnemy(run.Near(0, distance));
      foe.hitPoint = foe.maxHitPoint = 9000;
      foe.sleepRateCount = Calculation::ContinuousState;
    }
    player.direction = DIRECTION::SOUTH;
    run.Press(InputManager::kShot);
  }

  void IsStruck() {
    for (const char* race : {"PLANT", "INSECT", "DEMON", "DRAGON", "UNDEAD", "DEMIHUMAN", ""}) {
      Enter();
      EnemyClass& foe = Foe(race);
      if (!*race) foe.slowRateCount = 100;
      for (int i = 0; i < 5; ++i) {
        run.Seed(i);
        run.Wait();
      }
      Note();
    }
  }

  void IsBewitched() {
    // Each text is the inside of a special, starting right after "type": and closed by the braces
    // added below.
    for (const char* special :
         {R"("sleep","turn":3)", R"("confuse","turn":3)", R"("slow","turn":3)",
          R"("bind","turn":3)", R"("poison","turn":3)", R"("acid","turn":3)", R"("blind","turn":3)",
          R"("silence","turn":3)", R"("attack","amount":40,"element":"FIRE")",
          R"("explosion","amount":40)", R"("steal_gold")", R"("steal_item")"}) {
      Enter();
      player.gold = 500;
      run.Give("I01");
      Foe().UseSkill(
          std::string(R"({"scope":"straight","range":1,"target":"player","special":{"type":)") +
              special + "}}",
          nullptr, false);
      Note();
      for (const char* element : {"NONE", "FIRE", "TREE"}) {
        m.UseSkill(std::string(R"({"scope":"self","special":{"type":"floor_damage_attribute",)") +
                       R"("amount":40,"element":")" + element + "\"}}",
                   false, PlayerManager::kAllVorns);
      }
    }
  }

  void Bursts() {
    Enter();
    // The bearer moves to the third slot and a plain vorn takes the first, which the 10 points
    // burst. What shows is thus the bearer's answer to the burst of another.
    std::swap(player.equippedVorns[0], player.equippedVorns[2]);
    player.equippedVorns[0].burstCost = 10;
    m.AddBurstPoint(10);
    run.Wait();
  }

  void Falls() {
    Enter();
    m.addDamage(DamageInfo(9999), true);
  }

  void Sneaks() {
    Enter();
    for (const int x : {-2, -1, 1, 2}) {
      run.PutEnemy(run.Near(x, 2)).sleepRateCount = Calculation::ContinuousState;
    }
    for (int i = 0; i < 40; ++i) {
      run.Seed(i);
      run.Wait();
    }
  }

  // usual_ takes its size from this array and is indexed by the position in it, so a new situation
  // needs no other change than its entry here.
  static constexpr Situation kSituations[] = {
      &PassivesAtWork::SetsOut, &PassivesAtWork::Walks,       &PassivesAtWork::UsesWhatHeFinds,
      &PassivesAtWork::Kills,   &PassivesAtWork::Shoots,      &PassivesAtWork::Bursts,
      &PassivesAtWork::Falls,   &PassivesAtWork::IsBewitched, &PassivesAtWork::IsStruck,
      &PassivesAtWork::Strikes, &PassivesAtWork::Sneaks,
  };

  static constexpr int kFirstOfJewels =
      901;  // their souls only work for the vorn that carries them
  bool isSoul_ = false;

  bool IsAtWork(const Row& skill, bool isBursted) {
    for (const Situation& situation : kSituations) {
      std::string& usual = usual_[isBursted][&situation - kSituations];
      // An empty string means not traced yet. The usual course is traced once for each situation
      // and burst state, with a skill that does nothing, and then serves all rows.
      if (usual.empty())
        usual = Trace(situation, std::make_shared<Master::PassiveSkill>(), isBursted);
      // One difference is enough, so a working skill stops at the first situation that shows it;
      // an idle one goes through all of them.
      if (Trace(situation, skill, isBursted) != usual) return true;
    }
    return false;
  }

 private:
  std::string usual_[2][std::size(kSituations)];  // without a skill
  Vorn bearer_;
  bool isBursted_ = false;
  std::string trace_;
};

TEST_F(PassivesAtWork, EachEventOfEachSkillMakesADifference) {
  for (const auto& [id, row] : Master::PassiveSkill::Dict) {
    isSoul_ = id >= kFirstOfJewels;
    for (const bool isBursted : {false, true}) {
      for (const auto& [event, skill] : PartsOf(*row, isBursted)) {
        EXPECT_TRUE(IsAtWork(skill, isBursted))
            << "passive skill " << id << (isBursted ? ", bursted " : " ") << event;
      }
    }
  }
  // The loop leaves the flag as its last row needed it. The idle skill must give the usual trace
  // in every situation, which also proves that the traces repeat exactly: if they varied by
  // themselves, each skill above would seem to work.
  isSoul_ = false;
  Master::PassiveSkill idle;
  idle.Param = R"({"on_revenge":{"scope":"straight","range":8,"revenge_type":["SLEEP"],
                   "special":{"type":"attack","pow":100}}})";
  EXPECT_FALSE(IsAtWork(PartsOf(idle, false).at(0).second, false)) << "no special asks so";
}

}  // namespace
}  // namespace RogueLib
