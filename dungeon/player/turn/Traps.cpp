// The trap under the player.

#include <optional>

#include "dungeon/combat/Ailments.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "engine/system/Log.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

using TrapKind = MAP::TRAP::TYPE;

// The turns or the damage of a trap: from the first number up to, but without, the second.
struct TrapRange {
  int from;
  int to;

  int Draw() const { return run::Dice().RangeInt(from, to); }
};

// Reads the first two fields of the parameter: "3,6" draws 3, 4 or 5. With fewer than two numbers
// it logs a warning and returns nothing, and the callers then leave the trap without effect.
std::optional<TrapRange> RangeOf(const Master::Trap& trap) {
  const auto fields = Split(trap.DriverParameter, ",");
  if (fields.size() >= 2) {
    const auto from = ToInt32(fields[0]);
    const auto to = ToInt32(fields[1]);
    if (from && to) return TrapRange{*from, *to};
  }
  engine::Log::Warning("The trap " + trap.TrapCode + " needs two numbers as its parameter");
  return std::nullopt;
}

// The name must be one that Ailment::Find knows, because the result is used directly.
void Afflict(const Master::Trap& trap, std::string_view ailmentName) {
  const auto range = RangeOf(trap);
  if (!range || WardsOff(ailmentName, true)) return;
  const Ailment& ailment = *Ailment::Find(ailmentName);
  // The turns are drawn inside the callback, so the dice are touched only if Inflict asks for a
  // number.
  ailment.Inflict([&] { return range->Draw(); });
  TellOfPlayer(ailment.message);
}

void BlowUp(PlayerManager& m, const Master::Trap& trap) {
  const auto range = RangeOf(trap);
  if (!range) return;
  Say(Message::LandmineExploded);
  // Half of the hit points he has now, rounded down: 25 gives 12. At 1 the half is 0 and no damage
  // is dealt.
  const int damage = m.playerClass.hitPoint / 2;
  if (m.vornSkillExplosionRegist() != 0) {
    Say(Message::Protected);
  } else if (damage > 0) {
    m.addDamage(PLAYER::DAMAGESOURCE::TRAP, trap.Id, damage, false, true, true);
  }
  // The blast around him runs even when he himself was protected. Its damage is drawn from the
  // trap's range, unlike his own.
  m.explosionDamage(range->Draw(), 1);
}

void RunTrapSkill(const Master::Trap& trap) {
  COMMAND::Helper::Do([] {
    run::Scene().ShowTrapHit();
    return 0.5f;
  });
  RunSkillAt(trap.DriverParameter, run::Player().position, "FloorFlash.EnemySkill");
}

void ApplyTrap(PlayerManager& m, const Master::Trap& trap, TrapKind kind) {
  switch (kind) {
    case TrapKind::LANDMINE:
      return BlowUp(m, trap);
    case TrapKind::RUST:
      return Afflict(trap, "ACID");
    case TrapKind::SLEEPINGGAS:
      return Afflict(trap, "SLEEP");
    case TrapKind::POISON:
      return Afflict(trap, "POISON");
    case TrapKind::BEARTRAP:
      return Afflict(trap, "BIND");
    case TrapKind::TELEPORTATION:
      // Only the ordinary teleporter can be warded off. The ensured one enters below this check,
      // and both then warp to a random landing.
      if (WardsOff("TELEPORT", true)) return;
      [[fallthrough]];
    case TrapKind::TELEPORTATIONENSURE:
      return m.positionTeleport(true);
    case TrapKind::PIT:
      return run::Map().SetPitfall(m.playerClass.position.x, m.playerClass.position.y);
    case TrapKind::EXPLOSION:
      return m.broadcastInventory(1);
    case TrapKind::SPECIAL:
      return RunTrapSkill(trap);
    case TrapKind::DIRECTTELEPORTATION:
    case TrapKind::NONE:
      return;
  }
}

// Says so when it does not.
bool TrapActs(const Master::Trap& trap, TrapKind kind) {
  // An ensured warp passes by invincibility, the ban of the stage and the dice.
  if (kind == TrapKind::TELEPORTATIONENSURE) return true;
  const bool isWarp = kind == TrapKind::TELEPORTATION;
  if (!isWarp && run::Player().IsInvincible()) {
    Say(Message::InvincibleUnharmed, run::Player().name);
    return false;
  }
  const bool isBarred = isWarp && !run::Engine().Stage().isTeleportReadyFlag;
  // A barred warp fails before the dice are asked, so it uses up no draw.
  if (!isBarred && run::Dice().Probability(trap.Probability)) return true;
  AtPlayer(Message::TrapFailed).Trap(trap.Id).Queue();
  return false;
}

void BreakTrap(const Master::Trap& trap, const POINT& cell) {
  run::Cell(cell).trapExcelId = 0;
  COMMAND::DATA(ACTION::NOTIFICATION, Message::TrapRemoved).Trap(trap.Id).From(cell).Queue();
  AtPlayer(Message::TrapBroke).Trap(trap.Id).From(cell).Queue();
}

}  // namespace

// True when there was a trap to deal with, even if it was only spotted or failed. A cell with an
// event command does not spring its trap.
bool PlayerManager::CheckUnderfootForTrap() {
  if (run::Underfoot().trapExcelId == 0 || !run::Underfoot().eventCommand.empty()) return false;
  const ExcelDataManager& tables = *ExcelDataManager::Instance();
  const auto trap = tables.GetTrapData(run::Underfoot().trapExcelId);
  if (!trap) return false;
  const TrapKind kind = MAP::TRAP::Trap::getType(trap->DriverName);
  // Copied because a teleporter moves the player before BreakTrap needs the cell of the trap.
  const POINT cell = playerClass.position;

  // Protection reveals the trap without springing it, so it stays in place. An ensured warp skips
  // this check.
  if (kind != TrapKind::TELEPORTATIONENSURE && VornProtectCheck("TRAP", true, true, false) > 0) {
    Say(Message::TrapSpotted);
    run::Map().findTrap(cell.x, cell.y);
    return true;
  }

  StopDashMode();
  run::Map().caughtTrap(cell.x, cell.y);
  COMMAND::Helper::AddSE("floorTrap");
  Show([cell](RunPort& scene) { scene.UpdateTrap(cell); });
  AtPlayer(Message::TrapSprung, Params(tables.GetTrapName(trap->Id).value_or("")))
      .Trap(trap->Id)
      .Queue();
  CollectInvokePskills("on_trap");

  if (TrapActs(*trap, kind)) {
    COMMAND::Helper::AddSE(trap->SoundName);
    playerClass.CountupBootedTrap();
    ApplyTrap(*this, *trap, kind);
  }
  // A probability above 100 marks a trap that breaks once sprung, whether or not it took effect;
  // at exactly 100 it stays.
  if (trap->Probability > 100) BreakTrap(*trap, cell);
  return true;
}

}  // namespace RogueLib
