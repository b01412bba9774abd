/*
 * Plays the player's attack, the strikes of the vorns that join him, the hits he takes and the
 * vorns' joy. SetAttack stamps a start time, and StepAttack works out pose and reach from the time
 * passed until attackAnimeCountMax runs out. Vorn figures are loaded on demand: VornFigure goes
 * through loadMonster, which compares the slot with the equipped vorn and starts a load if they
 * differ. A figure can therefore be null on one call and there on a later one, and callers must
 * check.
 */
#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/effects/parts/EffectAttackManager.h"
#include "dungeonscene/figures/DamageNumbers.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/frame/Beats.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tweens.h"
#include "foundation/Configure.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kAttackFrames = 15;
constexpr int kVornSlots = 3;
// At 132 beats a minute one beat lasts about 0.45 seconds.
constexpr float kBeatOfJoy = 60.0f / 132;  // of jingle_getvorn

const RogueLib::PLAYER::VORN& EquippedVorn(int slot) {
  return run::Player().equippedVorns[static_cast<size_t>(slot)];
}

}  // namespace

// --- striking ---

void PlayerDispManager::SetAttack(bool is_effect, bool suburi, int burst_count, int no_wait) {
  SetWaitedFor(no_wait);
  is_attack = true;
  is_suburi = suburi;
  attackStart_ = engine::Clock::Time();
  attackAnimeCountMax = kAttackFrames;
  if (is_effect && sword_.imageId > 0) {
    parts::Place(*effectAttackPrefab, Owner(), {}, {2, 2, 2})
        .GetOrAdd<EffectAttackManager>()
        .SetDirection(playerDirection);
  }
  // A joining slot replaces the frame count set above rather than adding to it, so the last one to
  // join decides how long the attack lasts.
  for (int slot = 0; slot < std::min(burst_count, kVornSlots); ++slot) {
    if (EquippedVorn(slot).vorn && EquippedVorn(slot).bursted) JoinAttack(slot);
  }
}

void PlayerDispManager::UpdateBurstInterval() {
  const bool isFast = MarloxLib::Qs::PlayerPrefs::GetBool("setting_burst_fast_attack", false);
  BurstAttackInterval = isFast ? 6 : 12;
}

void PlayerDispManager::JoinAttack(int slot) {
  // With an interval of 12 the slots get 12, 24 and 36 frames; with 6 they get 6, 12 and 18.
  const int frames = BurstAttackInterval * (slot + 1);
  // Set before the figure is looked up, so the attack lasts as long even when the vorn has no
  // figure yet.
  attackAnimeCountMax = frames;
  EnemyManager* vorn = VornFigure(slot);
  if (!vorn) return;
  vorn->SetDirection(playerDirection, true);
  vorn->SetAttack(false, frames, true);
  // The names count up with the slot: slot 0 gives 27_EffectBurstAttack1 and slot 2 gives
  // 29_EffectBurstAttack3.
  engine::Schedule::Call(Owner(), engine::Beats::Seconds(frames) + 0.23f, [this, slot] {
    GameEffectCreator* effects = GameEffectCreator::Instance();
    if (!effects) return;
    effects->CreateEffectOnParent(
        std::to_string(27 + slot) + "_EffectBurstAttack" + std::to_string(slot + 1),
        effects->m_effectRootObject, ScreenStep(playerDirection) * kCellSize, {1, 1, 1});
  });
}

void PlayerDispManager::StepAttack() {
  const int frame = MotionFramesSince(attackStart_);
  const auto index = static_cast<size_t>(frame);
  is_attack = frame < attackAnimeCountMax;
  if (!is_attack) ShowNumbered(animName);
  // When a burst outlasts the list of poses, StepSequence returns false while is_attack still
  // holds. He then keeps his last pose at reach 0 until the frames run out.
  const bool strikes =
      is_attack && StepSequence(attackStart_, name_prefix, attackAnimeName, playerAttackAnimName);
  const float reach =
      strikes && index < attackAnimeDistance.size() ? attackAnimeDistance[index] : 0;
  // Set afresh from the frame number at each step, never added up, so he is back in the middle
  // once the reach is 0.
  _spritePlayer->Owner().SetLocalPosition(ScreenStep(playerDirection) *
                                          (is_suburi ? reach / 2 : reach));
}

void PlayerDispManager::MakeHitEffect() {
  parts::Place(*effectHitPrefab, Owner(), ScreenStep(playerDirection) * 88, {0.7f, 0.7f, 0.7f});
}

// --- being struck ---

void PlayerDispManager::SetDamage(int damage, int critical) {
  SetDamage(RogueLib::DamageInfo(static_cast<float>(damage)), critical);
}

void PlayerDispManager::SetDamage(const RogueLib::DamageInfo& damage, int critical) {
  // A negative number means a miss, which shows neither motion nor critical effect. Zero goes on
  // as a hit.
  if (damage.Num() < 0) return ShowMiss(Owner(), *effectDamage, *effectDamageMiss);
  if (critical == 1) parts::Place(*effectCriticalDamage, Owner(), {}, parts::kPlainSize);
  if (!damage.IsNoMotion) SetDamegeMotion();
  // With monsterStatus above 0 just the number is held back; the critical effect and the motion
  // have already begun.
  if (monsterStatus > 0) return;
  ShowDamageNumber(Owner(), *effectDamage, damage, 40, damage.IsAmplifiedByAttribute);
}

// --- the vorns ---

void PlayerDispManager::loadVornMonster() {
  for (int slot = 0; slot < kVornSlots; ++slot) loadMonster(slot);
}

