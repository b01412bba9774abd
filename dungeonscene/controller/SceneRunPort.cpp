/*
 * Carries what the rules of the run want shown or asked over to the scene: figures, map chips,
 * mini map, gauges, effects, sounds and messages. Calls go to the GameManager in scene_ or to
 * managers reached through it or through their singletons, and where such a manager is checked for
 * null, the call does nothing without it. Input takes the opposite way, from the UI controller
 * back to the rules. Effects can start late through Delay, and script waits are counted so that
 * they may overlap.
 */
#include "dungeonscene/controller/SceneRunPort.h"

#include "dungeon/Run.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/EffectCue.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/BraveCharge.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/BOSSPanel.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/BraveChainGuage.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tweens.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr const char* kChipSpeed = "TimeScale.MapChipAnimation";

// Runs once the effect object exists. Turning and travelling are independent: a cue without an
// angle keeps its rotation, and one without travel time stays where it was created.
void StartCue(const RogueLib::EffectCue& cue, engine::SceneObject& effect) {
  if (cue.angle != 0) effect.SetLocalRotation(engine::Quaternion::Euler({0, 0, cue.angle}));
  if (cue.travelSeconds > 0) {
    // The travel is relative to the starting place, in the parent's coordinates: an effect at
    // (100, 50) with a travel of (30, -10) ends at (130, 40).
    const engine::Vector3 goal =
        effect.LocalPosition() + engine::Vector3{cue.travel.x, cue.travel.y, 0};
    engine::Tween::Begin<engine::PositionTween>(effect, cue.travelSeconds, goal);
  }
  // A missile is removed when its flight ends. Other effects are not destroyed here, even if they
  // travel.
  if (cue.isMissile) effect.DestroyAfter(cue.travelSeconds);
}

// A cue rooted on the map hangs under the map's root, with its offset counted from the cell: an
// offset of (5, 0) on a cell at (200, 80) gives (205, 80). Any other cue hangs under the effect
// root and uses the offset alone.
void CreateCue(GameManager& gm, const RogueLib::EffectCue& cue) {
  GameEffectCreator* effects = GameEffectCreator::Instance();
  if (!effects) return;
  const bool isOnMap = cue.root == RogueLib::EffectCue::Root::Map;
  engine::Vector3 position{cue.offset.x, cue.offset.y, 0};
  if (isOnMap) position += gm.CellPosition(cue.cell);
  // The callback holds its own copy of the cue, so it does not depend on how long the caller's
  // lives.
  effects->CreateEffectOnParent(cue.name,
                                isOnMap ? effects->m_mapRootObject : effects->m_effectRootObject,
                                position, {cue.scale, cue.scale, cue.scale},
                                [cue](GameManager::ObjectRef effect) { StartCue(cue, *effect); });
}

// Who reads something, or waits for his bag, does not play: neither the rest of a walk nor a finger
// that stays on the floor moves the hero then. Auto-play goes on behind a message, since nobody may
// be there to close it.
bool IsPlayerElsewhere(const GameManager& gm) {
  // The log window stops input during auto-play as well; only the last test, for something the
  // back key could close, is dropped then.
  return gm.isAutoOpenItemMenu || parts::IsOpen(gm._itemManager) ||
         parts::IsOpen(gm.messageLogWindow) ||
         (!gm.IsAutoPlayFlag && AndroidBackKeyManager::HasSomethingToClose());
}

}  // namespace

std::string SceneRunPort::DungeonStartUuid() {
  return GameManagerParam::Instance().DungeonStartUuid;
}

std::string SceneRunPort::StageDropVorns() {
  return MarloxLib::Qs::JsonUtil::Serialize(GameManagerParam::Instance().StageDropVorns);
}

// The controller is polled even if the player is elsewhere, but its answer is then replaced by 0,
// and the emulated input is cleared so that it does not carry on once the window closes.
int SceneRunPort::PollInput() {
  const int touched = scene_._uiController ? scene_._uiController->PollInput() : 0;
  if (!IsPlayerElsewhere(scene_)) return touched;
  RogueLib::InputManager::Instance().ClearEmurate();
  return 0;
}

void SceneRunPort::SendLog(const std::string& line) { WebApiManager::SendLog(line, Json()); }

// --- The floor and the mini map ---

void SceneRunPort::updateItemTrap() { scene_.updateItemTrap(); }

