// The vorn itself, which looks around in its aura and answers a tap.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/system/GeneralRandom.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MenuFigure.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/ElementLook.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using RogueLib::DIRECTION;

// Place and depth within generalWindow, handed to PlaceMenuFigure together with monster_scale.
constexpr engine::Vector3 kFigurePlace{0, 80, 0};
constexpr int kFigureDepth = 75;

// Counter-clockwise, 45 degrees apart.
constexpr DIRECTION kFacings[] = {DIRECTION::NORTH,     DIRECTION::NORTHWEST, DIRECTION::WEST,
                                  DIRECTION::SOUTHWEST, DIRECTION::SOUTH,     DIRECTION::SOUTHEAST,
                                  DIRECTION::EAST,      DIRECTION::NORTHEAST};

}  // namespace

// Hides the auras of earlier openings, then picks one by rarity, two steps to an aura: 1 and 2
// give index 0, 3 and 4 give 1, 5 and 6 give 2. The element colours the motes and both rings.
void MonsterDetailManager::ShowAura() {
  for (const view::Object& aura : effectAuraObjects) parts::Show(aura, false);
  const auto tier = size_t((vorn->Rarity() - 1) / 2);
  if (tier < effectAuraObjects.size()) effectAura = effectAuraObjects[tier];
  if (!effectAura) return;
  const engine::Colour colour = ElementLook::Of(vorn->Property()).aura;
  auto* motes = effectAura->Get<engine::ParticleEffect>();
  // The motes keep their own colour if the element's has no alpha; otherwise they get its hue at
  // about half opacity.
  if (motes && colour.a > 0) motes->startColour = {colour.r, colour.g, colour.b, 128.0f / 255};
  const view::Object circle = effectAura->Find("Container(MagicCircle)");
  for (const char* name : {"MagicRing(Inner)", "MagicRing(Outer)"}) {
    view::Sprite(Util::FindByName<engine::Sprite>(*circle, name))->SetColour(colour);
  }
  effectAura->SetActive(true);
}

// Sets isLoading until TakeFigure has run, and CloseWindow refuses for that time. The callback
// holds a Ref, not `this`: if the window is destroyed meanwhile, the figure that arrives has no
// owner and is destroyed on the spot.
void MonsterDetailManager::LoadFigure() {
  isLoading = true;
  parts::Show(labelLoading, true);
  EnemyManager::LoadAsync(vorn->EnemyNo(),
                          [window = engine::Ref(this)](const view::Object& figure) {
                            if (window) return window->TakeFigure(figure);
                            if (figure) figure->Destroy();
                          });
}

void MonsterDetailManager::TakeFigure(const view::Object& figure) {
  // Cleared before the checks, because a failed load also ends here and the window could otherwise
  // not be closed.
  isLoading = false;
  parts::Show(labelLoading, false);
  if (!figure) return;
  // EndOpening has already run for a closed window, so a figure kept now would be left over.
  if (!isOpen_) return figure->Destroy();
  enemyObject =
      &PlaceMenuFigure(*figure, *generalWindow, kFigurePlace, monster_scale, kFigureDepth);
  animeStartTime = engine::Clock::Time();
  // After a draw or a discovery the figure stands still, and the controls for turning it are
  // hidden.
  is_active_animation = viewMode != kDrawn && viewMode != kDiscovered;
  if (!spriteButtonAutoDir) return;
  parts::Show(spriteButtonAutoDir->Owner().Parent(), is_active_animation);
  parts::Show(generalWindow->Find("ButtonPlate"), is_active_animation);
  update_autodir_button(DIRECTION::SOUTHWEST);
}

view::Object MonsterDetailManager::Figure() const {
  return enemyObject ? &enemyObject->Owner() : nullptr;
}

// Turns the figure to a random facing once more than animeDurationTime seconds have passed since
// the last turn. The same facing may be drawn again, so a turn is not always visible.
void MonsterDetailManager::OnFrame() {
  if (!enemyObject || !is_active_animation ||
      engine::Clock::Time() <= animeStartTime + animeDurationTime)
    return;
  // The upper bound is the size of the table, so another entry in kFacings is drawn without a
  // change here.
  const DIRECTION facing = kFacings[engine::GeneralRandom::Range(0, int32_t(std::size(kFacings)))];
  enemyObject->SetDirection(facing);
  update_autodir_button(facing);
  animeStartTime = engine::Clock::Time();
}

// Pausing does not touch animeStartTime. After a pause longer than animeDurationTime the figure
// therefore turns on the next frame.
void MonsterDetailManager::SetAutoDir() {
  SoundManager::PlaySE("button_on");
  is_active_animation = !is_active_animation;
  update_autodir_button(enemyObject ? enemyObject->GetDirection() : DIRECTION::SOUTHWEST);
}

void MonsterDetailManager::update_autodir_button(DIRECTION direction) {
  if (!spriteButtonAutoDir) return;
  engine::SceneObject& arrow = spriteButtonAutoDir->Owner();
  spriteButtonAutoDir->SetAlpha(is_active_animation ? 1 : 0.5f);
  parts::Show(view::Object(arrow.Parent())->Find("Label(Lock)"), !is_active_animation);
  const auto facing = std::ranges::find(kFacings, direction);
  if (!is_active_animation || facing == std::end(kFacings)) return;
  // The index in kFacings times 45 is the angle: WEST is entry 2 and gives 90 degrees, SOUTHWEST
  // is entry 3 and gives 135. Reordering the table would turn the arrow wrongly. While paused the
  // arrow keeps its last angle.
  arrow.SetLocalRotation(engine::Quaternion::Euler({0, 0, 45 * float(facing - kFacings)}));
}

// One draw decides the answer to a tap: below 10 the special, 10 to 29 a hit, from 30 an attack.
// If SetSpecial returns false, a draw of 5 fails the second test too and ends as an attack.
void MonsterDetailManager::OnEnemyAttack() {
  constexpr int32_t kSpecialBelow = 10, kHitBelow = 30;
  if (!enemyObject || enemyObject->IsDemo()) return;
  const int32_t draw = engine::GeneralRandom::Range(0, 100);
  if (draw < kSpecialBelow && enemyObject->SetSpecial()) {
    if (!skill_se_name.empty()) SoundManager::PlaySE(skill_se_name);
  } else if (draw >= kSpecialBelow && draw < kHitBelow) {
    enemyObject->SetHit("", 0, false, 0);
    SoundManager::PlaySE("playerAttackWeapon");
  } else {
    enemyObject->SetAttack();
    SoundManager::PlaySE("damage1");
  }
}
