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

// Braziers and trees are solid, too, and look otherwise.
bool LooksLikeWall(const MapManager& map, const MAP::FLOOR& cell) {
  const int chip = cell.backMapChipId;
  return cell.IsWall() &&
         (chip == 0 || (map.mapchipNoData &&
                        std::ranges::count(map.mapchipNoData->mapChipNoDataList, chip) != 0));
}

// Digging repaints the rim of a square, whatever lies there, and not the sides of a tunnel. So the
// walls around the opening are drawn anew, and all else keeps its looks, such as spikes and altars,
// which go on working.
template <class Dig>
void DigNeatly(Dig dig) {
  MapManager& map = run::Map();
  CellGrid<MAP::FLOOR> before = map.mapArray;
  dig(map);
  const auto isOpened = [&](POINT place) {
    return map.mapArray[place].floorBit != before[place].floorBit;
  };
  const auto isAtOpening = [&](POINT place) {
    return std::ranges::any_of(kSteps,
                               [&](const Step& step) { return isOpened(place + step.offset); });
  };
  using enum MAP::ChipLayer;
  ForEachPlayableCell([&](POINT place) {
    if (isOpened(place)) return;
    MAP::FLOOR& cell = map.mapArray[place];
    for (const MAP::ChipLayer layer : {Base, Back, BackFront, Front}) {
      const int chip = before[place].Chip(layer);
      if (std::exchange(cell.Chip(layer), chip) == chip) continue;
      run::Scene().ChangeMapchip(layer, place, chip);
    }
    if (!isAtOpening(place) || !LooksLikeWall(map, cell)) return;
    map.baseWriteMapchipId(place.x, place.y);
    run::Scene().ChangeMapchip(Back, place, cell.backMapChipId);
  });
}

// Only corners join the cells of a slanting tunnel: they are passed like those of pillars.
void OpenCorners(MapManager& map, POINT place, DIRECTION dir, int range) {
  const POINT step = POINT() + dir;
  if (step.x == 0 || step.y == 0) return;
  for (int i = 0; i < range && place.InMapPoint(); ++i, place = place + dir) {
    map.mapArray(place.x + step.x, place.y).isObstacles = 1;
    map.mapArray(place.x, place.y + step.y).isObstacles = 1;
  }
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
    if (!StageAllowsDigging()) return;
    DigNeatly([&](MapManager& map) {
      const int range = NeededScope().Range;
      if (dig == &MapManager::RemoveWall) OpenCorners(map, cell, dir, range);
      (map.*dig)(cell.x, cell.y, dir, range);
    });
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
    DigNeatly(
        [&](MapManager& map) { map.RemoveWall8(cell.x, cell.y, Scope->Range, Flag("filled_in")); });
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
