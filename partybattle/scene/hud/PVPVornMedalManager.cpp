/*
 * Fills a row of medals from the battle's roster and keeps them in step with it. ResetVorn starts
 * setVorn, which waits for the parties, clears old cut-ins and fills each seat. Seats pairs medals
 * with members anew on each call, so the drawing follows the roster as it is now. OnFrame then
 * redraws light, size and charge as the layout's switches demand, while levels wait for a fill or
 * for UpdateText. What the roster can't tell, such as the last countdown shown and the base
 * values, is kept in slots_ under the medal's number.
 */
#include "partybattle/scene/hud/PVPVornMedalManager.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/hud/VornMedalSprite.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/ElementLook.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/AssistGaugeManager.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"

namespace {

using engine::Sprite;

// Tints the button and the back together. A dim medal has 0.4 in red, green and blue but keeps
// alpha 1, so it turns dark and not transparent.
void Light(const VornMedalSprite& medal, bool isLit) {
  const float grey = isLit ? 1 : 0.4f;
  const engine::Colour colour{grey, grey, grey, 1};
  if (auto* button = medal.Owner().Get<engine::Button>()) button->SetNormalColour(colour);
  if (auto* back = parts::Find<Sprite>(medal.Owner(), "Sprite(Back)")) back->SetColour(colour);
}

// Sets the size outright instead of multiplying it, so that a call in each frame does not make the
// medal grow.
void Enlarge(const VornMedalSprite& medal, bool isLarge) {
  const float size = isLarge ? 1.1f : 1;
  medal.Owner().SetLocalScale({size, size, 1});
}

bool IsActing(const RogueLib::EnemyClass& member) {
  return RogueLib::PVPEnemyManager::Instance().nowTurnEnemyNo == member.enemyNo;
}

// The ready mark and the countdown exclude each other. Callers hide both first and then show the
// one that applies.
void HideCharge(const VornMedalSprite& medal) {
  parts::Show(medal.spriteSkillReady, false);
  parts::Show(medal.labelRestSkillTurn, false);
}

void EmptyChargeBar(const VornMedalSprite& medal) {
  if (medal.gauge) medal.gauge->SetValue(0);
}

// Compares points with points: a skill with ChargeTurn 3 needs 300. Without a run nothing is
// affordable.
bool IsAffordable(const Master::PvpSkill& skill) {
  const auto& run = PVPManagerParam::Instance().SoloDuelHistory;
  return run && run->AssistGauge >= PVPVornMedalManager::GetAssistSkillPower(skill.ChargeTurn);
}

void ShowLevel(const engine::SceneObject& medal, const MonsterVorn& vorn) {
  const std::string level = std::to_string(vorn.Level);
  // The closing tag puts the text colour back to white, so only a vorn at its highest level gets
  // the coloured text.
  parts::SetText(medal, "Label(Level)",
                 vorn.Level == vorn.MaxLevel ? "[FFE600]Lv." + level + "[FFFFFF]" : "Lv." + level);
}

void ShowHitPoints(const engine::SceneObject& medal, const RogueLib::EnemyClass& member) {
  if (auto* bar = parts::Find<engine::ProgressBar>(medal, "Sprite(HP Gauge)")) {
    bar->SetValue(parts::Share(float(member.hitPoint), float(member.maxHitPoint)));
  }
}

// The vorn must not be null. Fill makes sure of it by returning early when a member has none.
void ShowFullMedal(const engine::SceneObject& medal, const std::shared_ptr<MonsterVorn>& vorn) {
  if (auto* base = parts::Find<Sprite>(medal, "Sprite(Vornbase)")) {
    base->SetSpriteName(VornIconManager::GetVornBaseName(vorn->Property()));
  }
  parts::SetPlusBadge(parts::Find<engine::Label>(medal, "Sprite(PlusBase)/Label(Plus)"),
                      vorn->PlusTotal());
  view::SetTypeMark(parts::Find<Sprite>(medal, "Sprite(Attribute)"), "vorn_icon2_", vorn);
}

// Puts the figure's own picture into both places of the cut-in. The atlas is set before the name,
// as the figure gives a name that belongs to its own atlas.
void LendFigure(const engine::SceneObject& cutin, const EnemyManager& figure, int no) {
  for (const char* path : {"Sprite(Monster)/Sprite(Vorn)", "Sprite(MonsterBase)/Sprite(Vorn)"}) {
    auto* picture = parts::Find<Sprite>(cutin, path);
    if (!picture) continue;
    picture->SetAtlas(figure._spriteEnemy->GetAtlas());
    picture->SetSpriteName(figure.GetAttackBottomLeftSpriteName(1));
    picture->MakePixelPerfect();
    // Raises each cut-in by its medal's number, so that neighbours which overlap are not on one
    // depth: medal 0 keeps the template's depth and medal 2 gets 2 more.
    picture->SetDepth(picture->Depth() + no);
    picture->Owner().SetLocalPosition({});
  }
}

// From above the vorn to its line in the middle of the screen.
void SendWordsOff(engine::SceneObject& words, float medalX, int line) {
  constexpr float kBaseScale = 1.5f, kFirstLine = 76, kLineHeight = 30;
  words.SetLocalPosition({0, 40, 0});
  const engine::Vector3 goal{-medalX / kBaseScale, kFirstLine + kLineHeight * float(line), 0};
  engine::Tween::Begin<engine::PositionTween>(words, 0.3f, goal);
  if (auto* pop = words.Get<engine::ScaleTween>()) pop->PlayForward();
}

}  // namespace

