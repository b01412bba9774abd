#pragma once

// The vorn box: the one place where vorns are listed and picked. Its mode decides the header, the
// panels around the list, what a tap does and where the back key leads. The merge, the sale and the
// party sets keep what has been picked; other screens borrow the box:
//
//   MonsterManager& box = view::Box();
//   box.onVornSelected = [](view::Vorn picked) { ... };
//   box.SetPvPEquipMode(party);
//   box.PushAsFrame();
//
// Only the rows in sight exist, so a full box costs what an empty one does. A mark is therefore a
// rule, which each cell follows when it comes into sight. The box sends no requests.
//
// A box without `monsterButtonBase` has no list, only the strip of icons (MonsterSellManager.h).

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"
#include "services/widgets/Parts.h"

namespace engine {
class Panel;
class ScrollView;
class Widget;
}  // namespace engine
struct Ability;
class Armament;

class MonsterButtonManager;
class MonsterDetailManager;
class MonsterMergeManager;
class MonsterSellModeManager;
class PanelBeltDialog;
class PoolBehavior;

class MonsterManager : public engine::Component {
 public:
  enum class Mode : int32_t {
    MENU,
    LIST,
    MERGE_BASE,
    MERGE_FEED,
    MERGE_FEED_MULTI,
    SELL,
    EQUIP,
    EQUIP_PVP,
    ARMAMENT_MERGE,
    ADD_ABILITY
  };
  static constexpr int kVornsOfAbilityMerge = 5;

  // --- set in the layout ---
  engine::Ref<MonsterDetailManager> _detailManager;
  engine::Ref<MonsterMergeManager> _mergeManager;
  engine::Ref<MonsterSellModeManager> _sellManager;
  engine::Ref<PanelBeltDialog> panelEquip;
  view::Object panelTopMenu, panelList, panelSell, panelMerge, panelMergeMulti, panelVornOver;
  view::Object panelDetail, panelEquipRemover, sortWidget, numberWidget, modeTabs;
  std::vector<view::Sprite> spriteModeButton;  // list, merge, sale
  view::Object limitBreakModeButtons, panelAbilityUp, panelAbilityAdd;
  view::Label labelSort, labelBox;
  view::Label labelInfo;  // in a list that offers nothing, tells why
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::Panel> uIPanel;
  engine::Ref<engine::Widget> listPlate, listContent, scrollBar;
  view::Object monsterButtonBase;
  float grid_scale = 1;  // of the rows
  engine::Ref<PoolBehavior> AbilityBase, NativeAbilityBase, SealedAbilityBase, BlankAbilityBase;
  view::Object abilityInfoObj;
  view::Label abilityNameLabel, abilityDescLabel, successRateLabel;
  std::vector<view::Sprite> spriteIcon;  // the strip
  std::vector<view::Button> buttonIcon;

  Mode mode = Mode::MENU;
  bool doneInit = false;
  bool is_making = false, is_make_complete = false;  // the rows come one in each frame
  int makedLineNo = -1;                              // the last one that is there
  int monsterBox = 100;                              // cells, the empty ones included
  int limit_cost = 0;  // the most that a vorn may cost in the party modes
  int64_t detail_monster_id = 0;

  // The kind of merge. These outlive the modes.
  bool IsLimitBreakMerge = false, IsCustomSoul = false, IsChangeJewel = false;
  int ChangeJewelNo = 0;

  // For those who borrow the box.
  std::shared_ptr<Armament> mergeBaseArm;
  int multiSelectNum = kVornsOfAbilityMerge;
  std::vector<int64_t> SelectedVornList;
  int64_t SelectAbilityUid = view::kNoVorn;
  view::Vorns pvpEquipedVorns;
  std::function<void(view::Vorn)> onVornSelected;  // none: the player has gone back
  std::function<void(view::Vorn)> onDecide;
  std::function<void()> onClose;

  // --- modes, taps and the way back (MonsterManager.cpp) ---
  void Initialize();
  void PushAsFrame();  // shows the menu over the present frame; a choice or the back key pops it
  void SetTopMenuMode();
  void SetListMode(bool noSound);
  void SetMergeBaseModePowerUp();
  void SetMergeBaseModeLimitBreak();
  void OnPushPowerUpModeButton();
  void OnPushLimitBreakModeButton();
  void SetMergeBaseMode();
  void SetMergeFeedsMode();
  void SetMergeFeedCustomSoulMode();
  void SetMergeFeedChangeJewelMode();
  void SetMergeFeedsMultiMode();
  void SetMergeFeedsMultiModeSelected();
  void DecideFeedsMulti();
  void SetSellMode();
  void SetSellModeSelect();
  void SetEquipMode();
  void SetPvPEquipMode(view::Vorns vorns);
  void SetArmament();
  bool IsListMode() const { return mode == Mode::LIST; }
  bool IsArmamentMergeMode() const { return mode == Mode::ARMAMENT_MERGE; }

