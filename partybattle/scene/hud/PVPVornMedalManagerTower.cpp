// What the medals do in the tower: assists, the over-kill, and the rest between two stages.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/hud/VornMedalSprite.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "foundation/Configure.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/AssistGaugeManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Gives a reference, so callers change the run's own points. 100 points make one step of the
// gauge.
int32_t& AssistPoints() { return PVPManagerParam::Instance().Tower().AssistGauge; }

// What the detail of a vorn would lie over.
void ShowIntermissionControls(engine::SceneObject& screen, bool isShown) {
  for (const char* name : {"ItemBoxManager", "Button(Start)"}) {
    if (engine::SceneObject* control = Util::FindByName(screen, name)) control->SetActive(isShown);
  }
}

}  // namespace

RogueLib::EnemyClass* PVPVornMedalManager::PressedMember() const {
  engine::Button* pressed = engine::Button::GetCurrent();
  if (!pressed) return nullptr;
  // Buttons count from 1 and slots from 0: the medal named with 1 asks for slot 0. The member is
  // known by the pressed button alone, so this is only for handlers of a tap.
  const int enemyNo = GetEnemyNo(Util::GetId(*pressed) - 1);
  const RoguePVP::Character* member = RogueLib::PVPEngine::Instance().characters->Get(enemyNo);
  return member ? &member->enemyClass() : nullptr;
}

// --- assists ---

void PVPVornMedalManager::DrawAssistGauge(bool silent) {
  const auto& run = PVPManagerParam::Instance().SoloDuelHistory;
  // Whole steps only: 250 points show as 2, and the other 50 stay unseen until they make up a
  // step.
  if (assistSkillGauge && run) assistSkillGauge->SetGauge(run->AssistGauge / 100, silent);
}

void PVPVornMedalManager::SetAssistSkillPower(int pow) {
  // Only the top is capped here. OnSwitchAssistSkill compares points and cost before it pays, so
  // it can't go below zero.
  AssistPoints() = std::min(pow, RoguePVP::Party::kFullAssistGauge);
  DrawAssistGauge(false);
  // New points may make more skills affordable, so the ready marks are drawn again.
  UpdateSkillText();
}

void PVPVornMedalManager::ChargeAssistSkillPower(int pow) {
  // Goes through the setter for its cap, so points beyond a full gauge are lost.
  SetAssistSkillPower(AssistPoints() + pow);
}

bool PVPVornMedalManager::CheckAssistSkillAvailable() const {
  return std::ranges::any_of(Seats(), [](const Seat& seat) {
    const RogueLib::PVPData& data = seat.member.pvpData;
    // Looks at the first three places only, and at turns, not at points.
    return seat.no < kCoverMedals && !data.IsUsePvpSkill && data.skillTurn == 0;
  });
}

void PVPVornMedalManager::OnSwitchAssistSkill() {
  const PVPManager* scene = PVPManager::GetPVPInstance();
  if (!scene || scene->IsGameOverFlag || !scene->is_play_game) return;
  RogueLib::EnemyClass* member = PressedMember();
  const auto skill = member ? member->pvpData.Skill() : nullptr;
  // A skill already armed or spent is refused, so a second tap can't take the points twice.
  if (!skill || member->pvpData.IsAssistPvpSkill || member->pvpData.IsUsePvpSkill) return;
  const auto& comeByThemselves = scene->pvpengine().OverKillNoList;
  // Members in this list can't be armed by hand. They are turned away before anything is paid.
  if (std::ranges::count(comeByThemselves, member->enemyNo) > 0) return;
  const int cost = GetAssistSkillPower(skill->ChargeTurn);
  if (AssistPoints() < cost) return;

  SoundManager::PlaySE("button_on");
  // Only marks the wish. DrawCoverMedal takes the mark away when the skill has been used.
  member->pvpData.IsAssistPvpSkill = true;
  parts::Show(engine::Button::Pressed().Owner(), "Label(GO)", true);
  AssistPoints() -= cost;
  // The ready marks need no call here, as DrawCoverMedal compares points and costs in each frame.
  DrawAssistGauge(false);
}

