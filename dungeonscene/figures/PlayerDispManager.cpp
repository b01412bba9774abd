/*
 * Dresses the hero, picks his pictures and chooses what moves him in each frame. ShowBody changes
 * the body's picture and has UpdateEquipment give sword and shield the matching one, while their
 * atlases arrive later through subscriptions. SetDirection records the wanted direction, and Turn
 * makes it the stem of the walking pictures. OnFrame gives death, fade-in and slash precedence
 * over the other motions, and he walks on the spot when none of them takes the frame.
 */
#include "dungeonscene/figures/PlayerDispManager.h"

#include <array>
#include <cstdio>

#include "contentstore/ResourceCache.h"
#include "dungeon/Run.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "engine/object/Registry.h"
#include "foundation/text/Text.h"

using engine::Clock;

void PlayerDispManager::OnAwake() {
  ScnSingleton::OnAwake();
  _spritePlayer->SetSpriteName("player_move_BC_1");  // its atlas comes later
  if (engine::SceneObject* icon = Owner().Find("Sprite(StatusIcon)")) {
    iconManager = icon->Get<StatusIconManager>();
  }
}

void PlayerDispManager::OnStart() {
  const auto takeSquare = [this](const ObjectRef& square) {
    spriteSquare = square;
    square->SetParent(&Owner(), engine::Keep::LocalValues);
    // Cancels the 40 units of kRestPosition, so the square lies that much below his own origin.
    square->SetLocalPosition(kRestPosition * -1);
    // Hands on a request kept in isShowSquare until the square exists, and clears the flag before
    // SetBrave runs.
    SetBrave(std::exchange(isShowSquare, false));
  };
  const auto takeAtlas = [this](const engine::Ref<engine::Atlas>& atlas) {
    _spritePlayer->SetAtlas(atlas);
    _spritePlayer->MakePixelPerfect();
  };
  ResourceCache::Create("BraveCursor").Subscribe(takeSquare).EndWith(this);
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("PlayerAtlas", Owner())
      .Subscribe(takeAtlas)
      .EndWith(this);
  UpdateBurstInterval();
  if (RogueLib::PlayerManager::HasInstance()) UpdateArmament();
}

// --- weapon and shield ---

void PlayerDispManager::UpdateArmament() {
  int sword = 0, shield = 0;
  Master::PlayerElementInfo::GetArmamentImageId(sword, shield);
  SetEquip(sword, shield);
}

void PlayerDispManager::SetEquip(int sword, int shield) {
  Dress(sword_, *_spriteSword, sword);
  Dress(shield_, *_spriteShield, shield);
}

void PlayerDispManager::Dress(Piece& piece, engine::Sprite& sprite, int imageId) {
  // A piece starts with id -1, so a first id of 0 still passes and takes the piece off.
  if (imageId < 0 || imageId == piece.imageId) return;
  piece.imageId = imageId;
  // Without an atlas there is no picture, so the update hides the old piece while the new one
  // loads.
  sprite.SetAtlas(nullptr);
  UpdateEquipment();
  if (imageId == 0) return;
  std::array<char, 40> name;
  std::snprintf(name.data(), name.size(), "ArmAnimation%04dAtlas", imageId);
  const auto wear = [this, &piece, &sprite, imageId](const engine::Ref<engine::Atlas>& atlas) {
    // If the id goes from 5 to 7 while 5 is loading, the late atlas for 5 is dropped here.
    if (piece.imageId != imageId) return;
    sprite.SetAtlas(atlas);
    UpdateEquipment();
  };
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(name.data(), Owner())
      .Subscribe(wear)
      .EndWith(this);
}

void PlayerDispManager::showEquipment() {
  isEquipmentShown_ = true;
  UpdateEquipment();
}

void PlayerDispManager::hiddenEquipment() {
  isEquipmentShown_ = false;
  UpdateEquipment();
}

// Each piece has a picture for every pose in which it is seen, named as the body's.
void PlayerDispManager::UpdateEquipment() {
  std::string pose = _spritePlayer->SpriteName();
  // The body's "player_move_BC_1" becomes "move_BC_1" for the pieces.
  ReplaceAll(pose, "player_", "");
  const bool isWorn = isEquipmentShown_ && monsterStatus <= 0 && !IsDragon();
  const auto follow = [&](const Piece& piece, engine::Sprite& sprite) {
    sprite.SetSpriteName(pose);
    sprite.SetDepth(piece.depth);
    sprite.MakePixelPerfect();
    // A pose for which the atlas has no picture hides the piece.
    sprite.Owner().SetActive(isWorn && sprite.GetSprite());
  };
  follow(sword_, *_spriteSword);
  follow(shield_, *_spriteShield);
}

// --- poses ---

void PlayerDispManager::ShowBody(const std::string& pose) {
  // An unchanged pose leaves the equipment alone too, so code that changes anything else about it
  // has to call UpdateEquipment itself.
  if (_spritePlayer->SpriteName() == pose) return;
  _spritePlayer->SetSpriteName(pose);
  _spritePlayer->MakePixelPerfect();
  UpdateEquipment();
}

void PlayerDispManager::Restore() {
  ShowNumbered(animName);
  // Updates the pieces even when ShowBody has returned early because the pose was the same.
  showEquipment();
}

void PlayerDispManager::RestoreWithNewStep() {
  BeginSteps(kWalkStep);
  // Switches between 0 and 1, which ShowNumbered shows as pictures 1 and 2.
  animNo = 1 - animNo;
  Restore();
}

void PlayerDispManager::BeginSteps(float seconds) {
  animDurationTime = seconds;
  animStartTime = Clock::Time();
}

