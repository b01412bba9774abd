/*
 * Places short-lived effects in the scene: pickups, gold numbers, fades, wipes and the reactions
 * to traps. Most are copies of a prefab put under a UI root, and only the fade-out is remembered
 * so that it can be replaced. makeTrapEffect is a routine that spreads the hero's motion, the
 * effects and the message pause over time, so its caller has to run it as one.
 */
#include "dungeon/core/grid/MapKinds.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/labels/DispNumber.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Calls.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Sprite.h"
#include "services/widgets/Parts.h"

namespace {

// The number goes under the given parent, but the particles go to the effect root whichever parent
// was chosen.
void ShowGold(GameManager& gm, const GameManager::ObjectRef& parent, engine::Vector3 place,
              int gold) {
  engine::SceneObject& number = parts::Place(*gm._goldNumber, *parent, place, parts::kPlainSize);
  if (auto* digits = number.GetInChildren<DispNumber>(true)) digits->SetNumber(gold);
  parts::Place(*gm.particleGetGold, *gm._effectUIRoot, {}, parts::kPlainSize);
}

}  // namespace

void GameManager::makeEffectPickup() {
  parts::Place(*effectPickup, *_effectUIRoot, effectPickup->LocalPosition(), parts::kPlainSize);
  // The method is called by its name half a second later, so the string has to follow if
  // playBagAnime is renamed.
  engine::SendLater(Owner(), "playBagAnime", 0.5f);
}

void GameManager::playBagAnime() {
  if (auto* bounce = parts::Find<engine::ScaleTween>(spriteBag)) bounce->Restart();
}

void GameManager::makeEffectPickupGold(ObjectRef map_floor, int gold_number) {
  ShowGold(*this, map_floor, {}, gold_number);
}

void GameManager::makeEffectPickupGold2(int x, int y, int gold_number) {
  // The cell is a place inside the scrolling map root, while the number hangs on the effect root.
  // Going through world space makes it appear over the cell wherever the map has scrolled to.
  const engine::Vector3 place = _effectUIRoot->ToLocal(_mapRoot->ToWorld(CellPosition({x, y})));
  ShowGold(*this, _effectUIRoot, place, gold_number);
}

void GameManager::makeEffectDevelop() { _playerManager->SetAttack(true, false, 0); }

void GameManager::makeEffectFadeOut() {
  // A fade-out left from before is removed first, so two never lie on top of each other.
  parts::Remove(_fadeoutObject);
  _fadeoutObject = &parts::Place(*effectFadeOut, *_fadeoutPanel, effectFadeOut->LocalPosition(),
                                 parts::kPlainSize);
}

void GameManager::makeWipeOut(const std::string& kind_name) {
  const ObjectRef original = engine::Resources::Load<engine::SceneObject>("Game/Panel(Wipeout)");
  const engine::SceneObject& wipe =
      parts::Place(*original, *_effectUIRoot->Parent(), {}, parts::kPlainSize);
  auto* mask = parts::Find<engine::Sprite>(wipe.Find("Container/Sprite(Mask)"));
  // The kind is the name of the mask's sprite, which gives the wipe its shape.
  if (mask) mask->SetSpriteName(kind_name);
}

engine::Routine GameManager::makeTrapEffect(int trap_type) {
  using enum RogueLib::MAP::TRAP::TYPE;
  // True if the trap is one of the listed types: is(RUST, POISON) compares the number with both.
  const auto is = [&](auto... types) { return ((trap_type == int(types)) || ...); };
  const auto show = [&](const char* effect) {
    if (m_effectCreator) m_effectCreator->CreateEffectOnEffectRoot(effect);
  };
  const bool isTeleport = is(TELEPORTATION, TELEPORTATIONENSURE, DIRECTTELEPORTATION);
  // Types outside this list end the routine at once, without motion, effect or message pause.
  if (!isTeleport && !is(LANDMINE, RUST, SLEEPINGGAS, POISON, PIT, BEARTRAP, EXPLOSION)) co_return;

  // A teleport runs to its own timetable: the damage motion and first effect come after 0.4
  // seconds, the teleport effect at 1.0.
  if (isTeleport) co_await engine::Seconds(0.4f);
  // An explosion makes the hero slip, a pit gives him no motion here, and the other listed types
  // show the damage motion.
  if (is(EXPLOSION)) {
    _playerManager->SetSlip();
  } else if (!is(PIT)) {
    _playerManager->SetDamegeMotion();
  }
  show("39_EffectTrap");

  if (is(SLEEPINGGAS)) {
    co_await engine::Seconds(1.0f);
    _playerManager->SetSleep(0.15f);
  } else if (isTeleport) {
    co_await engine::Seconds(0.6f);
    show("69_EffectTrapTeleport");
  } else if (!is(EXPLOSION)) {
    // Rust, poison and the bear trap hold the message pause back by 0.6 seconds; the landmine and
    // the pit go straight to it.
    if (is(RUST, POISON, BEARTRAP)) co_await engine::Seconds(0.6f);
    if (is(RUST)) show("Effect198_NewTrapCleaning");
    MessageWait(0.6f);
  }
}
