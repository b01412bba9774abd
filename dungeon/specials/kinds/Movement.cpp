// Teleports, pushes and swaps.

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/specials/kinds/Attack.h"
#include "foundation/text/Text.h"

namespace RogueLib::Specials {
namespace {

bool StageAllowsTeleports() { return Battle::Current().Stage().isTeleportReadyFlag; }

// The player has been put on a cell: its trap springs, or else its events run.
void LandPlayer() {
  PlayerManager& player = run::PlayerSide();
  if (!player.CheckUnderfootForTrap()) player.CheckExecuteEvent(false);
}

// The last free cell of a straight push; none when the first one is blocked.
std::optional<POINT> EndOfPush(const POINT& start, DIRECTION dir, int length) {
  // With a length of 3 and the third cell blocked, the way holds two cells and the second is the
  // answer. No direction means no push.
  if (dir == DIRECTION::NONE) return std::nullopt;
  const auto way =
      PathFinder::FindStraight(start, dir, length, false, run::Map().StepThrowableNow());
  return way.empty() ? std::nullopt : std::optional(way.back());
}

// Nobody is moved across the border of a boss's room, or into a shut place.
PathFinder::Predicate IsFreeFor(const CharacterData& mover, const POINT& side) {
  // Both the walk or fly test and the side of the border are fixed when the predicate is made, so
  // it does not change while the mover is moved. "side" is the cell whose side counts: the mover's
  // own for WarpBy, the caster's for Convene.
  return [isFree = run::Map().FloorIsMovableNow(mover.WalkFlyType()),
          inBossRoom = run::Cell(side).isBossHouseBit](POINT cell) {
    return isFree(cell) && run::Map().FloorIsTeleportable(cell) &&
           run::Cell(cell).isBossHouseBit == inBossRoom;
  };
}

// --- to anywhere ---

class Vanishing : public LitKind {
 protected:
  // Has to come before SendAway, since it reads the cell that the target is about to leave.
  void Vanish(const CharacterData& target) const {
    QueueEffect(target.position, "69_EffectTrapTeleport", "trapPitfall", 0.1f);
  }
  // "isEvent" reaches enemies only. The player is sent off in the same way with or without it.
  static void SendAway(CharacterData& target, bool isEvent = false) {
    if (EnemyClass* enemy = AsEnemy(&target)) return enemy->Teleport(true, isEvent);
    run::PlayerSide().positionTeleport(true);
  }
};

// The one of these teleports that heeds protection and the stage's ban. The ban is tested after
// Vanish, so the effect is seen even where nobody is moved.
class Teleport final : public Vanishing {
  void EffectToCharacter(CharacterData& target) override {
    if (target.IsProtected("TELEPORT", true)) return;
    Vanish(target);
    if (!StageAllowsTeleports()) {
      COMMAND::DATA(Message::NoEffectHere).FromDirection(target.position, target.direction).Queue();
      return;
    }
    SendAway(target);
    // Case does not matter and other text may stand around it: "UnlockTarget" is found as well. It
    // makes the player let go of his target once an enemy has been sent away.
    const bool unlocks = AsciiLower(option.value_or("")).find("unlocktarget") != std::string::npos;
    if (unlocks && !IsPlayer(&target) && run::InDungeon()) run::Player().ResetTarget();
  }
};

// Asks neither for protection nor whether the stage allows teleports.
class ForcedTeleport final : public Vanishing {
  void EffectToCharacter(CharacterData& target) override {
    Vanish(target);
    SendAway(target);
  }
};

// Like ForcedTeleport, but tells an enemy's Teleport that an event is the cause.
class ForcedEventTeleport final : public Vanishing {
  void EffectToCharacter(CharacterData& target) override {
    Vanish(target);
    SendAway(target, true);
  }
};

// Only the player goes to "x" and "y". An enemy gets the effect and stays where it is.
class DirectTeleport final : public Vanishing {
  void EffectToCharacter(CharacterData& target) override {
    Vanish(target);
    if (!IsPlayer(&target)) return;
    const int x = NeededInt("x");
    const int y = NeededInt("y");
    run::PlayerSide().positionTeleport(x, y, true);
  }
};

// The casting enemy, then the player, whoever the target is.
class DoubleTeleport final : public LitKind {
  void EffectToCharacter(CharacterData&) override {
    EnemyClass* caster = CastingEnemy();
    if (!caster) return;
    // Each departure is shown before its teleport, as Depart reads the present position. Outside
    // the dungeon only the caster leaves.
    Depart(*caster);
    caster->Teleport(true, false);
    if (!run::InDungeon()) return;
    Depart(run::Player());
    run::PlayerSide().positionTeleport(false);
  }
  static void Depart(const CharacterData& character) {
    SpecialUtil::ShowEffect(character.position, "02_EffectDungeonOut", {}, 0.7f);
  }
};

// --- to a cell nearby ---

class Warping : public Kind {
 protected:
  void WarpNear(CharacterData& target, const POINT& centre,
                const PathFinder::Predicate& isFree) const {
    // Candidates are the cells within "range" of the centre that pass the predicate. Without any,
    // the target stays and nothing is shown.
    const auto cells = PathFinder::FindAround(centre, NeededInt("range"), false, isFree);
    if (cells.empty()) return;
    const POINT to = run::Dice().Lots(cells);
    // Queued before MoveTo, while target.position is still the starting cell, so that both ends of
    // the warp light up.
    for (const POINT& end : {target.position, to}) {
      QueueEffect(end, "44_EffectSwap", "effectTeleport", 0);
    }
    target.MoveTo(to, false);
  }
};

class Warp final : public Warping {
  void EffectToCharacter(CharacterData& target) override {
    WarpNear(target, target.position, IsFreeToLand);
  }
  void ShowEffect() override {
    ShowAtOrigin(GetEffectName(kLight));
    Delay = 0.2f;
  }
};

// Draws the target to a cell near the player, but not across the border of a boss's room: the side
// is that of the target's own cell.
class WarpBy final : public Warping {
  void EffectToCharacter(CharacterData& target) override {
    WarpNear(target, MapManager::PlayerCell(), IsFreeFor(target, target.position));
  }
};

class Convene final : public Kind {
  // The stage is asked once for the whole cast, so the refusal appears once and not for each
  // target.
  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    if (!StageAllowsTeleports()) return SpecialUtil::ShowMessage(Message::NoEffectHere);
    Special::Execute(cell, std::move(targets), dir);
  }
  void EffectToCharacter(CharacterData& target) override {
    const auto& cells = run::Map().mapArray;
    // A target on the other side of a boss's border is named in a message. The predicate below
    // would turn down cells on its side without a word.
    if (cells[from].isBossHouseBit != cells[target.position].isBossHouseBit) {
      return Say(Message::WarpFailed, target.Name());
    }
    // Looks up to 10 cells around the caster. When the answer is the caster's own cell, the target
    // is left where it is.
    const POINT to = PathFinder::FindNearest(from, 10, false, IsFreeFor(target, from));
    if (to == from) return;
    target.MoveTo(to, false);
    COMMAND::DATA(Message::Convened).From(to).Queue();
  }
  void ShowEffect() override { ShowAlongPath({}); }
  // The items and traps on view are brought up to date once, after all targets have moved.
  void AfterExecute() override { run::Scene().updateItemTrap(); }
};

class Swap final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (!fromCharacter || target.IsProtected("SWAP", true)) return;
    // Queued before the swap, while both positions are still the old ones.
    COMMAND::DATA(Message::Swapped).FromTo(target.position, fromCharacter->position).Queue();
    EnemyClass* caster = CastingEnemy();
    const EnemyClass* other = AsEnemy(&target);
    // Two enemies swap among themselves and no landing follows. Past the next line exactly one of
    // the two is an enemy, and its number is what the player's side needs.
    if (caster && other) return caster->SwapEnemyEnemy(other->enemyNo);
    if (!caster && !other) return;
    run::PlayerSide().SwapPlayerEnemy(caster ? caster->enemyNo : other->enemyNo);
    // The player now stands on a new cell, so its trap or events are due.
    LandPlayer();
  }
  void ShowEffect() override { Delay = ShowAlongPath(kLight, "23_EffectFloorFlashWater"); }
};