// Gives null for a number out of range and for a place left empty in the layout. The bound kMedals
// also covers slots_, so whoever gets a medal here may use slots_[no] without a check of its own.
VornMedalSprite* PVPVornMedalManager::Medal(int no) const {
  return no >= 0 && no < kMedals && no < std::ssize(spriteVorns) ? spriteVorns[no].Get() : nullptr;
}

// Counts from 0, while the medals' names count from 1. The answer comes from the last fill and not
// from the roster.
int PVPVornMedalManager::GetEnemyNo(int mno) const {
  return mno >= 0 && mno < kMedals ? slots_[mno].enemyNo : -1;
}

// The seats hold references to medals and members, so use them at once and ask again after a
// co_await instead of keeping them.
std::vector<PVPVornMedalManager::Seat> PVPVornMedalManager::Seats() const {
  // Parties count from 1. A row left at 0, or one without an engine, has no seats, and the loops
  // over Seats then do nothing.
  if (pvpPartyNo < 1 || !RogueLib::PVPEngine::HasInstance()) return {};
  const RoguePVP::Characters& roster = *RogueLib::PVPEngine::Instance().characters;
  std::vector<Seat> seats;
  int no = 0;
  for (const RoguePVP::Character* member :
       IsSupport ? roster.FindInCoverParty(pvpPartyNo) : roster.FindInParty(pvpPartyNo)) {
    if (VornMedalSprite* medal = Medal(no)) seats.push_back({no, *medal, member->enemyClass()});
    // Counts members without a medal too, so the number stays the member's place in the party: if
    // medal 1 is missing, the third member still gets medal 2.
    ++no;
  }
  return seats;
}

// --- filling ---

engine::Routine PVPVornMedalManager::OnStartRoutine() {
  // Looked up only in the intermission. In other rows it stays empty, and OpenVornStatus then
  // returns without opening anything.
  if (IsIntermission) _detailManager = Util::FindUIComponent<MonsterDetailManager>("MonsterDetail");
  if (assistSkillGauge) assistSkillGauge->SetGauge(0, true);
  co_await engine::NextFrame();
}

void PVPVornMedalManager::ResetVorn() {
  // Stops a fill that may still be waiting for the parties, so that two never run side by side. A
  // hidden row is not filled now, but OnEnable comes back here when it is shown.
  filling_.Stop();
  if (Owner().IsShown()) filling_ = StartRoutine(setVorn());
}

