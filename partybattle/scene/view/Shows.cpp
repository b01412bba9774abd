// What takes more than a moment to show. The frame pass holds the engine meanwhile.

#include <algorithm>

#include "dungeon/core/grid/MapKinds.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using MedalPlace = std::pair<engine::Ref<PVPVornMedalManager>, int>;

// Of all who may fire in the over-kill turn: the friend's vorns, then the player's.
std::vector<MedalPlace> OwnMedals(const PVPManager& scene) {
  std::vector<MedalPlace> places;
  const auto add = [&](PVPVornMedalManager* panel, int count) {
    // A missing panel adds no places, so callers need no check of their own.
    for (int no = 0; panel && no < count; ++no) places.emplace_back(panel, no);
  };
  // The order counts: makeOverKillIcon lights the auras in the order of this list.
  add(scene.SupportMedals(), PVPVornMedalManager::kCoverMedals);
  add(scene.Medals(1), PVPVornMedalManager::kMedals);
  return places;
}

// The medals grow, and the gauges make room for them.
void SetOverKillFooter(PVPManager& scene, bool isOverKill) {
  if (isOverKill) scene.ShowSoulTexts(false);  // it would grow beyond the screen
  for (const auto& [panel, no] : OwnMedals(scene)) panel->SetOverKillMode(isOverKill);
  engine::SceneObject* footer = Util::UIFindName("Panel(Footer)");
  // Without a footer the medals have still changed their mode; just the scaling and the gauges are
  // left out.
  if (!footer) return;
  // Both sizes are absolute, so calling this twice with the same value does not enlarge the footer
  // further.
  const float size = isOverKill ? 1.23f : 1;
  footer->SetLocalScale({size, size, size});
  footer->Visit([&](engine::SceneObject& part) {
    if (part.name == "AssistGauge" || part.name == "HPGauge1") part.SetActive(!isOverKill);
    return true;
  });
}

// Finds by name the circle that SummonAssist hung on the figure's sprite. The name must stay that
// of the effect created there, with the suffix for a copy.
void RemoveSummoningCircle(const EnemyManager& assist) {
  PVPManager::ObjectRef circle = assist._spriteEnemy->Owner().Find("EffectSummon(Clone)");
  parts::Remove(circle);
}

// Seconds before each effect, and whether the engine is held after the last.
struct TrapShow {
  // The kinds of trap that share this show.
  std::vector<RogueLib::MAP::TRAP::TYPE> types;
  // A wait counts from the step before it, not from the start. A step with a null name is a wait
  // without an effect.
  std::vector<std::pair<float, const char*>> steps;
  bool holds = false;
};

const TrapShow* ShowOfTrap(int type) {
  using enum RogueLib::MAP::TRAP::TYPE;
  constexpr const char* kSprung = "39_EffectTrap";
  // Static, because makeTrapEffect keeps a pointer into this table across its waits.
  static const TrapShow kShows[] = {
      {{LANDMINE, PIT}, {{0, kSprung}}, true},
      {{RUST}, {{0, kSprung}, {0.6f, "Effect198_NewTrapCleaning"}}, true},
      {{SLEEPINGGAS}, {{0, kSprung}, {1, nullptr}}},
      {{POISON, BEARTRAP}, {{0, kSprung}, {0.6f, nullptr}}, true},
      {{EXPLOSION}, {{0, kSprung}, {1.6f, nullptr}}},
      {{TELEPORTATION, TELEPORTATIONENSURE, DIRECTTELEPORTATION},
       {{0.4f, kSprung}, {0.6f, "69_EffectTrapTeleport"}}},
  };
  for (const TrapShow& show : kShows) {
    if (std::ranges::count(show.types, RogueLib::MAP::TRAP::TYPE(type)) > 0) return &show;
  }
  // A trap that is not in the table has no show, and makeTrapEffect then ends at once.
  return nullptr;
}

}  // namespace

