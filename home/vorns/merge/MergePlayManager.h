#pragma once

#include <map>
#include <string>
#include <string_view>

#include "account/MonsterVorn.h"
#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class UITripleProgressBar;

// Plays a merge that the server has carried out ("Home/Panel(31_MergeAnimeBase)"): the materials
// fly into the base, then level and skill count up. The home scene makes the panel, calls the first
// section in its order and starts the clip; taps hurry it on, and at last destroy it.
class MergePlayManager : public engine::Component {
 public:
  static int GradeOf(float success_rate) {
    return success_rate >= 2 ? 3 : success_rate >= 1.5f ? 2 : 1;
  }

  void SetSuccess(float success_rate);
  void SetBeforeParam(const view::Vorn& before);
  void SetAfterParam(const view::Vorn& after);
  void SetLevel(int base_level, float base_exprate, int achieve_level, float achieve_exprate,
                bool skill_success);
  bool is_jewel_change = false;
  void LoadMonster(int enemy_no);  // wait while IsLoading
  bool IsLoading = false;
  void SetMonster(int base_no, const view::Vorns& mergedVorns);

  // --- set in the layout ---
  view::Object effectRoot, magicCirclePrefab, levelupPrefab, skillLevelupPrefab, feedPrefab;
  view::Object baseMonster, baseMonsterLimitBreak, parameterDialog, spriteSkillSuccess;
  view::Sprite spriteSuccess;
  view::Label labelSuccess, labelName, labelParamLevel, labelParamHP, labelParamAttack,
      labelParamDefense, labelParamExp;
  view::Label labelPlusHP, labelPlusAttack, labelPlusDefense;  // what the new levels bring
  view::Label labelStatusPlusHP, labelStatusPlusAttack, labelStatusPlusDefense, labelLuck;
  view::Label labelVornSkillName, labelVornSkillDesc, labelParamSkillLevel;
  view::Bar expBar;
  engine::Ref<UITripleProgressBar> skillExpBar;
  float feed_init_rad = 340, feed_init_y_rate = 0.44f, feed_init_y_adjust = 14;  // of the ring
  float gaugeAnimeDurationTime = 0.8f;                                           // for one level

  // --- for the clip ---
  bool IsNotSkipTimeScale = false;
  void SetAnimateResultMonster();
  void StartGauge();
  void UpdateLevelToLast();
  void UpdateSkillGauge();
  void MakeLevelupPrefab(const std::string& sp_name);
  void MakeSkillLevelupPrefab();
  void MakeDialogJewelChange();
  void SetSkipTimeScale();
  void ResetSkipTimeScale();
  void MakeMagicPrefab();
  void SetRotateFeed();
  void SetBaseUpStart();
  void SetBaseUpStop();
  void PlayCollision();
  void PlayGachaPlay();
  void PlayResult();

  void Close();  // a tap

  void OnFrame() override;
  void OnDestroy() override;

  static void Register();

 private:
  void makeFeedMonster(int k, int enemy_no, int n);
  void PlaceFigure(int enemy_no, const view::Object& holder, float height, int depth);
  void ShowStats(const MonsterVorn& vorn);
  void ShowBonuses(const MonsterVorn& vorn);
  void CountLevel();
  void CountSkill();
  void FinishSkillCount();
  static engine::SceneObject& Celebrate(const view::Object& model, std::string_view sound);

  MonsterVorn before_, after_;
  std::map<int, view::Object> enemyPrefab;  // hidden; they keep their pictures loaded
  int now_level = 0, achieveLevel = 0, now_skill_level = 0;
  float achieveExprate = 0, now_skill_exp = 0;
  float gaugeAnimeStartTime = 0, gaugeResultValue = 0;
  bool is_gauge_anime = false, is_skill_anime = false, skillSuccess = false;
};