engine::Routine PVPVornMedalManager::setVorn() {
  const auto partiesStand = [] {
    const PVPManager* scene = PVPManager::GetPVPInstance();
    return scene && scene->IsPVPReady;
  };
  while (pvpPartyNo >= 1 && !IsIntermission && !partiesStand()) co_await engine::NextFrame();
  // Also sets the remembered countdowns to -1, so that the first number after a fill appears
  // without a pop.
  ClearEnchantBurst();
  cutinSoulOn = Util::FindByName(Owner(), "CutinSoulOn");
  if (IsSword) labelSecond = parts::Find<engine::Label>(Owner(), "Label(Number)");
  // Set before the check of the party, because OnFrame needs it for the sword's countdown even in
  // a row without members.
  is_ready = true;
  if (pvpPartyNo < 1) co_return;

  if (IsSupport) DrawAssistGauge(true);
  // Cleared before filling, so that -1 afterwards marks a medal that got no member. With three
  // members in a row of five, slots 3 and 4 keep -1 and the last loop hides their medals.
  for (Slot& slot : slots_) slot.enemyNo = -1;
  for (const Seat& seat : Seats()) Fill(seat);
  for (int no = 0; no < kMedals; ++no) {
    if (Medal(no) && slots_[no].enemyNo < 0) Medal(no)->Owner().SetActive(false);
  }
}

void PVPVornMedalManager::Fill(const Seat& seat) {
  const auto& [no, medal, member] = seat;
  const std::shared_ptr<MonsterVorn>& vorn = member.pvpData.vorn;
  engine::SceneObject& object = medal.Owner();
  Slot& slot = slots_[no];
  // Noted before the medal may be hidden, so GetEnemyNo still answers for a split child or a
  // member without a vorn.
  slot.enemyNo = member.enemyNo;
  object.SetActive(vorn && !member.IsSplitChild());
  if (!object.IsActive()) return;

  // UpdateStatusDisp measures rises against these three, so a new fill starts the comparison
  // afresh.
  slot.base_hitpoint = member.hitPoint;
  slot.base_attack = member.attack;
  slot.base_defense = member.defense;
  slot.enemyProp = vorn->Property();
  if (auto* picture = object.Get<Sprite>()) {
    parts::ShowIcon(*picture, "vorn_icon_" + std::to_string(vorn->CardId));
    // The button has a normal sprite of its own, which has to match the picture just chosen.
    if (auto* button = object.Get<engine::Button>()) button->SetNormalSprite(picture->SpriteName());
  }
  if (auto* back = parts::Find<Sprite>(object, "Sprite(Back)")) {
    back->SetSpriteName(VornIconManager::GetVornBackSpriteName(vorn->Property(), vorn->Rarity()));
  }
  // The empty text clears the icon that a former member may have left.
  parts::SetText(object, "Label(SkillEffect)", vorn->PvpSkill ? vorn->PvpSkill->SkillTypeIcon : "");
  parts::Show(object, "Label(GO)", false);
  parts::Show(medal.objAssistSkillPower, false);  // it may have another's cost
  HideCharge(medal);
  // A full medal is not lit here. In a row that is not a cover row, OnFrame does that in the next
  // frame.
  IsVorn ? ShowFullMedal(object, vorn) : Light(medal, !member.IsDead());
  ShowLevel(object, *vorn);
  if (IsIntermission) ShowHitPoints(object, member);
}

void PVPVornMedalManager::UpdateText() {
  for (const auto& [no, medal, member] : Seats()) {
    if (member.pvpData.vorn) {
      ShowLevel(medal.Owner(), *member.pvpData.vorn);
    } else {
      Configure::Log("Dev", "chara not found:" + std::to_string(no));
      medal.Owner().SetActive(false);
    }
  }
}