// The wait belongs to the cut-in, so without an effect creator there is none, but the sound is
// played either way.
void PVPManager::UseMonsterSkillPVP(int enemyNo, bool hidden_enemy) {
  if (m_effectCreator) {
    m_effectCreator->MakeSkillCutinPVP(enemyNo, hidden_enemy);
    MessageWait(2);
  }
  SoundManager::PlaySE("skillCutin");
}

// --- assists ---

void PVPManager::SummonAssist(int enemy_no) {
  constexpr engine::Vector3 kLarge{2.5f, 2.5f, 1};
  const Ref<EnemyManager> figure = EnemyFigure(enemy_no);
  figure->SetPriority(100);
  figure->HideTeamIcon();
  engine::SceneObject& object = figure->Owner();
  object.SetParent(_mapEffectRoot.Get());
  // Set in world terms and after the change of parent, so that the figure stands at the UI root
  // wherever its new parent is.
  object.SetWorldPosition(_UIEffectRoot->WorldPosition());
  object.SetActive(true);
  figure->SetEnemyScale(kLarge);
  figure->SetDirection(RogueLib::DIRECTION::SOUTH, true);
  figure->SetVisible();
  if (m_effectCreator) {
    m_effectCreator->CreateEffectOnUIRoot("Effect209_KizunaCutInA");
    m_effectCreator->CreateEffectOnParent("EffectSummon", &figure->_spriteEnemy->Owner());
  }
  // The handle is kept so that ResetVornChange can stop the show halfway.
  assistEntry = StartRoutine(hideEnemy(figure, enemy_no));
}

// Runs the show on a fixed timetable: the skill effect at 0.5 s, the cut-in at 2 s, the move to
// the leader's place with a flash at 4 s, and the change of figures at 4.4 s. The reference is
// taken by value, as the routine outlives the call that started it.
engine::Routine PVPManager::hideEnemy(Ref<EnemyManager> em, int enemy_no) {
  co_await engine::Seconds(0.5f);
  if (m_effectCreator) {
    m_effectCreator->CreateEffectOnParent("EffectAssistSkill", _UIEffectRoot, {0, 320, 0},
                                          GameEffectCreator::kPlainScale);
  }
  co_await engine::Seconds(1.5f);
  UseMonsterSkillPVP(enemy_no, true);
  em->SetSpecial();
  co_await engine::Seconds(2);

  // Hiding the figure and removing its circle come before the search for the leader, so they
  // happen even when there is none and the routine ends early.
  em->SetHidden();
  RemoveSummoningCircle(*em);
  const ObjectRef leader = GetEnemyObjectArray(leaderNo);
  if (!leader) co_return;
  em->Owner().SetWorldPosition(leader->WorldPosition());
  if (m_effectCreator) {
    m_effectCreator->CreateEffectOnUIRoot(
        "Effect215_LightBombA",
        [place = leader->WorldPosition()](ObjectRef flash) { flash->SetWorldPosition(place); });
  }
  co_await engine::Seconds(0.4f);
  dispAssistVorn(enemy_no);
}

// Puts the assist in the leader's place. Both figures are looked up again by number, since time
// has passed in hideEnemy, and nothing is changed unless both are found.
void PVPManager::dispAssistVorn(int enemy_no) {
  EnemyManager* assist = EnemyFigure(enemy_no);
  const EnemyManager* leader = EnemyFigure(leaderNo);
  if (!assist || !leader) return;
  assist->Owner().SetWorldPosition(leader->Owner().WorldPosition());
  // The leader is shrunk, not switched off. ResetVornChange relies on this and brings it back by
  // its scale alone.
  leader->Owner().SetLocalScale({});
  assist->Owner().SetActive(true);
  // Takes back the enlargement from SummonAssist.
  assist->SetEnemyScale({1, 1, 1});
  assist->SetDirection(leader->GetDirection());
  parts::Show(assist->_spriteEnemy, true);
}

