// Blasts, and digging through walls.

#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib::Specials {
namespace {

bool StageAllowsDigging() {
  if (!run::InDungeon()) return false;
  const auto& stage = run::Map().stageData;
  if (!stage || !stage->DriverParam.starts_with('{')) return true;
  const SharedJson allowed =
      SkillJson::Member(SkillJson::Parse(stage->DriverParam), "skill_removewall");
  return !allowed || *allowed != false;
}

class Blast : public Kind {
  void ShowEffect() override {
    const float size = static_cast<float>(NeededScope().Range) * 0.8f;
    Play({.name = "66_EffectMine", .cell = from, .scale = size});
    PlaySound("trapExplosion");
    Delay = 1;
  }
};

// Digs the scope's range, its own cell included. No roll, no target, no chained special.
template <void (MapManager::*dig)(int, int, DIRECTION, int)>
class Digger final : public Blast {
  void Execute(POINT cell, std::vector<POINT>, DIRECTION dir) override {
    SetFrom(cell);
    if (StageAllowsDigging()) (run::Map().*dig)(cell.x, cell.y, dir, NeededScope().Range);
  }
};

using BreakDownWall = Digger<&MapManager::RemoveWall>;
using BreakDownRockWall = Digger<&MapManager::RemoveRockWall>;

// An enemy that explodes dies of it. The player pays half of his hit points, of which "rate"
// percent add to each hit; no explosion kills him.
class Explosion : public Blast {
 protected:
  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    SetFrom(cell);
    EnemyClass* bomb = CastingEnemy();
    PlayerClass* player = AsPlayer(fromCharacter.Get());
    const EnemyHandle handle = bomb ? bomb->Handle() : EnemyHandle();
    if (bomb) bomb->AddDriverParam("EXPLOSIONCENTER");
    const int stake = player ? player->hitPoint / 2 : 0;
    hpDamage = Bounded(PercentOf(stake, Int("rate")));

    Special::Execute(cell, std::move(targets), dir);
    if (!Flag("without_item")) {
      for (const POINT& blasted : Scope->Path) BurnItem(blasted);
    }
    if (EnemyClass* survivor = handle.Alive()) {
      survivor->DieMessage();
      survivor->Die();
    } else if (player && !(Flag("trap") && player->IsProtected("EXPLOSION", true))) {
      Hurt(*player, DamageInfo(static_cast<float>(stake), 1, ELEMENT::TYPE::NONE, false));
    }
  }

 private:
  void EffectToCharacter(CharacterData& target) override {
    if (target.IsProtected("EXPLOSION", true)) return;
    const bool isEnemy = !IsPlayer(&target);
    int64_t points = int64_t{CalcBasicDamageNum(target)} + hpDamage;
    if (isEnemy && CastingEnemy()) points *= 2;
    Hurt(target, DamageInfo(static_cast<float>(points), 1, ELEMENT::TYPE::EXPLOSION, isEnemy));
  }

  static void BurnItem(const POINT& cell) {
    const int burnt = run::Map().BurnItem(cell);
    if (burnt == 0) return;
    COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::ItemBurned)
        .Item(burnt)
        .From(cell)
        .Queue();
  }

  int hpDamage = 0;
};

class BreakDownWallExplosion final : public Explosion {
  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    Explosion::Execute(cell, std::move(targets), dir);
    if (!StageAllowsDigging()) return;
    run::Map().RemoveWall8(cell.x, cell.y, Scope->Range, Flag("filled_in"));
    COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::MiniMapChanged).Queue();
  }
};

}  // namespace

SpecialKinds ExplosionKinds() {
  using namespace Key;
  return {
      {Listed<BreakDownWall>("breakdownwall")},
      {Listed<BreakDownRockWall>("breakdownrockwall")},
      {Listed<Explosion>("explosion"), {Whole("rate"), Truth("without_item"), Truth("trap")}},
      {Listed<BreakDownWallExplosion>("breakdownwallexplosion"),
       {Whole("rate"), Truth("without_item"), Truth("trap"), Truth("filled_in")}},
  };
}

}  // namespace RogueLib::Specials