void PVPVornMedalManager::UpdateHPGauge() {
  for (const Seat& seat : Seats()) {
    // A dead member's bar is passed over and stays as it was last drawn.
    if (!seat.member.IsDead()) ShowHitPoints(seat.medal.Owner(), seat.member);
  }
}

// --- every frame ---

void PVPVornMedalManager::OnFrame() {
  const PVPManager* scene = PVPManager::GetPVPInstance();
  // The over-kill comes before the layout's switches. While it lasts, light means chosen through
  // SetSelected and not alive, and the charge marks are hidden again in each frame.
  if (OverKillMode) {
    for (const auto& [no, medal, member] : Seats()) {
      Light(medal, slots_[no].is_selected);
      Enlarge(medal, false);
      HideCharge(medal);
      parts::Show(medal.objAssistSkillPower, false);
    }
  } else if (IsVorn && IsSupport) {
    DrawAssistGauge(true);
  } else if (IsVorn) {
    for (const Seat& seat : Seats()) Light(seat.medal, !seat.member.IsDead());
  } else if (is_ready && scene && scene->IsPVPDemoReady) {
    // The scene has been checked just above, and DrawFieldMedal relies on that when it uses the
    // instance directly.
    for (const Seat& seat : Seats()) IsSupport ? DrawCoverMedal(seat) : DrawFieldMedal(seat);
    if (IsSword && is_disp_sword) CountSwordDown();
  }
}

void PVPVornMedalManager::DrawFieldMedal(const Seat& seat) {
  const auto& [no, medal, member] = seat;
  // Medals of the field can't be tapped; only cover members are armed by hand.
  if (auto* button = medal.Owner().Get<engine::Button>()) button->SetEnabled(false);
  if (member.IsDead()) {
    // The engine is ahead of the screen: the medal goes out when the figure has.
    if (parts::IsOpen(PVPManager::GetPVPInstance()->GetEnemyObjectArray(member.enemyNo))) return;
    HideCharge(medal);
    EmptyChargeBar(medal);
    Light(medal, false);
    return Enlarge(medal, false);
  }

  Light(medal, true);
  Enlarge(medal, IsActing(member));
  const RogueLib::PVPData& data = member.pvpData;
  const auto skill = data.Skill();
  // A spent skill hides all signs of charge. If the skill is unspent and the mode is not GAUGE,
  // nothing is drawn here, and the marks stay as UpdateSkillText left them.
  if (skill && data.IsUsePvpSkill) {
    HideCharge(medal);
    parts::Show(medal.gauge, false);
    parts::SetText(medal.labelRestSkillTurn, "");
  } else if (skill && Configure::Get("PVP.Rule.ChargeSkillMode", "") == "GAUGE") {
    parts::Show(medal.gauge, true);
    if (medal.gauge) {
      // With 30 charged of 40 the bar stands at three quarters and the ready mark stays hidden; it
      // comes at 40.
      medal.gauge->SetValue(parts::Share(float(data.chargedSkillPower), float(skill->Charge)));
    }
    parts::Show(medal.spriteSkillReady, data.chargedSkillPower >= skill->Charge);
  }
}

// Here light tells whether the skill is still to be had, not whether the member lives. A member
// without a skill counts as unspent and stays lit.
void PVPVornMedalManager::DrawCoverMedal(const Seat& seat) {
  const auto& [no, medal, member] = seat;
  RogueLib::PVPData& data = member.pvpData;
  const auto skill = data.Skill();
  const bool isSpent = skill && data.IsUsePvpSkill;
  Light(medal, !isSpent);
  Enlarge(medal, IsActing(member));
  // Asked in each frame, because arming one member's skill takes points that another would need.
  parts::Show(medal.spriteSkillReady, skill && !isSpent && IsAffordable(*skill));
  if (!isSpent) return parts::Show(medal.labelRestSkillTurn, false);

  // Only writes the number. ShowCountdown makes the label visible, with an empty text that this
  // line replaces.
  if (data.skillTurn > 0) parts::SetText(medal.labelRestSkillTurn, std::to_string(data.skillTurn));
  EmptyChargeBar(medal);
  // Takes back the arming once the skill has been used. The exchange makes this happen once, and
  // writes to the battle's own data.
  if (std::exchange(data.IsAssistPvpSkill, false)) parts::Show(medal.Owner(), "Label(GO)", false);
}

