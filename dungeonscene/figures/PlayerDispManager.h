#pragma once

// The hero in a dungeon: his body with weapon and shield, the three vorns that strike with him, and
// the markers and buttons that stand around him. He stays in the middle; the map moves.
//
// Every operation returns at once. A `no_wait` above 0 keeps IsAnimation from reporting the motion.

#include <array>
#include <string>
#include <vector>

#include "dungeon/core/damage/DamageInfo.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/scene/Singletons.h"

class PlayerDispManager : public ScnSingleton<PlayerDispManager> {
 public:
  using DIRECTION = RogueLib::DIRECTION;
  using ObjectRef = engine::Ref<engine::SceneObject>;

  engine::Ref<engine::Sprite> _spritePlayer, _spriteSword, _spriteShield;
  std::string name_prefix = "player";
  int monsterStatus = 0;  // above 0 he has another form, without equipment or damage numbers

  // One entry for each frame of a motion, for a hero who looks south.
  std::vector<std::string> attackAnimeName;  // without the prefix
  std::vector<float> attackAnimeDistance;
  std::vector<std::string> swingAnimeName, arrowAnimeName;

  ObjectRef effectSweat, effectConfuse, spriteSkipIcon, spriteVornGet;
  ObjectRef spriteSquare, spriteDirectionArrow, objChangeDirArrow, objNanameArrow, buttonAutoMove;
  ObjectRef flyingBraveCharge, gearLock;  // for the brave chain, which shows them itself
  // Templates.
  ObjectRef effectHitPrefab, effectAttackPrefab, effectDamage, effectDamageMiss,
      effectCriticalDamage;

  std::array<engine::Ref<EnemyManager>, 3> _enemyManager;  // the vorns' figures
  int BurstAttackInterval = 12;                            // frames between their strikes

  // Several may be set; the first of them in this order is the one that moves.
  bool is_dead = false, is_fadein = true, is_slash = false;
  bool is_damage = false, is_attack = false, is_sleep = false, is_read = false, is_drink = false;
  bool is_swing = false, is_arrow = false, is_warp = false, is_throw = false, is_get = false;
  bool is_slip = false;
  bool is_make_hit = false;  // a spark is due in front of him

  // --- the figure (PlayerDispManager.cpp) ---
  void UpdateArmament();
  void SetEquip(int sword, int shield);  // image ids; 0 is none, below 0 leaves it as it is
  void SetDirection(DIRECTION direction);
  DIRECTION GetDirection() const { return playerDirection; }

  bool IsAnimation() const;  // the scene shows nothing else meanwhile
  bool IsDamage() const { return is_damage; }
  bool IsWarp() const { return is_warp; }
  int WarpBeforeX() const { return warpBeforeX; }
  int WarpBeforeY() const { return warpBeforeY; }

  // --- motions (PlayerDispManagerMotions.cpp) ---
  void SetFadeIn();
  void SetCutIn();  // he is there at once
  void SetFall();
  void SetSleep(float wait = 0);
  void SetRead(int no_wait = 0);
  void SetDrink(int no_wait = 0);
  void SetSwing(int no_wait = 0);
  void SetArrow(int no_wait = 0);
  void SetThrow(int no_wait = 0);
  void SetSlash(int no_wait = 0);
  void SetSlip(int no_wait = 0);
  void SetDamegeMotion(int no_wait = 0);
  // He holds that icon up, for `duration` tenths of a second.
  void SetGet(const std::string& chipName, int backlight, int duration, int no_wait = 0);
  void SetWarp(int x, int y);
  void SetWarpOut() { SetWarp(-1, -1); }
  void EndWarp();
  void SetDead(int no_wait = 0);
  void UnsetDead();

  // --- fighting (PlayerDispManagerFight.cpp) ---
  // The vorns in the first `burst_count` slots join in when they are bursting.
  void SetAttack(bool is_effect, bool suburi, int burst_count, int no_wait = 0);
  void SetAttackLua(int effect, int suburi, int burst_count, int no_wait) {
    SetAttack(effect > 0, suburi > 0, burst_count, no_wait);
  }
  void UpdateBurstInterval();                // to what the player has chosen
  void SetDamage(int damage, int critical);  // below 0: a miss
  void SetDamage(const RogueLib::DamageInfo& damage, int critical);
  void loadVornMonster();
  void loadMonster(int slot);          // again after the slot has changed
  EnemyManager* VornFigure(int slot);  // of the vorn that is there now; none while it loads
  void SetVornAttack(int slot);        // -1: the one whose skill is being used
  void ShowVornsJoy();                 // they come out beside him, and go where he goes

