/*
 * Handles the skills of the vorns in a run, from the player's tap to the effect on the map, and
 * the charging and spending of their burst points. OpenActiveSkillWindow notes the chosen slot in
 * useSkillVornNo and shows its reach; UseMonsterSkill then gives the command from that slot and
 * starts its cooldown. ExecuteSkill and ExecuteSkillJson build a special from a skill's JSON, aim
 * it and run it. The remaining methods change the slots of the party directly and then refresh the
 * display.
 */
#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/specials/Special.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/GuideGridManager.h"
#include "engine/frame/Schedule.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/ElementLook.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using RogueLib::PLAYER::VORN;

// None unless the slot holds a vorn with a skill.
VORN* SkilledSlot(int64_t index) {
  auto& slots = run::Player().equippedVorns;
  // The index may be out of range on either side, such as -1 for a window opened with number 0.
  if (index < 0 || index >= std::ssize(slots)) return nullptr;
  return slots[index].vorn && slots[index].vorn->Skill ? &slots[index] : nullptr;
}

void PlayCry(int cardId) {
  constexpr int kDragons[] = {16059, 16060, 16061, 16064, 16065, 16142};
  if (std::ranges::count(kDragons, cardId) > 0) SoundManager::Play("dragon_roar", 0.1f);
  if (cardId == 15060 || cardId == 15061) SoundManager::Play("unity_cutin", 0.4f);
}

// Needs the general setting and the one for the kind of actor. A missing actor counts as one of
// the others, whose setting depends on whether this is a dungeon.
bool ShowsPath(const RogueLib::CharacterData* actor) {
  const bool isPlayer = actor && actor->Type() == RogueLib::CharacterType::Player;
  const char* others = run::InDungeon() ? "FloorFlash.EnemySkill" : "FloorFlash.PvpSkill";
  return Configure::GetBool("QT-1973") &&
         Configure::GetBool(isPlayer ? "FloorFlash.PlayerSkill" : others);
}

void ShowSacrifice(GameManager& gm, float after) {
  if (!gm.m_effectCreator) return;
  // The creator is captured by itself, so the delayed call does not reach through the game
  // manager.
  gm.m_effectCreator->Delay(after, [effects = gm.m_effectCreator] {
    effects->CreateEffectOnUIRoot("63_EffectSacrifice");
  });
  SoundManager::Play("magicGate", after);
  SoundManager::Play("combo5", after + 0.4f);
}

// For something that has come up since the skill was used.
bool HasTakenControlsAway(const GameManager& gm) {
  return gm.isFloorStartWait || gm.is_gameover || gm.is_retired || gm.isClearing ||
         parts::IsOpen(gm._itemManager) || parts::IsOpen(gm.messageLogWindow) ||
         parts::IsOpen(gm._dialogStair) || (gm.fairyDialog && gm.fairyDialog->IsRunning);
}

}  // namespace

void GameManager::OpenActiveSkillWindow(int vorn_no) {
  const RogueLib::PlayerClass& player = run::Player();
  // Going by its use here, DoNotSleep() is true when the player is able to act.
  const bool isOut = !player.DoNotSleep() || player.IsStun() || player.IsSleepParalysis();
  // Slots are numbered from one here and from zero in the party. The number is widened before the
  // subtraction, so that even the smallest int cannot overflow.
  if (!SkilledSlot(int64_t{vorn_no} - 1) || IsCheckDemo() || isOut) return;
  // What is left of a turn may still move him, or turn him.
  if (isDemo || isFloorStartWait || IsGameOver() || parts::IsOpen(_dialogStair)) return;
  SoundManager::PlaySE("button_on");
  _uiController->unsetChangeDirectionMode();
  // Kept from zero for UseMonsterSkill: vorn 3 is slot 2. The dialog below is still given the
  // number that counts from one.
  useSkillVornNo = vorn_no - 1;
  dialogActiveSKill->SetActive(true);
  const Cells reach =
      engine::Ref(dialogActiveSKill->Get<ActiveSkillDialogManager>())->SetMonsterSkill(vorn_no);
  // Without a grid the window opens all the same, just with no cells marked.
  if (auto* grid = GuideGridManager::Instance())
    grid->SetSkillScopeGrid(reach, ElementLook::Of(useSkillElement).reach);
}

