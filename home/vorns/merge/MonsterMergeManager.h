#pragma once

// Merging vorns into a base: for experience, to break its limit, or to change one of its jewels.
// The vorn box says which of these it is and does the picking. This class keeps what has been
// picked, shows what would come of it and sends it; MergePlayManager plays the result.

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "foundation/json/JsonFwd.h"
#include "home/vorns/cells/View.h"

class UITripleProgressBar;

class MonsterMergeManager : public engine::Component {
 public:
  static constexpr size_t kSlots = 5;

  // --- set in the layout ---
  view::Button mergeStart;
  view::Sprite spriteBaseMonster, limitChangeJewelCover;
  std::vector<view::Sprite> spriteFeedsMonsters;  // each on the button of its slot
  view::Label labelName, labelHP, labelAttack, labelDefense, labelPlusHP, labelPlusAttack,
      labelPlusDefense;
  view::Label labelLuck, labelLevel, labelNextExp;
  view::Bar barExpNext;
  view::Label labelVornSkillName, labelVornSkillTurn, labelVornSkillLevel, labelVornSkillDscrpt;
  engine::Ref<UITripleProgressBar> barSkillExp;
  view::Label labelGold, labelExp, labelMultiGold, labelMultiExp, labelMultiSelectNum;
  view::Object monsterFeeds,
      limitBreakFeedCover;  // hold the slots, and the covers of all but the first
  view::Object buttonMultiAddFeeds, plateSkill, plateJewel;
  view::Object labelNoToppabo, labelNoSameCardId, labelNoGold, labelNeedPair, labelSoulStays,
      labelNeedJuelbow, labelNeedJuelbow2;

  int64_t targetBaseMonster = view::kNoVorn;
  // Above 0: the base that the panel first wakes with, and that of a jewel change while it lasts.
  int64_t auto_base_uid = 0;

  // --- the choice (MonsterMergeManager.cpp) ---
  void OnAwake() override;
  void Reset();
  void DecideBaseMonsterByUID(int64_t id);
  void DecideChangeEquipedJewel(int n);
  void OpenFeedsSelectPanel();  // a tap on a slot
  void OpenFeedsSelectPanelMulti();
  void DecideFeedMonsterByUID(int64_t id);
  void Remove(int64_t id);
  void SetFeedsNo(int n) { targetFeedsNo = n; }
  void SetAddMode(int n) { feedsAddMode = n; }
  void OpenPanel();
  void BackSelectBaseMonster();
  void SetNowMark(int64_t id) const;
  void SetNowFeedMark(bool selectable) const;
  view::Vorn GetBaseMonsterVorn() const;
  int32_t GetBaseMonsterCardId() const;

  // --- the preview (MonsterMergeManagerPreview.cpp) ---
  void updateGoldExp();
  void OnEnable() override { updateGoldExp(); }

  // --- the request (MonsterMergeManagerRequest.cpp) ---
  void StartMonsterMerge();

  static void Register();

 private:
  struct Refusal {
    std::string_view titleCode, bodyCode;  // empty: there is none
  };

  view::Vorns Feeds() const;  // one for each slot
  view::Vorns SpareVorns() const;
  void TakeFixedMaterials();
  void ShowSlots();

  void ShowSums(int32_t cost, int32_t exp, int count);
  void ShowBase(const MonsterVorn& base);
  void ShowLevel(const MonsterVorn& base, int32_t exp);
  void ShowSkill(const MonsterVorn& base, int32_t skillExp);
  bool CheckLimitBreak(const MonsterVorn& base);  // and tells what it lacks

  Refusal FindRefusal(const MonsterVorn& base) const;
  void TakeResult(const Json& answer, const view::Vorn& before, bool isTutorial);

  std::vector<int64_t> targetFeedsMonsters = std::vector(kSlots, view::kNoVorn);
  int targetFeedsNo = -1;
  int selectNum = 0;
  int feedsAddMode = 0;        // 0: a tap fills slot targetFeedsNo; 1: it adds or takes away
  size_t openSlots_ = kSlots;  // that the player fills; the cards of a limit break follow them
  view::Vorns fixedCards_;
};