void SceneRunPort::ChangeMapchip(RogueLib::MAP::ChipLayer layer, POINT cell, int chip) {
  if (auto* chips = MapChipManager::Instance()) chips->ChangeMapchip(layer, cell.x, cell.y, chip);
}

void SceneRunPort::RemoveMapchip(RogueLib::MAP::ChipLayer layer, POINT cell) {
  // Chip 0 stands for an empty place in the layer.
  ChangeMapchip(layer, cell, 0);
}

void SceneRunPort::UpdateFloor(POINT cell, RogueLib::FLOOR::TYPE ground) {
  if (scene_.miniMapManager) scene_.miniMapManager->UpdateFloor(cell.x, cell.y, ground);
}

void SceneRunPort::DrawOneshotAnimation2(POINT cell) {
  if (auto* chips = MapChipManager::Instance()) chips->DrawOneshotAnimation2(cell.x, cell.y);
}

void SceneRunPort::ChangeMapChipAnimationSpeed(float speed) {
  // Only SpeedValue changes here. The copy made by SetSpeedMode stays as it was, and
  // ResetMapChipAnimationSpeed reads the mode's value back from it, which is 1 in all three modes.
  GameManagerParam::Instance().ChangeSpeed(kChipSpeed, speed);
}

void SceneRunPort::ResetMapChipAnimationSpeed() {
  GameManagerParam::Instance().ResetSpeed(kChipSpeed);
}

void SceneRunPort::RefreshMapBG() {
  if (auto* background = MapBGManager::Instance()) background->Modification(false);
}

// --- The player's figure, vorns and gauges ---

bool SceneRunPort::IsSkipButtonPress() {
  return scene_._uiController && scene_._uiController->IsSkipButtonPress();
}

void SceneRunPort::DressPlayer() {
  if (scene_._playerManager) scene_._playerManager->UpdateArmament();
}

// The size is set before the count, so the gauge already has its new maximum when the count
// arrives.
void SceneRunPort::SetBraveGauge(int size, int count, float bonus) {
  BraveChainGuage* gauge = BraveChainGuage::Instance();
  if (!gauge) return;
  gauge->SetMaxGuage(size);
  gauge->SetGuage(count);
  gauge->SetAttackBonus(bonus);
}

void SceneRunPort::ShowPlayerSlash(DIRECTION facing) {
  if (scene_._playerManager) scene_._playerManager->SetDirection(facing);
  SetSlash();
}

void SceneRunPort::EndPlayerSlash() { SetSlash(); }

// The figure is turned before the attack starts, so that the attack begins in the new direction.
void SceneRunPort::ShowVornAttack(int slot, DIRECTION facing) {
  if (!scene_._playerManager) return;
  scene_._playerManager->SetDirection(facing);
  scene_._playerManager->SetVornAttack(slot);
}

void SceneRunPort::UpdateVornBurstPoint(int slot, int points) {
  if (scene_.medalManager) scene_.medalManager->UpdateVornBurstPoint(slot, points);
}

void SceneRunPort::ShowBraveCharge(int count, float bonus) {
  BraveCharge::Send(scene_, count, bonus);
}

void SceneRunPort::ShowBraveChain(int count, float bonus) {
  BraveCharge::ShowChain(scene_, count, bonus);
}

void SceneRunPort::ShowBraveSkill() {
  SoundManager::PlaySE("brave_skill");
  SetSlash();
  if (scene_._playerManager) scene_._playerManager->ZoneSoulSquarePlayer();
}

void SceneRunPort::ShowZoneSoul() {
  SoundManager::PlaySE("zone_soul");
  if (scene_._playerManager) scene_._playerManager->SkillSquarePlayer();
}

void SceneRunPort::UpdateTrap(const POINT& cell) { scene_.updateTrap(cell); }

void SceneRunPort::ShowTrapHit() {
  SetDamegeMotion();
  if (auto* effects = GameEffectCreator::Instance())
    effects->CreateEffectOnEffectRoot("39_EffectTrap");
}

void SceneRunPort::SetSlash() {
  if (scene_._playerManager) scene_._playerManager->SetSlash();
}

void SceneRunPort::SetSleep(float wait) {
  if (scene_._playerManager) scene_._playerManager->SetSleep(wait);
}

void SceneRunPort::SetDamegeMotion() {
  if (scene_._playerManager) scene_._playerManager->SetDamegeMotion();
}

void SceneRunPort::UpdateStatus() { scene_.UpdateStatus(0); }

void SceneRunPort::UpdateStatusAll() { scene_.UpdateStatusAll(); }

