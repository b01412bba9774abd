/*
 * Shows a monster being struck, dying, lingering as a ghost and warping. Both SetHit overloads end
 * in SetHit2, which moves the bars and places the effect at once but can put the blow itself off
 * until LandHit. LandHit starts the flinch, and StepHit ends it, either with the walking picture
 * or, for a dead monster, by starting the death motion afresh. The Step methods work from stored
 * start times instead of counting calls. Death and ghost share one such time, which SetDead and
 * SetGhost each set anew.
 */
#include <algorithm>

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/DamageNumbers.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PartyGaugePort.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/frame/Beats.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tween.h"
#include "foundation/Configure.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/TavrolinUtil.h"
#include "partybattle/battle/PVPEngine.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

using RogueLib::DamageInfo;

// Holds the damage by value, because the reference given to SetHit2 may be gone by the time a
// delayed blow lands.
struct EnemyManager::Hit {
  DamageInfo damage;
  bool isCritical;
  int waitFrames;
};

namespace {

constexpr float kBlowSeconds = 0.23f;  // from the start of an attack until it lands
constexpr int kFlinchFrames = 15;
constexpr int kDyingFrames = 15;
constexpr float kNumberRise = 80;
constexpr engine::Vector3 kWarpHeight{0, 1136, 0};

bool IsInDungeon() { return TavrolinUtil::GetSceneName() == scenes::kDungeon; }

// Each vorn of a burst strikes a note of its own.
std::string SoundOfHit(const DamageInfo& damage, int waitFrames, const GameManager& game) {
  if (damage.IsAmplifiedByAttribute)
    return std::string(Configure::Get("TkkouSound", "criticalHit"));
  const int interval = game._playerManager ? game._playerManager->BurstAttackInterval : 0;
  // With an interval of 12, a wait of 24 frames is strike 2 and plays "damage2". Waits of 0 to 11
  // give strike 0 and 48 gives strike 4; both fall back to "monsterDamage", as does an interval of
  // 0, which must not be divided by.
  const int strike = interval > 0 ? waitFrames / interval : 0;
  return strike >= 1 && strike <= 3 ? "damage" + std::to_string(strike) : "monsterDamage";
}

// Level 1 goes up to 13000, level 2 from 13001 to 15000, and level 3 starts at 15001.
int VornLevelOf(int cardId) { return cardId > 15000 ? 3 : cardId < 13001 ? 1 : 2; }

}  // namespace

// Callers must be ready for null: at home and outside a battle there is no roster to ask.
RogueLib::EnemyClass* EnemyManager::Record() const {
  if (is_home_mode || !RogueLib::Battle::HasCurrent()) return nullptr;
  return run::Roster().Find(enemyObjectArrayIdx);
}

// --- hits ---

void EnemyManager::SetHit(const std::string& hitEffectName, int damage, bool is_critical,
                          int wait_frame) {
  SetHit(hitEffectName, DamageInfo(static_cast<float>(damage)), is_critical, wait_frame);
}

void EnemyManager::SetHit(const std::string& hitEffectName, const DamageInfo& damage,
                          bool is_critical, int wait_frame) {
  // The empty point makes SetHit2 place the effect where the figure stands.
  SetHit2(hitEffectName, {}, damage, is_critical, wait_frame);
}

void EnemyManager::SetHit2(const std::string& hitEffectName, RogueLib::POINT point,
                           const DamageInfo& damage, bool is_critical, int wait_frame) {
  // A miss ends here, so it moves no bar, starts no flinch and is not counted as a waiting hit.
  if (damage.Num() < 0) return ShowMiss(Owner(), *effectDamage, *effectDamageMiss);
  const RogueLib::EnemyClass* record = Record();
  if (record) ShowHitOnBars(*record, damage.Num());

  GameEffectCreator* effects = GameEffectCreator::Instance();
  if (effects && !hitEffectName.empty() && IsInDungeon()) {
    // The record of one that this very hit has killed may have been cleared.
    const engine::Vector3 place = point.IsZero() ? Owner().LocalPosition() : PlaceOfCell(point);
    // The effect hangs on the map and not on the figure, so it stays in place when the figure
    // moves or is switched off.
    effects->CreateEffectOnParent(hitEffectName, effects->m_mapRootObject, place, {1, 1, 1});
  }

  const Hit hit{damage, is_critical, wait_frame};
  if (wait_frame < 0) return LandHit(hit);
  // Several hits can be under way at once, hence a count. After two calls it is 2; the first
  // landing leaves 1 and is_hit_wait stays true, the second leaves 0 and clears it. A hit with a
  // negative wait has landed above without touching the count.
  ++waitingHits_;
  is_hit_wait = true;
  const float rate = GameManagerParam::Instance().Speed("TimeWait.Game.HitAnimeWaitRate");
  // The rate stretches the whole delay, the 0.23 s of the blow as well as the frames before it.
  engine::Schedule::Call(Owner(), (engine::Beats::Seconds(wait_frame) + kBlowSeconds) * rate,
                         [this, hit] {
                           is_hit_wait = --waitingHits_ > 0;
                           LandHit(hit);
                         });
}

void EnemyManager::ShowHitOnBars(const RogueLib::EnemyClass& record, int damage) {
  // Counts down from what the bar shows, so that hits in quick succession add up on screen.
  if (teamIconManager) ShowHitPoint(demo_last_hp - damage, record.maxHitPoint);
  PartyGaugePort* scene = Port<PartyGaugePort>::Find();
  if (!scene || !RogueLib::PVPEngine::HasInstance()) return;
  const RogueLib::PVPEngine& battle = RogueLib::PVPEngine::Instance();
  // The parts of a split boss count as the boss itself, both for finding the party and for leaving
  // its own share out of the total below.
  const int enemyNo = record.IsSplitChild() ? scene->BossEnemyNo() : record.enemyNo;
  if (RoguePVP::Party* party = battle.partys->Get1(battle.PartyNo(enemyNo))) {
    scene->ShowPartyHitPoint(party->partyNo,
                             party->GetTotalHitPointNowExclude(enemyNo) + demo_last_hp);
  }
}

