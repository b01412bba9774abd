/*
 * Fills a dialog with the skill of one slot and finds the cells it would reach by aiming a
 * temporary special from the hero's position and direction. The dialog lives from OnEnable through
 * OnClose and the Close routine to OnDisable, and isClosing_ is set while the closing animation
 * runs. OnEnable hides the popup button and registers for the back key; OnDisable undoes both.
 */
#include "dungeonscene/input/ActiveSkillDialogManager.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/specials/SkillJson.h"
#include "dungeon/specials/Special.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/hud/Parts.h"
#include "dungeonscene/map/GuideGridManager.h"
#include "engine/frame/Routine.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

std::vector<RogueLib::POINT> ActiveSkillDialogManager::SetMonsterSkill(int vorn_no) {
  // Another medal may be touched while the dialog closes.
  if (isClosing_) {
    // Off and on again runs OnDisable and OnEnable, which clears isClosing_ and restarts the
    // opening animation.
    Owner().SetActive(false);
    Owner().SetActive(true);
  }
  // Callers count slots from 1, the lookup from 0: vorn_no 1 reads slot 0.
  const RogueLib::PLAYER::VORN* slot = Hud::VornSlot(vorn_no - 1);
  if (!slot || !slot->vorn->Skill) {
    for (const auto& label : {labelSkillName, labelSkillDescrpt, labelSkillTurn, labelSkillLevel}) {
      label->SetText("");
    }
    return {};
  }
  Describe(*slot);

  const Master::ActionSkill& skill = *slot->vorn->Skill;
  const auto param = RogueLib::SkillJson::Parse(slot->bursted ? skill.BurstParam : skill.Param);
  const auto special = RogueLib::SpecialUtil::CreateSpecialFromSkillJson(
      param, run::Map(), RogueLib::SpecialScope::TargetType::ENEMY);
  const auto& hero = run::Player();

  // Aiming can draw; a mere look must not change the course of the run.
  const auto chance = run::Dice();
  const bool isAimed = special && special->Aim(hero.position, hero.direction);
  // Put back before the early return, so that a failed aim leaves the dice as they were, too.
  run::Dice() = chance;
  if (!isAimed) return {};
  if (GameManager* game = GameManager::Instance()) {
    // The skill's own parameter wins, then the special's element, and "NONE" if neither names one.
    game->useSkillElement = param->value("element", special->Text("element", "NONE"));
  }
  return special->Scope->Path;
}

void ActiveSkillDialogManager::Describe(const RogueLib::PLAYER::VORN& slot) {
  const Master::ActionSkill& skill = *slot.vorn->Skill;
  labelSkillName->SetText(skill.Name);
  labelSkillDescrpt->SetText(slot.bursted ? skill.BurstDesc : skill.Desc);
  labelSkillTurn->SetText(std::to_string(skill.GetTurn(slot.vorn->SkillLevel)));
  labelSkillLevel->SetText(std::to_string(slot.vorn->SkillLevel));

  const bool lacksArrow = slot.NeedsArrow() && !run::Player().IsHaveArrow();
  const bool canBeUsed = slot.skillReady() && !run::Player().IsSilence() && !lacksArrow;
  containerUse->SetActive(canBeUsed);
  containerInfo->SetActive(!canBeUsed);
  // Charging comes first: a skill that still charges and also lacks an arrow tells the rest of its
  // charge. Once it is ready, a missing arrow goes before the general message.
  parts::Part<engine::Label>(*containerInfo, "Label(RestTurn)")
      .SetText(slot.skillReady()
                   ? StringManager::T(lacksArrow ? "System:NO_ARROW" : "System:CANNOT_USE_SKILL")
                   : StringManager::T("System:CHARGE_REST", {slot.skillCooldown}));
}

// Runs from OnClose and again from OnDisable, so whatever is added here must bear being repeated.
void ActiveSkillDialogManager::OnDeactive() {
  if (GuideGridManager* grid = GuideGridManager::Instance()) grid->ClearSkillScopeGrid();
  if (objPopupActionButton) objPopupActionButton->SetActive(true);
}

void ActiveSkillDialogManager::OnClose() {
  // The order matters: a hidden dialog returns before isClosing_ is touched, and a second call
  // during the animation finds it already true.
  if (!Owner().IsShown() || std::exchange(isClosing_, true)) return;
  AndroidBackKeyManager::Pop(Owner());
  OnDeactive();
  StartRoutine(Close());
}

engine::Routine ActiveSkillDialogManager::Close() {
  SoundManager::PlayUnlessOther("cancel");
  auto& spring = parts::Part<engine::ScaleTween>(Owner(), "Dialog");
  spring.PlayBackward();
  // Switching the dialog off at once would cut the animation short.
  co_await engine::Seconds(spring.duration);
  Owner().SetActive(false);
}

void ActiveSkillDialogManager::SlideAway(bool away) {
  parts::Part<engine::PositionTween>(Owner()).Play(away);
  const GameManager* game = GameManager::Instance();
  const float scale = away ? 0 : 1;
  if (game && game->messageWindow) game->messageWindow->SetLocalScale({scale, scale, scale});
}

void ActiveSkillDialogManager::OnEnable() {
  isClosing_ = false;
  parts::Part<engine::ScaleTween>(Owner(), "Dialog").Restart();
  if (objPopupActionButton) objPopupActionButton->SetActive(false);
  AndroidBackKeyManager::Push(Owner(), "OnClose");
}

// The scene hides it without a word, too.
void ActiveSkillDialogManager::OnDisable() {
  // Repeats the steps of OnClose, because a dialog hidden from outside has not been through it.
  AndroidBackKeyManager::Pop(Owner());
  OnDeactive();
  // Brings the message window back as well; it would stay at scale 0 if the dialog were hidden
  // while slid away.
  SlideAway(false);
  parts::Part<engine::PositionTween>(Owner()).Reset();
}

void ActiveSkillDialogManager::Register() {
  using C = ActiveSkillDialogManager;
  engine::Registry::Class<C, engine::Component>("ActiveSkillDialogManager")
      .Fields<&C::labelSkillName, &C::labelSkillDescrpt, &C::labelSkillTurn, &C::labelSkillLevel,
              &C::containerUse, &C::containerInfo, &C::objPopupActionButton>()
      .Operations<&C::OnDeactive, &C::OnClose, &C::OnHidden, &C::OnShow>();
}