  void OpenDetail(int button_no, int64_t uid);  // a tap on a cell, whatever it means in this mode
  void OnBackButton();
  void RecoverySetMode(int64_t uid, bool protect);  // after a vorn was locked or unlocked
  void SetDetailUID(int64_t uid) { detail_monster_id = uid; }

  void clearPanel();
  void ShowPanelMerge();  // in the place of the list
  void ClosePnaelMerge() { parts::Show(panelMerge, false); }
  void updateModeButton();

  // --- the list (MonsterManagerList.cpp) ---
  void UpdateMonsterList(bool is_force);  // sorts it and marks it anew
  void updateBoxNumber();
  void ExpandMonsterButtons();  // these two fit the rows to monsterBox
  void ShrinkMonsterButtons();
  void setListWidget(bool active);
  void setScrollViewRange(bool panel_active, bool resetPosition);
  void ResetMonsterListScrollPoint();
  void ResetMonsterListScrollPointForce();
  void KeepVornsInSight();  // goes to the last ones when those that it showed are gone
  std::string GetSortMode() const;
  std::string GetSortModeString() const;
  void OpenSortDialog();

  // --- the strip (MonsterManagerList.cpp) ---
  void SetMonsterList();                   // fills it with the first vorns
  int64_t VornInStrip(size_t cell) const;  // kNoVorn for a blank one

  // --- marks (MonsterManagerMarks.cpp); each holds until the next RefreshMarks ---
  void RefreshMarks();  // all those of the mode, and no others
  void AvailableFilter(const std::function<bool(view::Vorn)>& predicate);
  void UpdateEquipedMonster(bool selectable);
  void UpdateCurrentEquipedMonster();
  void UpdateCurrentEquipedPvpMonster(const view::Vorns& vorns);
  void UpdateMonsterListCostCheck(int limit);
  void UpdateLimitBreakAvailableMonster();
  void UpdateLimitBreakItemMonster();
  void UpdateLimitBreakMergeFeedsMonster(view::Vorn base);
  void UpdateAbilityUpMonster(std::shared_ptr<Armament> arm);
  void SetSelectedMonsterMark(int no, int64_t uid, bool selectable);
  void UnsetSelectedMonsterMark(int64_t uid);
  void SetBaseMonster(int64_t uid);
  void SetSelectedMonster(int64_t id);
  void UnsetSelectedMonster(int64_t id);

  // --- vorns for an armament's abilities (MonsterManagerAbilities.cpp) ---
  void SetArmamentMergeMode(const view::Vorns& vorns, int num);
  void SetAddAbilityMode();
  void AddArmamentMergeList(int64_t id);
  void DecideUpAbilityVorn();
  void DecideAddAbilityVorn();

  void OnStart() override { Initialize(); }
  void OnLateFrame() override;

  static void Register();

 private:
  using Mark =
      std::function<void(MonsterButtonManager& row, int no)>;  // for a cell that holds a vorn
  struct Row {
    engine::Ref<MonsterButtonManager> cells;
    int shows = -1;  // that row of the list; -1: it is to be filled
  };
  struct Offer {  // what decides which cards can be picked
    Mode mode = Mode::MENU;
    bool breaksLimit = false, isForJewel = false;
    int cost = 0;
    bool operator==(const Offer&) const = default;
  };

  void Enter(Mode next, std::string_view titleCode, std::string_view infoCode,
             const view::Object& bottomPanel = {});
  void OpenJewelChange();
  void GoBackInMerge();
  bool IsForArmament() const { return mode == Mode::ARMAMENT_MERGE || mode == Mode::ADD_ABILITY; }

  void ShowGuide() const;
  size_t RowsNeeded() const;
  void MakeRow();
  void FillRow(Row& row, int index);
  void GoToRow(float row);
  void GoToFirstChoice();    // scrolls to the first card that can be picked
  float RowsPassed() const;  // above the window
  bool ShowsNoVorn() const;
  void AddMark(Mark mark);
  void AddMark(int64_t id, Mark mark);
  void SetPickable(int64_t id, bool isPickable);
  void MarkFeeds();
  void MarkAbilityVorns();

  engine::SceneObject& CreateAbilityInfo(const Ability& ability, int idx, float rate);
  static void UpdateAbilityInfo(engine::SceneObject& row, float rate);
  void MakeAbilityRows();
  std::vector<view::Object> AbilityRows() const { return abilityInfoObjects; }
  std::vector<float> AbilityRates() const;
  void PreviewAbilities();
  void ShowAbilityRates();
  void ShowAbilityOffer();

  std::vector<Row> _monsterButtonManager;
  std::vector<Mark> marks_;
  std::string infoCode_;  // what its guide says without a filter
  Offer lastOffer_;
  std::vector<int64_t> strip_;
  std::vector<view::Object> abilityInfoObjects;
};