// The flinch time runs even for a monster with isStan, which merely keeps its picture. Without a
// GameManager the picture is all there is; at home there are sound and sparks but no number.
void EnemyManager::LandHit(const Hit& hit) {
  is_hit = true;
  hit_anime_start_time = engine::Clock::Time();
  if (!isStan) ShowDamagePicture();

  const GameManager* game = GameManager::Instance();
  if (!game) return;
  SoundManager::PlaySE(SoundOfHit(hit.damage, hit.waitFrames, *game));
  if (GameEffectCreator* effects = GameEffectCreator::Instance()) {
    const float size = Port<PartyGaugePort>::Get().IsSoloDuelPlay() ? 1.2f : 0.7f;
    effects->CreateEffectOnParent("Effect196_NewEffectHit", &Owner(), {size, size, 1});
    if (hit.isCritical) effects->CreateEffectOnParent("09_EffectCriticalHit", &Owner());
  }
  if (is_home_mode) return;
  const DamageInfo& damage = hit.damage;
  // The last argument is true for an attribute bonus, whatever else applies. An overkill alone
  // also makes it true, but an overkill with an element bonus does not.
  ShowDamageNumber(
      Owner(), *effectDamage, damage, kNumberRise,
      damage.IsAmplifiedByAttribute || (damage.IsOverKill && !damage.IsAmplifiedByElement));
}

void EnemyManager::ShowDamagePicture() {
  _spriteEnemy->SetSpriteName("damage");
  // The sprite no longer shows the pose remembered for a running motion, so that memory has to go
  // too.
  shownPose_.clear();
}

void EnemyManager::StepHit() {
  // 15 frames are half a second. Another hit landing meanwhile sets the start time again and so
  // prolongs the flinch.
  if (!is_hit || MotionFramesSince(hit_anime_start_time) < kFlinchFrames) return;
  is_hit = false;
  if (is_dead) {
    dead_anime_start_time = engine::Clock::Time();  // a late hit has held its death up
  } else if (!isStan) {
    ShowMovePicture();
  }
}

// --- death ---

void EnemyManager::SetDead() {
  // StepGhost may have left the figure at 1.1 times its size.
  if (is_ghost) Owner().SetLocalScale(enemyScale);
  // Ends a running flinch. If StepHit later finds both is_hit and is_dead set, the hit has landed
  // after this call.
  is_ghost = is_hit = false;
  is_dead = true;
  dead_anime_start_time = engine::Clock::Time();
  ShowDamagePicture();
  cursor->SetActive(false);
}

// Only the monster blinks: the number of the last blow stays readable.
void EnemyManager::StepDeath() {
  const int frame = MotionFramesSince(dead_anime_start_time);
  if (frame < kDyingFrames) {
    // Two frames hidden, two shown: frames 0 and 1 give size 0, 2 and 3 give 1, and so on up to
    // frame 14, which is shown.
    const float size = frame / 2 % 2 == 0 ? 0.0f : 1.0f;
    return _spriteEnemy->Owner().SetLocalScale({size, size, 1});
  }
  GameEffectCreator* effects = is_home_mode ? nullptr : GameEffectCreator::Instance();
  // A monster whose sprite is switched off leaves no defeat effect, but it can still drop its vorn
  // below.
  if (effects && effectDefeat && _spriteEnemy->Owner().IsActive()) {
    parts::Place(*effectDefeat, *effects->m_mapRootObject, Owner().LocalPosition(),
                 parts::kPlainSize);
  }
  if (effects && isDropVorn) effects->MakeDropVorn(Owner(), VornLevelOf(haveVornNo), isPlusValue);
  // Cleared so that the same drop is not made twice if this figure dies again.
  isDropVorn = false;
  // A slow screen can skip from a hidden frame straight past the end, so the size is put back
  // before the figure is switched off.
  _spriteEnemy->Owner().SetLocalScale({1, 1, 1});
  Owner().SetActive(false);
}

void EnemyManager::SetGhost() {
  is_ghost = true;
  dead_anime_start_time = engine::Clock::Time();
  ShowDamagePicture();
}

void EnemyManager::StepGhost() {
  // Set again on each call, because the end of a flinch in StepHit puts the walking picture back.
  ShowDamagePicture();
  const float size = MotionFramesSince(dead_anime_start_time) / 2 % 2 == 0 ? 1 : 1.1f;
  // Starts from enemyScale and not from the present scale, or the pulse would grow with every
  // beat. The size is 1 for two frames, then 1.1 for two.
  Owner().SetLocalScale({enemyScale.x * size, enemyScale.y * size, 1});
}

// --- warping ---

void EnemyManager::SetWarp(const RogueLib::EnemyClass*, RogueLib::POINT, RogueLib::POINT to,
                           bool is_same_room) {
  // The figure leaves upward, and after 0.4 s it comes down on the new cell. The goal is worked
  // out now and kept for the delayed call.
  Slide(Owner().LocalPosition(), Owner().LocalPosition() + kWarpHeight);
  engine::Schedule::Call(Owner(), 0.4f, [this, goal = PlaceOfCell(to), is_same_room] {
    engine::Tween& fall = Slide(goal + kWarpHeight, goal);
    if (is_same_room) return;
    // A monster that goes to another room has no fall to show: the slide is ended at once, then
    // the figure is hidden.
    fall.Finish();
    SetHidden();
  });
}