void PlayerDispManager::loadMonster(int slot) {
  if (slot < 0 || slot >= kVornSlots || Configure::GetBool("enemyNullSkip")) return;
  const auto& figure = _enemyManager[static_cast<size_t>(slot)];
  const std::shared_ptr<MonsterVorn> vorn = EquippedVorn(slot).vorn;
  // Zero stands for an empty slot, or for a vorn without a template.
  const int number = vorn && vorn->Template ? vorn->EnemyNo() : 0;
  // A figure that already shows the right number stays, which makes this cheap to call before each
  // use.
  if (figure && figure->_enemyNo == number) return;
  // The old figure goes before the new one is asked for, so a slot that was emptied loses its
  // figure too.
  if (figure) figure->Owner().DestroyNow();
  GameManager* game = GameManager::Instance();
  if (number == 0 || !game) return;
  // The slot may have changed again before the figure arrives.
  const auto take = [this, slot, vorn, number](const ObjectRef& original) {
    // The vorns are compared by pointer. The capture keeps the old one alive, so a new vorn cannot
    // turn up at the same address.
    if (EquippedVorn(slot).vorn == vorn) TakeVornFigure(slot, number, *original);
  };
  game->LoadEnemyPrefab(number).Subscribe(take).EndWith(this);
}

// It is unseen until it strikes.
void PlayerDispManager::TakeVornFigure(int slot, int number, const engine::SceneObject& original) {
  auto& figure = _enemyManager[static_cast<size_t>(slot)];
  // Until a figure arrives the slot looks empty and further calls start further loads, so a later
  // arrival has to clear away an earlier one.
  if (figure) figure->Owner().DestroyNow();
  // The negated rest position cancels the offset at which the owner itself stands.
  figure =
      parts::Place(original, Owner(), kRestPosition * -1, parts::kPlainSize).Get<EnemyManager>();
  // loadMonster compares this number; without it the figure would be thrown away and loaded again
  // at the next use.
  figure->_enemyNo = number;
  figure->is_cursor = false;
  figure->cursor->SetActive(false);
  figure->SetPriority(_spritePlayer->Depth() + 10);
  figure->_spriteEnemy->SetAlpha(0);
  figure->SetDirection(setDirection);
}

void PlayerDispManager::ShowVorns(bool isShown) {
  for (const auto& vorn : _enemyManager) {
    if (vorn) vorn->Owner().SetActive(isShown);
  }
}

EnemyManager* PlayerDispManager::VornFigure(int slot) {
  if (slot < 0 || slot >= kVornSlots) return nullptr;
  // Brings the slot up to date first, so a figure left from a vorn since exchanged is not handed
  // out.
  loadMonster(slot);
  return _enemyManager[static_cast<size_t>(slot)].Get();
}

void PlayerDispManager::SetVornAttack(int slot) {
  const GameManager* game = GameManager::Instance();
  // A slot of -1 means the vorn whose skill is being used. Without a game, -1 is passed on and
  // VornFigure answers null.
  EnemyManager* vorn = VornFigure(slot == -1 && game ? game->useSkillVornNo : slot);
  if (!vorn) return;
  vorn->SetDirection(run::Player().direction);
  vorn->SetAttack(false, 0, true);
}

// Near him, wherever there is room, one at every second beat of the tune that sounds with it.
void PlayerDispManager::ShowVornsJoy() {
  using enum RogueLib::DIRECTION;
  const auto isFree = [](RogueLib::POINT cell) {
    return run::Map().FloorIsWalkableNow(cell) && run::Cell(cell).itemNo == 0;
  };
  int slot = 0;
  // All eight neighbouring cells are tried before those two steps away. If just the west is open,
  // the first vorn stands one cell west and the second two cells west.
  for (const int cells : {1, 2}) {
    for (const auto side : {WEST, EAST, SOUTH, SOUTHWEST, SOUTHEAST, NORTHWEST, NORTHEAST, NORTH}) {
      while (slot < kVornSlots && !VornFigure(slot)) ++slot;
      if (slot == kVornSlots) return;
      const RogueLib::POINT beside = run::Player().position + side;
      // For two steps the cell between must be free as well, so no vorn stands behind a wall.
      if (!isFree(beside) || (cells == 2 && !isFree(beside + side))) continue;
      const engine::Vector3 place =
          ScreenStep(side) * (kCellSize * static_cast<float>(cells)) - kRestPosition;
      // Slots 0, 1 and 2 start on beats 1, 3 and 5, at about 0.45, 1.36 and 2.27 seconds. A slot
      // without a figure leaves its beat silent.
      engine::Schedule::Call(Owner(), static_cast<float>(2 * slot + 1) * kBeatOfJoy,
                             [this, slot, place] { ShowJoy(slot, place); });
      ++slot;
    }
  }
}

void PlayerDispManager::ShowJoy(int slot, engine::Vector3 place) {
  // Looked up again rather than captured, since the figure may have been replaced while the beat
  // was awaited.
  EnemyManager* vorn = VornFigure(slot);
  if (!vorn) return;
  vorn->SetDirection(DIRECTION::SOUTH);
  vorn->_spriteEnemy->SetAlpha(1);
  vorn->Owner().SetLocalScale({0.3f, 0.3f, 1});
  engine::Tween::Begin<engine::ScaleTween>(vorn->Owner(), 0.25f, {1, 1, 1}).curve =
      engine::Curve::Overshoot;
  auto& hop = vorn->Owner().GetOrAdd<engine::PositionTween>();
  hop.from = place;
  hop.to = place + engine::Vector3{0, 24, 0};
  // Half a beat up and half a beat down, so each hop takes one whole beat.
  hop.duration = kBeatOfJoy / 2;
  hop.curve = engine::Curve::EaseOut;
  hop.style = engine::Tween::Style::BackAndForth;
  hop.Restart();
}