void PVPManager::ResetVornChange(int enemyNo) {
  // This has to come first, or the routine could go on to dispAssistVorn and shrink the leader
  // again after it was restored.
  assistEntry.Stop();  // its wait may have been cut short
  // A routine that was stopped early has not reached its own removal of the circle.
  if (const EnemyManager* assist = EnemyFigure(enemyNo)) RemoveSummoningCircle(*assist);
  if (const ObjectRef leader = GetEnemyObjectArray(leaderNo)) leader->SetLocalScale({1, 1, 1});
  parts::Show(GetEnemyObjectArray(enemyNo), false);
}

void PVPManager::CheckAssistSkillNotUse() {
  PVPVornMedalManager* panel = SupportMedals();
  if (!panel) return;
  for (const RoguePVP::Character* member : pvpengine().characters->FindInCoverParty(1)) {
    const RogueLib::PVPData& data = member->enemyClass().pvpData;
    // Marks a member of the cover party when its class data has the assist flag set and the use
    // flag not set.
    if (data.IsAssistPvpSkill && !data.IsUsePvpSkill) panel->SetBackUseAssistSkill(member->enemyNo);
  }
}

// --- the over-kill ---

engine::Routine PVPManager::makeOverKillIcon() {
  // The button is still disabled when this routine ends.
  enableSystemButton(false);
  SetOverKillFooter(*this, true);
  std::vector<MedalPlace> chosen;
  for (const auto& [panel, no] : OwnMedals(*this)) {
    const bool fires = std::ranges::count(pvpengine().OverKillNoList, panel->GetEnemyNo(no)) > 0;
    // The medals that do not fire are set as well, which clears an older selection. All are marked
    // in this pass, before the first aura lights up.
    panel->SetSelected(no, fires);
    if (fires) chosen.emplace_back(panel, no);
  }
  for (const MedalPlace& place : chosen) {
    place.first->SetAura(place.second, true);
    SoundManager::PlaySE("equipItem");
    // The auras follow one another at 0.1 s. With three chosen medals the speed changes after 3 x
    // 0.1 + 0.2 = 0.5 s.
    co_await engine::Seconds(0.1f);
  }
  co_await engine::Seconds(0.2f);
  SetSpeedRate(3);
}

void PVPManager::EndOverKillShow() {
  // The open filter is the sign that the show is on. Once it is closed, a further call changes
  // neither the speed nor the auras.
  if (!parts::IsOpen(objOverKillFilter)) return;
  objOverKillFilter->SetActive(false);
  SetSpeedRate(1);
  // The list of chosen medals ended with makeOverKillIcon, so the aura is taken from every medal.
  for (const auto& [panel, no] : OwnMedals(*this)) panel->SetAura(no, false);
}

// Takes back the footer and the selection, which EndOverKillShow leaves as they are.
void PVPManager::resetVornMedal() {
  SetOverKillFooter(*this, false);
  for (const auto& [panel, no] : OwnMedals(*this)) panel->SetSelected(no, false);
}

// --- others ---

engine::Routine PVPManager::makeTrapEffect(int trap_type) {
  const TrapShow* show = ShowOfTrap(trap_type);
  if (!show) co_return;
  // For a teleporting trap the first effect comes at 0.4 s and the second at 0.4 + 0.6 = 1 s.
  for (const auto& step : show->steps) {
    // A step with no wait does not suspend the routine, so its effect follows directly.
    if (step.first > 0) co_await engine::Seconds(step.first);
    if (step.second && m_effectCreator) m_effectCreator->CreateEffectOnEffectRoot(step.second);
  }
  if (show->holds) MessageWait(0.6f);
}

// The target must have a parent, since both are dereferenced.
void PVPManager::MakeAnimation(ObjectRef target) {
  parts::Place(*target, *ObjectRef(target->Parent()), {}, parts::kPlainSize);
}
