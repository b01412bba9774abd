// Monsters that are called, and new ones.

#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/formats/StageDataManager.h"

namespace RogueLib::Specials {
namespace {

// One draw among the free cells around the centre; none when there is none.
std::optional<POINT> DrawFreeCell(const POINT& centre, int range) {
  const auto cells = PathFinder::FindAround(centre, range, false, IsFreeToLand);
  return cells.empty() ? std::nullopt : std::optional(run::Dice().Lots(cells));
}

// Up to "num" of the floor's enemies with a "target_id", the farthest first, come to the target.
class SummonEnemy final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    const std::vector<EnemyClass*> called = Called(target.position);
    if (called.empty()) return SpecialUtil::ShowMessage(Message::NobodyCame);
    for (EnemyClass* enemy : called) {
      // Drawn anew for each enemy, as those before it have already taken cells. When the space
      // runs out the loop ends, and the enemies that came stay.
      const std::optional<POINT> to = DrawFreeCell(target.position, NeededInt("range"));
      if (!to) return SpecialUtil::ShowMessage(Message::NobodyCame);
      QueueEffect(*to, "44_EffectSwap", "effectTeleport", 0);
      enemy->MoveTo(*to, false);
      enemy->SkipTurn(0);
    }
  }

  std::vector<EnemyClass*> Called(const POINT& centre) const {
    // The ids are read from the data once and held by the lambda, then turned into numbers for the
    // comparison with each enemy.
    const auto isCalled = [ids = SkillJson::Entries(Find("target_id"))](const EnemyClass& enemy) {
      return std::ranges::count(ids, enemy.excelId, [](const Json& id) {
               return MarloxLib::Qs::JsonUtil::Deserialize<int>(id);
             }) > 0;
    };
    std::vector<EnemyClass*> called;
    for (EnemyClass& enemy : run::Roster().enemyClasses) {
      // Skips unused places in the roster, whose excelId is 0, and the dead. The pointers lead
      // into the roster itself, so that the caller moves the real enemies.
      if (enemy.excelId != 0 && enemy.hitPoint >= 1 && isCalled(enemy)) called.push_back(&enemy);
    }
    // Sorts by falling distance; enemies equally far away keep their order in the roster.
    std::ranges::stable_sort(called, std::greater(), [&](const EnemyClass* enemy) {
      return (enemy->position - centre).Length();
    });
    // With five called and a "num" of 2, the two farthest remain. A negative "num" is raised to 0
    // first, or it would turn into a huge unsigned size and limit nothing.
    called.resize(std::min<size_t>(called.size(), std::max(NeededInt("num"), 0)));
    return called;
  }
};

// "num" tries for a new enemy next to the caster, out of the stage's sets that "table" names. With
// "range" each then moves near the target.
class SpaenEnemy final : public Kind {
 public:
  static constexpr std::array<std::string_view, 10> kLetters = {"A", "B", "C", "D", "E",
                                                                "F", "G", "H", "I", "J"};

  void EffectToCharacter(CharacterData& target) override {
    // The limit itself still passes; only a longer action list is refused. Spawn is not tried
    // without room or without a caster.
    const bool hasRoom = run::InDungeon() && std::ssize(EnemyManager::Instance().actionList) <=
                                                 CONST::MAX_ENEMY_FLOOR_SPAWN;
    if (!hasRoom || !fromCharacter || !Spawn(target)) SpecialUtil::ShowMessage(Message::NobodyCame);
  }

 private:
  // Whether any came.
  bool Spawn(const CharacterData& target) const {
    const std::vector<std::string> letters = Letters();
    bool hasSpawned = false;
    // These are tries, not a promise: one that yields no enemy is not made up for, so a "num" of 3
    // may bring two. Each try draws its own letter.
    for (int i = 0; i < Int("num", 1); ++i) {
      const std::string& letter = run::Dice().Lots(letters);
      const int enemyNo = MAP::Spawn::Enemys().RespawnGenerate(fromCharacter->position, letter);
      EnemyClass* enemy = run::Roster().Find(enemyNo);
      if (!enemy) continue;
      enemy->ResetStatusAilment();
      if (Int("range") > 0) {
        // The enemy already stands beside the caster here. If no cell near the target is free, the
        // remaining tries are dropped as well.
        const std::optional<POINT> to = DrawFreeCell(target.position, Int("range"));
        if (!to) {
          Introduce(*enemy);  // it stays beside the caster, and must not be unseen there
          break;
        }
        enemy->MoveTo(*to, false);
      }
      // Comes after the move, so the effect is shown on the cell where the enemy ends up.
      QueueEffect(enemy->position, "71_EffectDemonsRock", "heal_damage", 0,
                  TextOf(Message::MonsterSummoned, enemy->Name()));
      Introduce(*enemy);
      hasSpawned = true;
    }
    return hasSpawned;
  }

  // Tells the scene of the new enemy by its number; "noeffect" goes along because Spawn queues an
  // effect of its own.
  static void Introduce(const EnemyClass& enemy) {
    COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::EnemyAppearedQuietly, {},
                  JsonText().Add("enemyNo", enemy.enemyNo).Add("noeffect", true))
        .Queue();
  }

  // Without those whose set is empty.
  std::vector<std::string> Letters() const {
    std::vector<std::string> letters;
    for (const Json& entry : SkillJson::Entries(Find("table"))) {
      letters.push_back(SkillJson::TextOf(entry));
    }
    const auto& stage = run::Map().stageData;
    // Without stage data there are no sets. Then no letter counts as filled, and the list ends up
    // as the fallback below.
    const auto sets =
        stage ? StageDataManager::Instance()->FindStageSetData(stage->EnemySetId) : nullptr;
    for (size_t i = 0; i < kLetters.size(); ++i) {
      // A letter's place in kLetters is the index of its set: "C" stands for entry 2. A list that
      // is too short counts as empty from there on.
      const bool isFilled = sets && i < sets->EnemySetsList.size() && sets->EnemySetsList[i] &&
                            !sets->EnemySetsList[i]->ItemsList.empty();
      const auto letter = std::ranges::find(letters, kLetters[i]);
      if (!isFilled && letter != letters.end()) letters.erase(letter);
    }
    // The caller draws from this list, so it must not be empty. "A" is put in even if its own set
    // holds nothing.
    if (letters.empty()) letters.emplace_back(kLetters.front());
    return letters;
  }
};

// Something rises where the caster stood, if it has left the cell or died.
class SpawnRock final : public Kind {
  // Acts once for each cast, after the effects on all targets. The caster's cell and number are
  // handed over, and whether the cell has become free is not tested here.
  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    Special::Execute(cell, std::move(targets), dir);
    const EnemyClass* caster = CastingEnemy();
    if (caster && run::InDungeon())
      EnemyManager::Instance().SpawnRock(caster->position, caster->enemyNo);
  }
};

}  // namespace

SpecialKinds SummoningKinds() {
  using namespace Key;
  // The letters allowed in "table" are those that Letters() goes through.
  const auto& letters = SpaenEnemy::kLetters;
  return {
      {Listed<SummonEnemy>("summon_enemy"),
       {Of(Form::EnemyIds, "target_id").Needed(), Whole("num").Needed(), Cells("range").Needed()}},
      {Listed<SpaenEnemy>("spawn_enemy"),
       {Words("table", {letters.begin(), letters.end()}), Between("num", 1, 64), Cells("range")}},
      {Listed<SpawnRock>("spawn_rock")},
  };
}

}  // namespace RogueLib::Specials
