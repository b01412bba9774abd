/*
 * Plays the hero's effects on demand from a set of pages, with a dummy enemy as the target of the
 * attack. The attack first places the dummy, then drives the hero's figure, the dummy's hit and
 * the sounds together. The confusion effect goes further than display, as it also changes the
 * state of the player in the run.
 */
#include "dungeonscene/effects/EffectPlayerManager.h"

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr float kDummyCellSize = 88;
constexpr int kPreviewSword = 4;

}  // namespace

// Exactly one page is open for a valid index; an index past the end closes them all.
void EffectPlayerManager::OpenPage(size_t page) {
  for (size_t i = 0; i < pageObject.size(); ++i) pageObject[i]->SetActive(i == page);
}

// In front of the hero, facing him.
void EffectPlayerManager::PlaceDummy() {
  // The prefab is loaded once and the dummy made once; later calls only move the same object.
  if (!_enemyPrefab) _enemyPrefab = engine::Resources::Load<engine::SceneObject>("Enemy/Enemy05");
  if (!dummyEnemy) dummyEnemy = &parts::Place(*_enemyPrefab, *_mapRoot, {}, parts::kPlainSize);
  const RogueLib::POINT cell = run::Player().position;
  const RogueLib::DIRECTION facing = _playerManager->GetDirection();
  const engine::Vector3 step = ScreenStep(facing);
  // Cell (3, 2) with a step of (1, 0) gives (352, -176): the row is negated as the screen's y runs
  // upwards.
  const engine::Vector3 place =
      (engine::Vector3{float(cell.x), float(-cell.y), 0} + step) * kDummyCellSize;
  dummyEnemy->SetLocalPosition(place);
  // The tween's target is moved too, so that it does not lead back to an earlier place.
  dummyEnemy->GetOrAdd<engine::PositionTween>().to = place;
  // Without a step there is no side to face, and the dummy keeps its direction.
  if (step == engine::Vector3()) return;
  dummyEnemy->GetOrAdd<EnemyManager>().SetDirection(RogueLib::DIRECTIONExtension::Inverse(facing));
}

void EffectPlayerManager::makeEffectAttack(bool is_critical) {
  // This must come first: until it has run once, dummyEnemy is empty and the hit below would have
  // no target.
  PlaceDummy();
  _playerManager->SetEquip(kPreviewSword, -1);
  _playerManager->SetAttack(true, false, 0);
  dummyEnemy->GetOrAdd<EnemyManager>().SetHit("", 10, is_critical, 0);
  SoundManager::PlaySE("playerAttackWeapon");
  SoundManager::PlaySE("monsterDamage");
}

void EffectPlayerManager::MakeEffect02Wand() { _playerManager->SetSwing(); }

void EffectPlayerManager::MakeEffect03Thunder() { SoundManager::PlaySE("thunder"); }

// Each call switches over. The figure and the player's own state are changed together, so that
// what is shown agrees with the rules; switching on passes 10 to UpdateConfuse, switching off
// clears it.
void EffectPlayerManager::MakeEffect04Confuse() {
  RogueLib::PlayerClass& player = run::Player();
  isConfuse = !isConfuse;
  isConfuse ? _playerManager->SetConfuse() : _playerManager->UnsetConfuse();
  isConfuse ? player.UpdateConfuse(10) : player.ClearConfuse();
}

void EffectPlayerManager::Register() {
  using Self = EffectPlayerManager;
  engine::Registry::Class<Self, engine::Component>("EffectPlayerManager")
      .Fields<&Self::pageObject, &Self::_playerManager, &Self::_mapRoot, &Self::_gameManeger>()
      .Operations<&Self::OpenPage1, &Self::OpenPage2, &Self::Close, &Self::MakeEffect01Attack,
                  &Self::MakeEffect02Wand, &Self::MakeEffect03Thunder, &Self::MakeEffect04Confuse,
                  &Self::makeEffectAttack>();
}