// --- in a straight line ---

class Stepping : public Kind {
 protected:
  // Clockwise from where the caster faces.
  void Push(CharacterData& target, int eighths) const {
    if (!fromCharacter) return;
    const DIRECTION dir = DIRECTIONExtension::Rotate(fromCharacter->direction, eighths);
    // "len" is 3 when not given. What follows does not depend on the push: even if the first cell
    // is blocked, the bind is loosened and the player's cell is checked again.
    if (const auto to = EndOfPush(target.position, dir, Int("len", 3))) target.MoveTo(*to, false);
    target.ClearBind();
    if (IsPlayer(&target)) LandPlayer();
  }
};

// Four eighths are a half turn, so the target moves against the caster's facing.
class StepBack final : public Stepping {
  void EffectToCharacter(CharacterData& target) override { Push(target, 4); }
};

class StepMove final : public Stepping {
 public:
  // The order carries meaning, as a word's index times 2 gives the eighths to turn: FRONT 0, RIGHT
  // 2, BACK 4, LEFT 6. Case is ignored when a word is looked up, and an unknown one pushes nobody.
  static constexpr std::array<std::string_view, 4> kQuarters = {"FRONT", "RIGHT", "BACK", "LEFT"};

  void EffectToCharacter(CharacterData& target) override {
    const auto quarter = std::ranges::find(kQuarters, AsciiUpper(Text("dir")));
    if (quarter != kQuarters.end()) Push(target, 2 * static_cast<int>(quarter - kQuarters.begin()));
  }
};

class Blowback final : public Kind {
  bool IsAttack() const override { return true; }