void PVPVornMedalManager::SetBackUseAssistSkill(int eno) {
  for (const auto& [no, medal, member] : Seats()) {
    const auto skill = member.pvpData.Skill();
    // Whether the skill is armed is not asked, so call this only for a member who is: the cost is
    // given back whenever the number fits.
    if (member.enemyNo != eno || !skill) continue;
    SoundManager::PlaySE("button_on");
    member.pvpData.IsAssistPvpSkill = false;
    parts::Show(medal.Owner(), "Label(GO)", false);
    ChargeAssistSkillPower(GetAssistSkillPower(skill->ChargeTurn));
  }
}

// Game time stands while the choice is open, and with it every tween: the panel jumps.
void PVPVornMedalManager::CutInSword(float duration) {
  if (auto* slide = Owner().Get<engine::PositionTween>()) {
    engine::Clock::TimeScale() > 0 ? slide->Restart() : slide->Finish();
  }
  is_disp_sword = true;
  // Taken from real time, because game time may stand still while the panel is open.
  startDispTime = engine::Clock::RealtimeSinceStartup();
  durationDispTime = duration;
  // A choice of 3 seconds or less shows no number.
  parts::Show(labelSecond, duration > 3);
}

void PVPVornMedalManager::CountSwordDown() {
  const double left = startDispTime + durationDispTime - engine::Clock::RealtimeSinceStartup();
  // Cut down to whole seconds: opened at 100 for 5 seconds, it shows 2 at 102.5 and 0 during the
  // last second. The cap keeps the text to three digits.
  if (left >= 0) return parts::SetText(labelSecond, std::to_string(int(std::min(left, 999.0))));
  // Cleared first, so that OnFrame does not count down, and close the panel, a second time.
  is_disp_sword = false;
  CutOutSword();
}

void PVPVornMedalManager::CutOutSword() {
  if (auto* slide = Owner().Get<engine::PositionTween>()) slide->PlayBackward();
  // Stands here because the panel closes both when time runs out and when a script calls, and the
  // scene must hear of either.
  if (PVPManager* scene = PVPManager::GetPVPInstance()) scene->OnUnlock(true);
  parts::Show(labelSecond, false);
}

// --- the over-kill ---

void PVPVornMedalManager::SetSelected(int no, bool select) {
  if (Medal(no)) slots_[no].is_selected = select;
}

void PVPVornMedalManager::SetAura(int mno, bool stat) {
  engine::SceneObject* aura = Medal(mno) ? Medal(mno)->Owner().Find("AuraObject") : nullptr;
  if (!aura) return;
  GameEffectCreator* effects = GameEffectCreator::Instance();
  // The flare is made only when the aura goes from off to on, so repeated calls do not pile up
  // flares.
  if (stat && !aura->IsActive() && effects) {
    effects->CreateEffectOnParent("Effect209_KizunaCutInA", aura->Parent(), {0.4f, 0.4f, 0.4f},
                                  [root = effects->m_UIRootObject](const ObjectRef& flare) {
                                    if (root) flare->SetParent(root.Get());
                                  });
  }
  aura->SetActive(stat);
}

// --- between two stages ---

bool PVPVornMedalManager::StartRecoveryHitpoint() {
  const float rate = std::clamp(Configure::GetFloat("Tower.AutoRecoveryRate", 0.2f), 0.0f, 1.0f);
  auto& carried = PVPManagerParam::Instance().Tower().VornStatuses;
  bool hasHealed = false;
  for (const auto& [no, medal, member] : Seats()) {
    Slot& slot = slots_[no];
    // Set for those who are not healed too, so that ShowRecovery draws their bars at rest and not
    // with numbers from an earlier stage.
    slot.srcHP = slot.dstHP = member.hitPoint;
    slot.maxHP = member.maxHitPoint;
    if (member.IsDead() || member.hitPoint >= member.maxHitPoint) continue;
    // With a rate of 0.2 and a maximum of 1000 this is 200: 500 becomes 700, and 900 stops at
    // 1000. The sum is made in 64 bits so that it can't overflow before the cap.
    const auto healed = int64_t(rate * float(member.maxHitPoint));
    slot.dstHP = int(std::min<int64_t>(member.hitPoint + healed, member.maxHitPoint));
    // The member is healed at once and only the bar takes its time. The base value moves along, so
    // UpdateStatusDisp does not report the healing as a rise.
    member.hitPoint = slot.base_hitpoint = slot.dstHP;
    // The run's record goes by the same number as the medal, so the healed value is carried on.
    if (no < std::ssize(carried)) carried[no].Hp = slot.dstHP;
    hasHealed = true;
  }
  if (hasHealed) StartRoutine(ShowRecovery());
  return hasHealed;
}