void SceneRunPort::updateArrowInfo() { scene_.updateArrowInfo(); }

void SceneRunPort::UpdateBurstPoint(bool withBursts) {
  if (scene_.medalManager) scene_.medalManager->UpdateBurstPoint(withBursts);
}

// --- Enemies' figures ---

void SceneRunPort::ShowEnemy(int enemyNo, bool isInView) {
  // A number without an enemy in the run is ignored, since the scene needs the enemy itself and
  // not just its number.
  if (RogueLib::EnemyClass* enemy = run::Enemy(enemyNo))
    scene_.ShowEnemy(*enemy, enemyNo, isInView);
}

void SceneRunPort::TurnEnemy(int enemyNo, DIRECTION facing) {
  if (EnemyManager* figure = scene_.EnemyFigure(enemyNo)) figure->SetDirection(facing, true);
}

// The rules also change the status of enemies whose figures are still to come.
void SceneRunPort::UpdateEnemyStatusIcon(int enemyNo) {
  if (scene_.EnemyFigure(enemyNo)) scene_.UpdateEnemyStatusIcon(enemyNo);
}

void SceneRunPort::WarpEnemy(int enemyNo, POINT from, POINT to, bool landsInView) {
  RogueLib::EnemyClass* enemy = run::Enemy(enemyNo);
  if (EnemyManager* figure = scene_.EnemyFigure(enemyNo))
    figure->SetWarp(enemy, from, to, landsInView);
  // Not tied to the figure: the scene learns the new position of an enemy even if it has no figure
  // yet.
  if (enemy) scene_.UpdateEnemyPosition(*enemy, to);
}

void SceneRunPort::ShowEnemyDying(int enemyNo, bool wasInvisible) {
  if (EnemyManager* figure = scene_.EnemyFigure(enemyNo)) {
    figure->SetDead();
    if (wasInvisible) figure->SetVisible();
  }
  // The mark on the mini map goes even if the enemy has no figure to play the death.
  if (scene_.miniMapManager) scene_.miniMapManager->showEnemy(enemyNo, false);
}

void SceneRunPort::PlayBossPose(const std::string& animName, bool isLoop) {
  if (BOSSPanel* boss = BOSSPanel::Instance()) boss->SetPTN(animName, isLoop);
}

void SceneRunPort::ShowAllEnemys() {
  scene_.ShowAllEnemys();
  scene_.updateTrap({});  // he may see more traps and items, too
  if (scene_.miniMapManager) scene_.miniMapManager->draw();
}

// --- Effects, sounds and messages ---

void SceneRunPort::AddMessage(const std::string& text) { scene_.AddMessage(text); }

void SceneRunPort::MessageWait(float seconds) { scene_.MessageWait(seconds); }

void SceneRunPort::PlayEffect(const RogueLib::EffectCue& cue) {
  // Without a delay the effect is created within this call, not by way of the schedule.
  if (cue.after <= 0) return CreateCue(scene_, cue);
  // The cue is copied because the caller's reference may be gone when the delay ends. The scene is
  // held by reference only and must still exist at that moment.
  Delay(cue.after, [&gm = scene_, cue] { CreateCue(gm, cue); });
}

void SceneRunPort::PlaySE(std::string_view name, float after) { SoundManager::Play(name, after); }

// The call is scheduled under the scene's owner, and PlayEffect uses this for its late cues too.
void SceneRunPort::Delay(float seconds, std::function<void()> shown) {
  engine::Schedule::Call(scene_.Owner(), seconds, std::move(shown));
}

void SceneRunPort::PlayDialogue(const std::vector<std::string>& lines, bool fades) {
  scenery::Speak(scene_, lines, fades ? scenery::Speech::Talk : scenery::Speech::PlainTalk);
}

// Waits may overlap, so they are counted. After two begins the first end lowers the count to 1 and
// the flag stays set; the second brings it to 0 and clears it.
void SceneRunPort::BeginScriptWait() {
  ++scriptWaits_;
  scene_.waitFromLuaCoroutine = true;
}

void SceneRunPort::EndScriptWait() {
  // The first test keeps an end without a begin from taking the count below 0, which would make a
  // later wait end wrongly. Such a call also leaves the flag alone.
  if (scriptWaits_ > 0 && --scriptWaits_ == 0) scene_.waitFromLuaCoroutine = false;
}

bool SceneRunPort::IsUnity() { return scene_.IsUnity; }
