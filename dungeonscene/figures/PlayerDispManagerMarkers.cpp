/*
 * Keeps the signs around the player in step with the run: status icons, skip icon, sweat, brave
 * square, direction arrow and buttons. Several updates first compare the wanted state with the one
 * shown and act on a change alone, so they can be called again and again without restarting a
 * sound or a clip. What is shown also serves as state: the sweat object tells whether he sweats,
 * and the direction arrows decide whether auto-move is offered.
 */
#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/input/AisleAutoMoveManager.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Button.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/sound/SoundManager.h"

// --- how he fares ---

void PlayerDispManager::UpdateStatusIcon(const Json* json) {
  // With json the icons follow the values it holds; with null they are read from the run itself.
  if (iconManager) json ? iconManager->UpdateStatusIcon(*json) : iconManager->UpdateStatusIcon();
}

void PlayerDispManager::UpdateSkipIcon() {
  const bool isSkipping = run::Scene().IsSkipButtonPress();
  // Leaving early here means the sound is stopped once, when skipping ends, and not at each
  // update.
  if (spriteSkipIcon->IsActive() == isSkipping) return;
  spriteSkipIcon->SetActive(isSkipping);
  if (!isSkipping) SoundManager::StopSE("skip");
}

// He sweats while he starves.
void PlayerDispManager::UpdateSweat() {
  const RogueLib::PlayerClass& player = run::Player();
  const GameManager* game = GameManager::Instance();
  const bool listens = game && game->fairyDialog && game->fairyDialog->Owner().IsShown();
  // He sweats when satiety and the brave chain are both 0 and no fairy dialog is shown; any one of
  // the three dries him.
  player.satiety != 0 || player.braveChainCount != 0 || listens ? UnsetSweat() : SetSweat();
}

void PlayerDispManager::SetSweat() {
  const GameManager* game = GameManager::Instance();
  if (effectSweat->IsActive() || (game && game->isRetired())) return;
  effectSweat->SetActive(true);
  game && game->isFairyStartWait ? SoundManager::StopSE("pinch") : SoundManager::PlaySE("pinch");
}

void PlayerDispManager::UnsetSweat() {
  // Lets SetGet and SetDead call this freely: if he is not sweating, the sound is left alone.
  if (!effectSweat->IsActive()) return;
  effectSweat->SetActive(false);
  SoundManager::StopSE("pinch");
}

// --- the brave square ---

void PlayerDispManager::ShowSquare(bool isShown) {
  if (spriteSquare) spriteSquare->SetActive(isShown);
}

void PlayerDispManager::PlayOnSquare(std::string_view clip) {
  if (spriteSquare) spriteSquare->GetOrAdd<engine::ClipPlayer>().Play(clip);
}

void PlayerDispManager::SetBrave(bool val) {
  // The new value is stored in any case, but the clip plays just when it differs from the old one.
  if (std::exchange(isShowSquare, val) == val) return;
  PlayOnSquare(val ? "Animation(PlayerCursorBraveIn)" : "Animation(PlayerCursorBraveOut)");
}

void PlayerDispManager::AttackSquarePlayer() {
  if (run::PlayerSide().isSamurai()) {
    PlayOnSquare("Animation(PlayerCursorBraveAttack)");
  }
}

// --- buttons ---

bool PlayerDispManager::CheckAutoMoveAvailable() {
  auto* walk = buttonAutoMove->Get<AisleAutoMoveManager>();
  // Not offered while he is choosing a direction, nor when the button carries no walk component.
  const bool isAvailable = walk && !objChangeDirArrow->IsActive() && walk->CheckMoveAvailable();
  SetAutoMoveButton(isAvailable);
  return isAvailable;
}

void PlayerDispManager::SetArrowDirection(int index) {
  // Each index is an eighth of a turn, so 2 gives 90 degrees. Another index keeps the old
  // rotation, yet the arrow still restarts its fade.
  if (index >= 0 && index < 8) {
    spriteDirectionArrow->SetLocalRotation(
        engine::Quaternion::Euler({0, 0, static_cast<float>(index) * 45}));
  }
  spriteDirectionArrow->GetOrAdd<engine::AlphaTween>().Restart();
}

void PlayerDispManager::SetChangeDirectionMode(bool isOn) {
  objChangeDirArrow->SetActive(isOn);
  // Has to follow the line above, because the check reads whether the arrows are active.
  CheckAutoMoveAvailable();
  if (!isOn) return;
  if (auto* arrow = objChangeDirArrow->Find("SpriteButton(Arrow)")) arrow->SetActive(false);
  if (auto* attack = objChangeDirArrow->Find("SpriteButton(Attack)")) attack->SetActive(true);
}

void PlayerDispManager::SetDranButton(bool is_attack_button) {
  if (engine::SceneObject* centre = objChangeDirArrow->Find("Sprite(Button)")) {
    centre->GetOrAdd<engine::Sprite>().SetSpriteName(is_attack_button ? "button_attack"
                                                                      : "button_skip");
  }
}

void PlayerDispManager::SetActiveMonster() {
  const engine::Button* button = engine::Button::GetCurrent();
  // The last character of the button's name is its number: a name ending in 2 gives 2. A letter
  // gives a number outside 1 to 3, which OnActiveSkill ignores.
  if (button && !button->Owner().name.empty()) OnActiveSkill(button->Owner().name.back() - '0');
}

void PlayerDispManager::OnActiveSkill(int number) {
  GameManager* game = GameManager::Instance();
  if (game && number >= 1 && number <= 3) game->OpenActiveSkillWindow(number);
}