engine::Routine PVPVornMedalManager::ShowRecovery() {
  co_await engine::Seconds(0.5f);
  startRecoveryTime = engine::Clock::Time();
  // With a duration of 0 or less the loop is skipped, so the division below never meets a zero.
  for (float elapsed = 0; elapsed < durationRecoveryTime;
       elapsed = engine::Clock::Time() - startRecoveryTime) {
    // Asked anew in each frame, since the roster may change while the routine waits.
    for (const auto& [no, medal, member] : Seats()) {
      const Slot& slot = slots_[no];
      // From 500 to 700, half of the time gives 600.
      const float shown =
          std::lerp(float(slot.srcHP), float(slot.dstHP), elapsed / durationRecoveryTime);
      if (auto* bar = parts::Find<engine::ProgressBar>(medal.Owner(), "Sprite(HP Gauge)")) {
        bar->SetValue(parts::Share(shown, float(slot.maxHP)));
      }
    }
    co_await engine::NextFrame();
  }
  UpdateHPGauge();  // an item may have healed them further meanwhile
}

void PVPVornMedalManager::UpdateStatusDisp(const std::string& kind) {
  if (kind == "assist") {
    Configure::Log("Dev", "gauge" + std::to_string(AssistPoints()));
    DrawAssistGauge(false);
    return UpdateSkillText();
  }
  // The template for the rising numbers. A layout without it shows none, though the base values
  // are still brought up to date.
  const engine::SceneObject* model = Owner().Find("Label(PlusValueBase)");
  for (const auto& [no, medal, member] : Seats()) {
    if (member.IsSplitChild()) medal.Owner().SetActive(false);
    if (member.IsSplitChild() || !member.pvpData.vorn) continue;
    const auto show = [&, &on = medal.Owner()](const char* code, int value, int& known) {
      // The new value is stored whether or not it is shown. From 100 to 130 shows 30; a fall to
      // 120 shows nothing, and the next rise counts from 120.
      const int rise = value - std::exchange(known, value);
      if (rise < 1 || !model) return;
      parts::SetText(parts::Place(*model, on, {}, parts::kPlainSize).Get<engine::Label>(),
                     StringManager::T(code) + std::to_string(rise));
    };
    Slot& slot = slots_[no];
    if (kind == "hp") show("System:VORN_HP_PLUS", member.hitPoint, slot.base_hitpoint);
    if (kind == "attack") show("System:VORN_ATTACK_PLUS", member.attack, slot.base_attack);
    if (kind == "defense") show("System:VORN_DEFENSE_PLUS", member.defense, slot.base_defense);
  }
}

void PVPVornMedalManager::OpenVornStatus() {
  const RogueLib::EnemyClass* member = PressedMember();
  if (!member || !member->pvpData.vorn || !_detailManager || !Owner().Parent()) return;
  // The controls are looked for two levels above the row.
  const ObjectRef screen = Owner().Parent()->Parent();
  if (_detailManager->IsOpen()) _detailManager->CloseWindow();
  // The callback keeps a reference and checks it, as the screen may be gone by the time it is
  // called.
  _detailManager->Open(member->pvpData.vorn, MonsterDetailManager::kInGame, true, [screen] {
    if (screen) ShowIntermissionControls(*screen, true);
  });
  SoundManager::PlaySE("button_on");
  // Hidden last, because closing an earlier window may have brought the controls back.
  if (screen) ShowIntermissionControls(*screen, false);
}