// Whether the next step is due. Steps that are shorter than a frame of the screen are made up for.
bool PlayerDispManager::TakeStep() {
  if (Clock::Time() < animStartTime + animDurationTime) return false;
  // With steps of 0.4 s from time 0, a call at 0.5 sets the start to 0.4 and keeps the rhythm. A
  // call at 2.0 sets it to 1.6, so one more step is due at once, but not the whole backlog.
  animStartTime = std::max(animStartTime + animDurationTime, Clock::Time() - animDurationTime);
  return true;
}

void PlayerDispManager::SetDirection(DIRECTION direction) {
  if (direction != setDirection) CheckAutoMoveAvailable();
  // Kept even if he cannot turn now; StepWalk turns him once he walks again.
  setDirection = direction;
  for (const auto& vorn : _enemyManager) {
    if (vorn) vorn->SetDirection(direction);
  }
  // A blow that follows in the same frame goes the new way.
  if (!is_fadein && !is_slash && !is_dead) Turn();
}

void PlayerDispManager::Turn() {
  if (playerDirection == setDirection) return;
  playerDirection = setDirection;
  const engine::Vector3 step = ScreenStep(playerDirection);
  // What is no single direction leaves the last pictures and depths in place.
  if (step == engine::Vector3()) return;
  animName = PoseFacing(name_prefix + "_move_BC_", playerDirection);
  if (step.x == 0) return;
  // Facing right, the sword lies above the shield; facing left, below it. Straight up or down
  // returns above and keeps the last order.
  sword_.depth = step.x > 0 ? 12 : 11;
  shield_.depth = step.x > 0 ? 11 : 12;
}

// Damage, sleep, throwing and slipping are not in this list, so they do not hold the scene up.
bool PlayerDispManager::IsAnimation() const {
  return !is_no_anim_wait &&
         (is_attack || is_read || is_drink || is_swing || is_warp || is_arrow || is_get);
}

// --- every frame ---

void PlayerDispManager::OnFrame() {
  // Comes before the check for the end of the game, so that his death motion still runs after it.
  if (is_dead) return StepDead();
  GameManager* game = GameManager::Instance();
  if (game && game->IsGameOver()) return;
  if (is_fadein) return StepFadeIn();
  if (is_slash) return StepSlash();
  if (!RogueLib::PlayerManager::HasInstance()) return;

  const RogueLib::PlayerClass& player = run::Player();
  if (player.DoNotSleep()) UnsetSleep();
  UpdateSkipIcon();
  // Stores the new state and compares it with the old, so the alpha is set just when it changes.
  if (std::exchange(is_invisible, player.IsInvisible()) != player.IsInvisible()) {
    _spritePlayer->SetAlpha(is_invisible ? 0.5f : 1);
  }
  // When a motion takes the frame, sweat, walking and the spark below are left for a later one.
  if (StepMotion()) return;
  UpdateSweat();
  StepWalk();
  // The flag is cleared as it is read, which makes one spark for each request.
  if (std::exchange(is_make_hit, false)) MakeHitEffect();
}

void PlayerDispManager::StepWalk() {
  // Catches up with a direction that SetDirection could not show at the time, before the picture
  // is chosen.
  Turn();
  if (TakeStep()) animNo = 1 - animNo;
  ShowNumbered(animName);
}

void PlayerDispManager::Register() {
  using engine::Taking;
  using Self = PlayerDispManager;
  engine::Registry::Class<PlayerEffectConfuse, engine::Component>("PlayerEffectConfuse");
  // SetDamage has two overloads, so Taking<int, int> has to pick the one with plain numbers.
  engine::Registry::Class<Self, engine::Component>("PlayerDispManager")
      .ForScripts()
      .Fields<&Self::_spritePlayer, &Self::_spriteSword, &Self::_spriteShield, &Self::name_prefix,
              &Self::monsterStatus, &Self::attackAnimeName, &Self::attackAnimeDistance,
              &Self::swingAnimeName, &Self::arrowAnimeName, &Self::effectSweat,
              &Self::effectConfuse, &Self::spriteSkipIcon, &Self::spriteVornGet,
              &Self::spriteDirectionArrow, &Self::objChangeDirArrow, &Self::objNanameArrow,
              &Self::buttonAutoMove, &Self::flyingBraveCharge, &Self::gearLock,
              &Self::effectHitPrefab, &Self::effectAttackPrefab, &Self::effectDamage,
              &Self::effectDamageMiss, &Self::effectCriticalDamage, &Self::BurstAttackInterval,
              &Self::is_fadein, &Self::is_make_hit>()
      .Operations<&Self::UpdateArmament, &Self::SetEquip, &Self::SetDirection, &Self::GetDirection,
                  &Self::IsAnimation, &Self::IsDamage, &Self::IsWarp, &Self::SetFadeIn,
                  &Self::SetCutIn, &Self::SetSleep, &Self::SetRead, &Self::SetDrink,
                  &Self::SetSwing, &Self::SetArrow, &Self::SetThrow, &Self::SetSlash,
                  &Self::SetSlip, &Self::SetDamegeMotion, &Self::SetGet, &Self::SetWarp,
                  &Self::SetWarpOut, &Self::EndWarp, &Self::SetDead, &Self::UnsetDead,
                  &Self::SetAttack, &Self::SetAttackLua>()
      .Operation<Taking<int, int>(&Self::SetDamage)>("SetDamage")
      .Operations<&Self::loadVornMonster, &Self::SetVornAttack, &Self::SetConfuse,
                  &Self::UnsetConfuse, &Self::SetBrave, &Self::SetAutoMoveButton,
                  &Self::SetChangeDirectionMode, &Self::SetNanameLock, &Self::SetActiveMonster,
                  &Self::OnActiveSkill>();
}