  // The farthest first, or the targets on a line would block each other.
  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    // Relies on the targets coming in with the nearest first.
    std::ranges::reverse(targets);
    Special::Execute(cell, std::move(targets), dir);
  }

  void EffectToCharacter(CharacterData& target) override {
    // Worked out before the throw, so the new position has no part in the damage.
    DamageInfo hit = CalcBasicDamage(target);
    // Standing firm saves from the throw only. Damage above 0 is still dealt, and then the message
    // says why the target did not move.
    if (StandsFirm(target)) {
      if (hit.BaseNum > 0) Hurt(target, hit);
      return SayItStandsFirm(target);
    }
    COMMAND::DATA(Message::BlownBack).From(target.position).Queue();
    // The throw comes before the damage, which is dealt even if no cell was free. MoveTo thus runs
    // before this hit can kill the target.
    Throw(target);
    if (Attack::IsFever()) Attack::AddFever(hit, target);
    hit.exParam = "blowback";
    Hurt(target, hit);
  }

  // A vorn keeps the player on his feet, an armament does not.
  static bool StandsFirm(const CharacterData& target) {
    if (!IsPlayer(&target)) return target.IsDriverParam("PROTECT_BLOWBACK");
    return run::PlayerSide().VornProtectCheck("BLOWBACK", true, false, true) ==
           PlayerManager::kProtectedByVorn;
  }

  static void SayItStandsFirm(CharacterData& target) {
    // Someone killed by the hit does not get a message about standing firm.
    if (target.hitPoint <= 0) return;
    if (EnemyClass* enemy = AsEnemy(&target)) {
      if (!enemy->IsContainsDriverParam("ExcludeScope")) enemy->ShowProtectMessage("BLOWBACK");
    } else {
      run::PlayerSide().VornProtectCheck("BLOWBACK", true, true, false);
    }
  }

  void Throw(CharacterData& target) const {
    const POINT start = target.position;
    const DIRECTION away = DirectionHelper::CalcDirectionLong(from, start);
    // The direction leads away from the cell of the cast, not along the caster's facing as in
    // Push. If the first cell is blocked, nothing happens and, unlike in Push, the bind stays.
    const std::optional<POINT> to = EndOfPush(start, away, NeededInt("len"));
    if (!to) return;
    target.ClearBind();
    target.MoveTo(*to, !IsPlayer(&target));
    if (!IsPlayer(&target)) return;
    // The player's move gets its own command, which needs "start" because target.position is
    // already the new cell. Landing comes last, so that trap and events belong to the cell he
    // ended on.
    COMMAND::DATA(COMMAND::ACTION::MOVEPLAYER)
        .FromToDirection(start, target.position,
                         DirectionHelper::CalcHeadToward(start, target.position))
        .Queue();
    LandPlayer();
  }

  void ShowEffect() override {
    // Only an eight-way scope has a ring; for all others it is 0. Range 1 and range 2 have their
    // own looks with a fixed Delay, and outside the dungeon range 2 goes on to the tests below.
    const int ring = HasScope(SpecialScope::ScopeType::EIGHTWAY) ? Scope->Range : 0;
    if (ring == 1) {
      ShowAlongPath({});
      ShowAtOrigin("58_EffectBlowbackBoss", "plusGauge");
      PlaySound("thunder", 0.7f);
      Delay = 1;
    } else if (ring == 2 && run::InDungeon()) {
      ShowAtOrigin("68_EffectDemonsBlow", "thunder");
      Delay = 0.5f;
    } else if (effectName == "magnum") {
      Delay = ShowAlongPath("77_EffectMagnum");
      PlaySound("banish");
    } else {
      Delay = ShowAlongPath(kLight);
    }
  }
};

}  // namespace

SpecialKinds MovementKinds() {
  using namespace Key;
  // The words that the data may use for "dir" come from the same list that StepMove searches, so
  // the two cannot drift apart.
  const auto& quarters = StepMove::kQuarters;
  return {
      {Listed<Teleport>("teleport")},
      {Listed<ForcedTeleport>("forced_teleport")},
      {Listed<ForcedEventTeleport>("forced_event_teleport")},
      {Listed<DirectTeleport>("direct_teleport"), {Cells("x").Needed(), Cells("y").Needed()}},
      {Listed<DoubleTeleport>("double_teleport")},
      {Listed<Warp>("warp"), {Cells("range").Needed()}},
      {Listed<WarpBy>("warp_by"), {Cells("range").Needed()}},
      {Listed<Convene>("convene")},
      {Listed<Swap>("swap")},
      {Listed<StepBack>("step_back"), {Cells("len")}},
      {Listed<StepMove>("step_move"),
       {Cells("len"), Word("dir", {quarters.begin(), quarters.end()}).Needed()}},
      {Listed<Blowback>("blowback"), {Cells("len").Needed(), Effect("effect", {"magnum"})}},
  };
}

}  // namespace RogueLib::Specials