  // --- around him (PlayerDispManagerMarkers.cpp) ---
  void UpdateStatusIcon(const Json* json = nullptr);
  void SetConfuse() { effectConfuse->SetActive(true); }
  void UnsetConfuse() { effectConfuse->SetActive(false); }
  void SetSweat();
  void UnsetSweat();

  void SetBrave(bool val);
  void AttackSquarePlayer();
  void SkillSquarePlayer() { PlayOnSquare("Animation(PlayerCursorBraveSkill)"); }
  void ZoneSoulSquarePlayer() { PlayOnSquare("Animation(PlayerCursorZoneSoul)"); }

  bool CheckAutoMoveAvailable();
  void SetAutoMoveButton(bool isShown) { buttonAutoMove->SetActive(isShown); }
  void SetArrowDirection(int index);  // eighths of a turn, counter-clockwise from the south
  void SetChangeDirectionMode(bool isOn);
  void SetDranButton(bool is_attack_button);
  void SetNanameLock(bool isShown) { objNanameArrow->SetActive(isShown); }
  void SetActiveMonster();  // for buttons whose names end in 1, 2 and 3
  void OnActiveSkill(int number);

  void OnAwake() override;
  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  static constexpr float kWalkStep = 0.4f;
  static constexpr engine::Vector3 kRestPosition{0, 40, 0};

  struct Piece {
    int imageId = -1;
    int depth;
  };

  void Dress(Piece& piece, engine::Sprite& sprite, int imageId);
  bool IsDragon() const { return name_prefix.find("dragon") != std::string::npos; }
  void UpdateEquipment();
  void showEquipment();
  void hiddenEquipment();
  void ShowBody(const std::string& pose);
  void ShowNumbered(const std::string& stem) { ShowBody(stem + std::to_string(animNo + 1)); }
  void Restore();
  void RestoreWithNewStep();
  void BeginSteps(float seconds);
  bool TakeStep();
  void SetWaitedFor(int no_wait) { is_no_anim_wait = no_wait > 0; }

  void Turn();

  bool StepMotion();
  void StepWalk();
  void StepDead();
  void StepFadeIn();
  void EndFadeIn();
  void StepSlash();
  void StepDamage();
  void StepAttack();
  void StepSleep();
  void StepRead() { StepUse(is_read, "player_read_"); }
  void StepDrink() { StepUse(is_drink, "player_drink_"); }
  void StepSwing();
  void StepArrow();
  void StepWarp();
  void StepThrow();
  void StepGet();
  void StepSlip();
  void BeginUse(bool& flag, const std::string& stem, int no_wait);
  void StepUse(bool& flag, const std::string& stem);
  void BeginSequence(bool& flag, float& startTime, int no_wait);
  bool StepSequence(float startTime, const std::string& prefix,
                    const std::vector<std::string>& poses, std::string& last);  // false: it is over
  void ShowSpin(int counter);
  void ShowDamagePose(int frame);
  void UnsetSleep();

  void JoinAttack(int slot);
  void TakeVornFigure(int slot, int number, const engine::SceneObject& original);
  void ShowJoy(int slot, engine::Vector3 place);
  void ShowVorns(bool isShown);
  void MakeHitEffect();

  void UpdateSkipIcon();
  void UpdateSweat();
  void ShowSquare(bool isShown);
  void PlayOnSquare(std::string_view clip);

  engine::Ref<StatusIconManager> iconManager;
  Piece sword_{.depth = 11}, shield_{.depth = 12};
  bool isEquipmentShown_ = true;

  DIRECTION playerDirection = DIRECTION::NONE;  // what he shows
  DIRECTION setDirection = DIRECTION::SOUTH;
  std::string animName = "player_move_BC_";
  int animNo = 0;
  float animStartTime = 0;
  float animDurationTime = kWalkStep;

  bool is_no_anim_wait = false;
  bool is_suburi = false;
  float attackStart_ = 0, swingStart_ = 0, arrowStart_ = 0, throwStart_ = 0;
  // The last pose of each sequence, without its direction. It is not shown twice running.
  std::string playerAttackAnimName, playerSwingAnimName, playerArrowAnimName, playerThrowAnimName;
  int attackAnimeCountMax = 0;
  float anime_damage_start_time = 0, anime_slash_start_time = 0;
  int useSteps_ = 0, anime_get_counter = 0, anime_warp_counter = 0, anime_fadein_counter = 0;
  int warpBeforeX = 0, warpBeforeY = 0;
  int saveDisp = 0;  // the body's depth before a warp
  bool is_invisible = false;
  bool isShowSquare = false;
};

// Marks the stars around a confused hero.
class PlayerEffectConfuse : public engine::Component {};