// --- how near the skills are ---

void PVPVornMedalManager::UpdateSkillText() {
  // OnFrame hides the marks during the over-kill, so showing them here would make them flicker.
  if (OverKillMode) return;
  for (const Seat& seat : Seats()) {
    const RogueLib::PVPData& data = seat.member.pvpData;
    const int turns = data.skillTurn;
    // Hidden before the cases are told apart, so that the dead, the spent and those with a turn
    // below 0 end up without a mark.
    HideCharge(seat.medal);
    if (seat.member.IsDead()) continue;
    if (IsSupport) {
      ShowCoverCharge(seat);
    } else if (data.IsUsePvpSkill) {
      continue;  // spent, though its turn has come
    } else if (turns == 0) {
      parts::Show(seat.medal.spriteSkillReady, true);
    } else if (turns > 0) {
      ShowCountdown(seat, std::to_string(turns));
    }
  }
}

void PVPVornMedalManager::ShowCountdown(const Seat& seat, const std::string& text) {
  const engine::Ref<engine::Label>& label = seat.medal.labelRestSkillTurn;
  const int turns = seat.member.pvpData.skillTurn;
  // Exchanged before the label is checked, so the memory stays right even for a medal that lacks
  // one.
  const int before = std::exchange(slots_[seat.no].skillTurn, turns);
  if (!label) return;
  label->Owner().SetActive(true);
  label->SetText(text);
  auto* pop = label->Owner().Get<engine::ScaleTween>();
  // Pops only on a real change: 3 to 2 does, 2 to 2 does not, and neither does the first number,
  // which follows -1.
  if (pop && before >= 0 && before != turns) pop->Restart();
}

void PVPVornMedalManager::ShowCoverCharge(const Seat& seat) {
  const auto skill = seat.member.pvpData.Skill();
  const ObjectRef cost = seat.medal.objAssistSkillPower;
  if (!skill) return;
  if (seat.member.pvpData.IsUsePvpSkill) {
    // The text is left empty because DrawCoverMedal writes the number.
    if (seat.member.pvpData.skillTurn >= 1) ShowCountdown(seat, "");
    return parts::Show(cost, false);
  }
  // The cost is written only while its sign is hidden. Fill hides it for a new member, and that is
  // what brings the new cost in.
  if (cost && !cost->IsShown()) {
    parts::SetText(*cost, "Label(Gauge)", std::to_string(skill->ChargeTurn));
    // The styles are asked for from 1 up, so a skill that costs 0 takes the style of 1.
    AssistGaugeManager::ShowStyle(*cost, std::max(skill->ChargeTurn, 1));
    cost->SetActive(true);
  }
  parts::Show(seat.medal.spriteSkillReady, IsAffordable(*skill));
}

// --- souls ---

void PVPVornMedalManager::SetDuelSoulText(const std::string& text) {
  parts::SetText(labelSouls, text);
}

void PVPVornMedalManager::DispSoulText(bool is_disp) {
  parts::Show(labelSouls, is_disp);
  const PVPManager* scene = PVPManager::GetPVPInstance();
  // Above the cover members, who stand where it would.
  if (labelSouls && pvpPartyNo == 1 && scene && scene->IsCoverParty()) {
    labelSouls->Owner().SetLocalPosition({-300, 300, 0});
  }
}