void GameManager::UseMonsterSkill() {
  // Looked up afresh, because the slot was chosen earlier and has to hold a skilled vorn now.
  VORN* slot = SkilledSlot(useSkillVornNo);
  // A first parameter other than 0 counts as a command already given, which a skill must not
  // replace.
  const bool hasCommand = run::PlayerSide().commandParams[0] != 0;
  if (!slot || hasCommand || !run::Engine().IsPlayerCommandReady()) return;
  if (auto* dialog = parts::Find<ActiveSkillDialogManager>(dialogActiveSKill)) dialog->OnDeactive();
  scenery::ShowControls(*this, false);

  const MonsterVorn& vorn = *slot->vorn;
  // A skill without a positive id sets no command, but the cooldown, the cry and the cut-in still
  // follow.
  if (vorn.Skill->Id > 0) run::PlayerSide().setSkill(useSkillVornNo);
  // The wait depends on the skill's level; the setting for developers drops it to 0.
  slot->skillCooldown =
      Configure::GetBool("brenik.FastSkill") ? 0 : vorn.Skill->GetTurn(vorn.SkillLevel);
  PlayCry(vorn.CardId);
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.UseVornSkill");
  if (m_effectCreator) {
    m_effectCreator->MakeSkillCutin(useSkillVornNo);
    MessageWait(2.0f);
    // Gives back the controls hidden above, half a second after the message wait ends. By then the
    // game object may be gone, or a menu, a dialog or the end of the run may hold the controls, so
    // both are checked at that time.
    m_effectCreator->Delay(2.5f, [game = engine::Ref(this)] {
      if (game && !HasTakenControlsAway(*game)) scenery::ShowControls(*game, true);
    });
  }
  SoundManager::PlaySE("skillCutin");
  medalManager->UpdateBurstPoint(false);
}

void GameManager::ExecuteSkill(const std::string& json, POINT pos, int dir, int targetType,
                               RogueLib::CharacterData* fromCharacter) {
  ExecuteSkillJson(MarloxLib::Qs::JsonUtil::Deserialize(json), pos, dir, targetType, fromCharacter);
}

void GameManager::ExecuteSkillJson(const Json& json, POINT pos, int dir, int targetType,
                                   RogueLib::CharacterData* fromCharacter) {
  const auto special = RogueLib::SpecialUtil::CreateSpecialFromSkillJson(
      RogueLib::SkillJson::Share(json), run::Map(), RogueLib::SpecialScope::TargetType(targetType));
  const auto facing = RogueLib::DIRECTION(dir);
  // A special that cannot be built or finds no aim ends here, before any path is shown.
  if (!special || !special->Aim(pos, facing)) return;
  // Set before ShowsPath and Run, which both depend on the actor. A null leaves the one the
  // special already has.
  if (fromCharacter) special->fromCharacter = fromCharacter;
  if (ShowsPath(special->fromCharacter.Get())) special->ShowPath();
  special->Run(pos, facing);
}

void GameManager::DevoteBurstSoul() {
  constexpr float kSecondsEach = 0.8f;
  closeMessageWindow(true);
  int souls = 0;
  for (const VORN& slot : run::Player().equippedVorns) {
    // The effects follow each other: three bursted vorns start at 0, 0.8 and 1.6 seconds, and the
    // message comes at 2.4. Slots without a burst take up no time.
    if (slot.vorn && slot.bursted) ShowSacrifice(*this, float(souls++) * kSecondsEach);
  }
  run::Player().vorn += souls;
  // Clears the bursted flags, so it has to come after the loop that counts them.
  ClearBurstPoint();
  // With no effects to wait for, the message is due at once.
  const float seconds = m_effectCreator ? float(souls) * kSecondsEach : 0;
  engine::Schedule::Call(Owner(), seconds, [this, souls] { addDevoteBurstSoulMessage(souls); });
  MessageWait(seconds);
}

void GameManager::addDevoteBurstSoulMessage(int souls) {
  openMessageWindow();
  SetMessageText(StringManager::T("System:SHRINE_SOULD_COUNT", {souls}));
  MessageWait(0.6f);
}

void GameManager::ChargeSkill() {
  for (VORN& slot : run::Player().equippedVorns) slot.skillCooldown = 0;
  medalManager->UpdateBurstPoint(false);
}

void GameManager::ChargeSkillTwoMinus() {
  int index = 0;
  // The first two slots are ready at once and the rest wait 2 turns. Empty slots count in this
  // order too.
  for (VORN& slot : run::Player().equippedVorns) slot.skillCooldown = index++ < 2 ? 0 : 2;
  medalManager->UpdateBurstPoint(false);
}

void GameManager::ClearBurstPoint() {
  for (VORN& slot : run::Player().equippedVorns) {
    slot.burstPoint = 0;
    slot.bursted = false;
  }
  // Comes after the loop, so the player is worked out anew from slots without a burst.
  run::PlayerSide().calcEquipPlayer();
  UpdateStatusAll();
  medalManager->UpdateBurstPoint(true);
}

void GameManager::MaxChargeBurstPoint() {
  int cost = 0;
  // Adds up what the filled slots need: costs of 3, 4 and 5 give 12 points. They are added to
  // those already there, not set in their place.
  for (const VORN& slot : run::Player().equippedVorns) cost += slot.vorn ? slot.burstCost : 0;
  run::PlayerSide().AddBurstPoint(cost);
  UpdateStatusAll();
}
