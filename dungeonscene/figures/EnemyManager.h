#pragma once

// This folder has the figures on the map: the hero (PlayerDispManager), monsters and vorns
// (EnemyManager), and a boss that is too large for a sprite (BOSSPanel). They show what the scene's
// controller tells them and decide nothing.
//
// EnemyManager is ONE monster's figure, also in party battles, beside the hero and in menus. The
// roster of a floor's enemies is RogueLib::EnemyManager.

#include <functional>
#include <memory>
#include <string>

#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/grid/POINT.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/JsonFwd.h"

namespace engine {
class Tween;
}
namespace Master {
class EnemyAnim;
}
namespace RogueLib {
class EnemyClass;
}
class PVPTeamIconManager;
class StatusIconManager;

class EnemyManager : public engine::Component {
 public:
  using DIRECTION = RogueLib::DIRECTION;
  using ObjectRef = engine::Ref<engine::SceneObject>;

  static inline ObjectRef EnemyTemplate;
  static void LoadTemplate();  // ahead of time; LoadAsync does it when nobody has
  // Calls back, at once or later, with a new figure of scale 0 and without a parent. Figure 1
  // stands in for a missing one. Nothing arrives once the scene has been left.
  static void LoadAsync(int no, std::function<void(ObjectRef)> callback);

  int _enemyNo = 0;
  engine::Ref<engine::Sprite> _spriteEnemy;
  float heightOffset = 0;
  ObjectRef hitPrefab, criticalPrefab, effectDamage, effectDamageMiss, effectVornDrop;
  ObjectRef effectDefeat;
  ObjectRef dummySprite;  // shown in its place while it is disguised
  ObjectRef cursor;
  bool is_cursor = true;
  bool isStan = false;      // it neither turns nor flinches
  bool isDirFixed = false;  // it does not turn
  bool isDropVorn = false, isPlusValue = false;
  int haveVornNo = 0;
  int prefabNo = 0;
  int enemyObjectArrayIdx = 0;
  int pvp_team_no = 0;
  int demo_last_hp = 0;  // what its bar shows
  engine::Vector3 enemyScale{1, 1, 1};

  bool is_attack = false, is_special = false;
  bool is_hit = false, is_hit_wait = false;
  bool is_ghost = false, is_dead = false;
  bool is_stop = false, is_home_mode = false;

  // --- standing and walking (EnemyManager.cpp) ---
  void SetDirection(DIRECTION dir, bool is_force = false);
  DIRECTION GetDirection() const { return _enemyDirection; }
  void Move(engine::Vector3 fromPosition, engine::Vector3 toPosition, DIRECTION toDirection);
  void MoveEnd() {}
  void ClearSpriteName() { _spriteEnemy->SetSpriteName(""); }

  // A swing in place does not leap. One that stands by fades in, leaps twice as far and fades out.
  void SetAttack(bool suburi = false, int wait_frame = 0, bool stand = false);
  bool SetSpecial();  // false when it has no such pictures
  bool IsDemo() const { return is_attack || is_special || is_hit; }

  void SetDepth(int depth);  // with its status icon
  void SetPriority(int prio) { _spriteEnemy->SetDepth(prio); }
  void SetHidden();
  bool SetVisible();  // false when only its disguise shows
  void SetHomeMode();
  void SetPauseImage(int prio);
  void SetStop(bool stop) { is_stop = stop; }
  void SetCursor(int prop, bool is_boss);  // by element
  void SetEnemyScale(engine::Vector3 scale);
  void SetEnemyObjectArrayIdx(int idx) { enemyObjectArrayIdx = idx; }
  float GetAdjustHeight() const { return heightOffset; }
  std::string GetBottomLeftSpriteName() const { return "move_BL_1"; }
  std::string GetAttackBottomLeftSpriteName(int no) const {
    return "attack_BL_" + std::to_string(no);
  }

  // In a dungeon: from these counters, or without them from the enemy's record.
  void UpdateStatusIcon(const Json* json = nullptr);

  // --- in a party battle ---
  void UpdateStatusIcon(const RogueLib::EnemyClass& enemyObject);
  void SetEnemyTeamNo(int team_no);
  void HideTeamIcon();
  PVPTeamIconManager* GetTeamIconManager() const;
  int GetDemoLastHp() const { return demo_last_hp; }

  // --- being struck, and leaving (EnemyManagerHits.cpp) ---
  // A damage below 0 is a miss. The hit lands 0.23 s after `wait_frame` frames; below 0, at once.
  void SetHit(const std::string& hitEffectName, int damage, bool is_critical, int wait_frame);
  void SetHit(const std::string& hitEffectName, const RogueLib::DamageInfo& damage,
              bool is_critical, int wait_frame);
  void SetHit2(const std::string& hitEffectName, RogueLib::POINT point,
               const RogueLib::DamageInfo& damage, bool is_critical, int wait_frame);
  void SetDead();
  void SetGhost();
  bool IsDemoDead() const { return false; }  // nobody waits for a death
  void SetWarp(const RogueLib::EnemyClass* edata, RogueLib::POINT from, RogueLib::POINT to,
               bool is_same_room);

  void OnAwake() override;
  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  struct Hit;

  const Master::EnemyAnim& anim();
  bool CanTurn() const { return !is_attack && !is_special && !isStan && !isDirFixed; }
  void ShowPose(const std::string& southPose, const std::string& lastResort);
  void ShowMovePicture();
  engine::Tween& Slide(engine::Vector3 from, engine::Vector3 to);
  void StepIdle();
  void StepAttack();
  void StepSpecial(bool is_loop);

  RogueLib::EnemyClass* Record() const;
  void ShowHitOnBars(const RogueLib::EnemyClass& record, int damage);
  void ShowHitPoint(int hitPoint, int maxHitPoint);
  void ShowDamagePicture();
  void LandHit(const Hit& hit);
  void StepHit();
  void StepGhost();
  void StepDeath();

  std::shared_ptr<Master::EnemyAnim> _anim;
  engine::Ref<StatusIconManager> iconManager;
  engine::Ref<PVPTeamIconManager> teamIconManager;

  DIRECTION _enemyDirection = DIRECTION::NONE;  // what the pictures show
  DIRECTION _setDirection = DIRECTION::NONE;
  int _enemyAnimNo = 0;
  float _enemyAnimStartTime = 0;
  bool is_suburi = false, is_stand = false;
  std::string shownPose_;  // of the running attack or special motion
  float attack_anime_start_time = 0;
  float special_anime_start_time = 0;
  float hit_anime_start_time = 0;
  float dead_anime_start_time = 0;  // or of its time as a ghost
  int raisedHitPoint_ = 0;          // the most that it has had above its maximum
  int waitingHits_ = 0;
};