// The second argument is not used: the element comes from the slot. A fill must have run, since it
// finds the template and notes the element.
void PVPVornMedalManager::SetEnchantBurst(int no, const std::string&, const std::string& msg) {
  if (!Medal(no) || !cutinSoulOn) return;
  const engine::SceneObject& medal = Medal(no)->Owner();
  const float x = medal.LocalPosition().x;
  // The opponent's hangs from the top of the screen; its template turns the pictures upright again.
  const bool isOwn = IsSupport || pvpPartyNo == 1;
  const float height = IsSupport ? 170
                       : isOwn   ? 84
                                 : 60;  // clear of the message window, and of each other
  // Placed beside the medal and not under it, so the medal's enlarging does not reach the cut-in.
  // The position uses the same parent's units.
  engine::SceneObject& cutin =
      parts::Place(*cutinSoulOn, *medal.Parent(), {x, height, 0}, {1, isOwn ? 1.0f : -1.0f, 1});
  cutins.push_back(&cutin);
  if (auto* clip = cutin.Get<engine::ClipPlayer>()) clip->Play();

  // One of the two labels carries the message and the other is emptied, since the inner one serves
  // the cut-in that is turned over.
  parts::SetText(cutin, "Sprite(MonsterBase)/Label(Burst)", isOwn ? msg : "");
  parts::SetText(cutin, "Sprite(MonsterBase)/Label(Burst)/Label(Burst)", isOwn ? "" : msg);
  if (engine::SceneObject* words = cutin.Find("Sprite(MonsterBase)/Label(Burst)")) {
    // Each call takes the next line, so messages shown together stand 30 apart until
    // ClearEnchantBurst starts again at the first.
    SendWordsOff(*words, x, offset_no++);
  }
  if (auto* back = parts::Find<Sprite>(cutin, "Sprite(Back)")) {
    back->SetSpriteName(ElementLook::Of(slots_[no].enemyProp).Sprite("burst_"));
  }
  const PVPManager* scene = PVPManager::GetPVPInstance();
  // Without a scene or a figure the cut-in keeps the pictures of its template.
  if (const EnemyManager* figure = scene ? scene->EnemyFigure(slots_[no].enemyNo) : nullptr) {
    LendFigure(cutin, *figure, no);
  }
}

void PVPVornMedalManager::ClearEnchantBurst() {
  for (int no = 0; no < kMedals; ++no) {
    if (Medal(no)) parts::Show(Medal(no)->burstEffect, false);
    slots_[no].skillTurn = -1;
  }
  // The list is emptied before the cut-ins are removed, so it never holds one that is already
  // gone.
  for (ObjectRef cutin : std::exchange(cutins, {})) parts::Remove(cutin);
  offset_no = 0;
}

void PVPVornMedalManager::Register() {
  using C = PVPVornMedalManager;
  // Scripts and the layout reach the class by these names, so a renamed member has to be renamed
  // there too.
  engine::Registry::Class<C, engine::Component>("PVPVornMedalManager")
      .ForScripts()
      .Fields<&C::spriteVorns, &C::pvpPartyNo, &C::IsVorn, &C::IsSupport, &C::IsSword,
              &C::IsIntermission, &C::assistSkillGauge, &C::labelSouls, &C::assist_gauge_max,
              &C::durationRecoveryTime>()
      .Operations<&C::ResetVorn, &C::GetEnemyNo, &C::UpdateSkillText, &C::UpdateText,
                  &C::UpdateHPGauge, &C::SetDuelSoulText, &C::DispSoulText, &C::SetEnchantBurst,
                  &C::ClearEnchantBurst, &C::GetAssistSkillPower, &C::SetAssistSkillPower,
                  &C::ChargeAssistSkillPower, &C::CheckAssistSkillAvailable,
                  &C::OnSwitchAssistSkill, &C::SetBackUseAssistSkill, &C::CutInSword,
                  &C::CutOutSword, &C::SetOverKillMode, &C::SetSelected, &C::SetAura,
                  &C::StartRecoveryHitpoint, &C::UpdateStatusDisp, &C::OpenVornStatus>();
}
