#pragma once

// This folder has what stands around the field: the parties' medals and gauges, the opening banner
// and the buttons.
//
// PVPVornMedalManager is a row of up to five medals. The same class shows a party in battle, the
// friend's vorns that cover it in the tower, and both of these in the intermission; four switches
// in the layout tell which. Only arming an assist and the rest between stages change the battle.
// Members beyond the medals are not shown, and parts that a medal lacks are passed over.

#include <array>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}
namespace RogueLib {
class EnemyClass;
}
class AssistGaugeManager;
class MonsterDetailManager;
class VornMedalSprite;

class PVPVornMedalManager : public engine::Component {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;
  static constexpr int kMedals = 5;
  static constexpr int kCoverMedals = 3;

  // --- set in the layout ---
  std::vector<engine::Ref<VornMedalSprite>> spriteVorns;  // named "Anything:1" and so on
  int pvpPartyNo = 0;
  bool IsVorn = false;     // full medals, which do not follow the battle
  bool IsSupport = false;  // the party's cover members
  bool IsSword = false;    // slides in for a timed choice
  bool IsIntermission = false;
  engine::Ref<AssistGaugeManager> assistSkillGauge;
  engine::Ref<engine::Label> labelSouls;
  int assist_gauge_max = 0;  // free for scripts
  float durationRecoveryTime = 0.5f;

  // --- filling and drawing (PVPVornMedalManager.cpp) ---
  bool is_ready = false;

  void ResetVorn();  // fills the medals anew, as soon as the parties stand
  engine::Routine setVorn();
  int GetEnemyNo(int mno) const;  // -1 for an empty place
  void UpdateSkillText();
  void UpdateText();
  void UpdateHPGauge();
  void SetDuelSoulText(const std::string& text);
  void DispSoulText(bool is_disp);
  void SetEnchantBurst(int no, const std::string& prop, const std::string& msg);
  void ClearEnchantBurst();

  void OnEnable() override { ResetVorn(); }
  engine::Routine OnStartRoutine() override;
  void OnFrame() override;

  // --- in the tower (PVPVornMedalManagerTower.cpp) ---
  static int GetAssistSkillPower(int skill_turn) { return skill_turn * 100; }
  void SetAssistSkillPower(int pow);
  void ChargeAssistSkillPower(int pow);
  bool CheckAssistSkillAvailable() const;
  void OnSwitchAssistSkill();           // a tap on a medal arms its skill, and takes the points
  void SetBackUseAssistSkill(int eno);  // disarms it, and gives them back
  void CutInSword(float duration);      // in seconds of real time
  void CutOutSword();

  void SetOverKillMode(bool mode) { OverKillMode = mode; }
  void SetSelected(int no, bool select);
  void SetAura(int mno, bool stat);

  bool StartRecoveryHitpoint();                    // whether it has healed anybody
  void UpdateStatusDisp(const std::string& kind);  // "assist", "hp", "attack" or "defense"
  void OpenVornStatus();

  static void Register();

 private:
  // What is remembered of one medal's member.
  struct Slot {
    int enemyNo = -1;
    int skillTurn = -1;  // as last shown
    std::string enemyProp;
    int base_hitpoint = 0, base_attack = 0, base_defense = 0;  // rises are shown against these
    bool is_selected = false;                                  // for the over-kill
    int srcHP = 0, dstHP = 0, maxHP = 0;                       // of the last recovery
  };
  // A medal with the member that it shows now.
  struct Seat {
    int no;
    VornMedalSprite& medal;
    RogueLib::EnemyClass& member;
  };

  VornMedalSprite* Medal(int no) const;
  std::vector<Seat> Seats() const;
  RogueLib::EnemyClass* PressedMember() const;
  void Fill(const Seat& seat);
  void DrawFieldMedal(const Seat& seat);
  void DrawCoverMedal(const Seat& seat);
  void ShowCountdown(const Seat& seat, const std::string& text);
  void ShowCoverCharge(const Seat& seat);
  void DrawAssistGauge(bool silent);
  void CountSwordDown();
  engine::Routine ShowRecovery();

  std::array<Slot, kMedals> slots_;
  engine::RoutineHandle filling_;
  ObjectRef cutinSoulOn;
  std::vector<ObjectRef> cutins;
  int offset_no = 0;  // the cut-ins' labels are stacked
  engine::Ref<MonsterDetailManager> _detailManager;
  bool OverKillMode = false;
  bool is_disp_sword = false;
  double startDispTime = 0;
  float durationDispTime = 3;
  engine::Ref<engine::Label> labelSecond;
  float startRecoveryTime = 0;
};
