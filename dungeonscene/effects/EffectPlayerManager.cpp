#include "dungeonscene/effects/EffectPlayerManager.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/PlacedCopy.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"

namespace {

constexpr int kDummyFigure = 1;
constexpr int kPreviewSword = 4;

PlayerDispManager& PreviewedHero() { return *engine::Ref(PlayerDispManager::Instance()); }

}  // namespace

void EffectPlayerManager::OpenPage(size_t page) {
  for (size_t i = 0; i < pageObject.size(); ++i) pageObject[i]->SetActive(i == page);
}

void EffectPlayerManager::makeEffectAttack(bool is_critical) {
  if (dummyEnemy) return StrikeDummy(is_critical);
  const engine::Ref<GameManager> game = GameManager::Instance();
  const auto take = [this, game, is_critical](const engine::Ref<engine::SceneObject>& original) {
    if (!dummyEnemy) dummyEnemy = &PlacedCopy(*original, *game->_mapRoot);
    StrikeDummy(is_critical);
  };
  game->LoadEnemyPrefab(kDummyFigure).Subscribe(take).EndWith(this);
}

void EffectPlayerManager::StrikeDummy(bool is_critical) {
  PlayerDispManager& hero = PreviewedHero();
  const RogueLib::POINT cell = RogueLib::PlayerManager::Instance().playerClass.position;
  dummyEnemy->SetLocalPosition(PlaceOfCell(cell) + ScreenStep(hero.GetDirection()) * kCellSize);
  auto& dummy = dummyEnemy->GetOrAdd<EnemyManager>();
  dummy.SetDirection(RogueLib::DIRECTIONExtension::Inverse(hero.GetDirection()));
  hero.SetEquip(kPreviewSword, -1);
  hero.SetAttack(true, false, 0);
  dummy.SetHit("", 10, is_critical, 0);
  SoundManager::PlaySE("playerAttackWeapon");
  SoundManager::PlaySE("monsterDamage");
}

void EffectPlayerManager::MakeEffect02Wand() { PreviewedHero().SetSwing(); }

void EffectPlayerManager::MakeEffect03Thunder() { SoundManager::PlaySE("thunder"); }

void EffectPlayerManager::MakeEffect04Confuse() {
  RogueLib::PlayerClass& player = RogueLib::PlayerManager::Instance().playerClass;
  isConfuse = !isConfuse;
  isConfuse ? PreviewedHero().SetConfuse() : PreviewedHero().UnsetConfuse();
  isConfuse ? player.UpdateConfuse(10) : player.ClearConfuse();
}

void EffectPlayerManager::Register() {
  using Self = EffectPlayerManager;
  engine::Registry::Class<Self, engine::Component>("EffectPlayerManager")
      .Field("pageObject", &Self::pageObject)
      .Operation<&Self::OpenPage1>("OpenPage1")
      .Operation<&Self::OpenPage2>("OpenPage2")
      .Operation<&Self::Close>("Close")
      .Operation<&Self::MakeEffect01Attack>("MakeEffect01Attack")
      .Operation<&Self::MakeEffect02Wand>("MakeEffect02Wand")
      .Operation<&Self::MakeEffect03Thunder>("MakeEffect03Thunder")
      .Operation<&Self::MakeEffect04Confuse>("MakeEffect04Confuse")
      .Operation<&Self::makeEffectAttack>("makeEffectAttack");
}
