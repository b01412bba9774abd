#pragma once

// The window that tells all about one vorn, in every scene (Vorns/DetailPanel, whose child it is).
// The view mode says where it was opened, and so what it offers and what closing leads to:
//
//   view::Box()._detailManager->Open(vorn, MonsterDetailManager::kOwn);
//
// It changes two things of the account, the lock and the mark of a new vorn, and tells the server
// when it closes.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "engine/stream/Stream.h"
#include "home/vorns/cells/View.h"
#include "masterdata/tables/dungeon/DIRECTION.h"

namespace engine {
class BoxCollider;
class ClipPlayer;
class ParticleEffect;
}  // namespace engine
class EnemyManager;
class GeneralDialogManager;
class SkillScopeGridManager;

class MonsterDetailManager : public engine::Component {
 public:
  enum ViewMode : int {
    kInList,
    kDrawn,
    kInGame,
    kInParty,
    kDiscovered,
    kOwn,
    kOthers,
    kChangingJewel
  };
  static constexpr float monster_scale = 1.76f;
  static constexpr int32_t JewelChangeItemId = 1012;

  // --- set in the layout ---
  view::Label labelName, labelLevel, labelCost, labelExp, labelExpNext, labelSpecies;
  view::Label labelHP, labelAttack, labelDefense, labelPlusHP, labelPlusAttack, labelPlusDefense;
  view::Label labelLuck, labelBrave, labelSerif, labelSpecialText;
  view::Bar barExpNext, barSkillExp;
  view::Label labelVornSkill, labelVornSkillTurn, labelVornSkillLevel, labelVornSkillDscrpt,
      labelVornSkillDscrpt2;
  view::Label labelMonsSkill, labelMonsSkillDscrpt, labelMonsSkillDscrpt2;
  view::Label labelDSkill, labelDSkillTurn, labelDSkillDscrpt, labelDSkillDscrpt2;
  view::Label labelDSoul, labelDSoulDscrpt, labelDSoulDscrpt2, labelMVP;
  view::Object vornSkillHeader, plateDuel, buttonAttrBase;
  view::Button buttonPVP;
  view::Object spriteArrow;  // on that button
  view::Object plateStatus;
  view::Sprite stillIcon;  // in the place of the figure, where none is loaded
  view::Sprite spriteIcon, spriteGachaRarity, spriteButtonProtect, spriteButtonAutoDir;
  std::vector<view::Object> bgObject;           // by view mode
  std::vector<view::Object> effectAuraObjects;  // by rarity, two steps each
  view::Object buttonAbility;
  view::Object generalWindow, labelLoading, buttonDoll, buttonCatalog, buttonLimitBreak,
      widgetJewelIcons;
  engine::Ref<SkillScopeGridManager> scopeGrid;
  engine::Ref<GeneralDialogManager> dialogAttribute, dialogAbility, widgetJewel, widgetCatalog;
  view::Label AbilityNameLabel, AbilityDescLabel, Ability2NameLabel, Ability2DescLabel;
  engine::Ref<MonsterManager> _monsterManager;  // only the window of the vorn box has one
  float animeDurationTime = 3;                  // between two turns of the figure

  view::Vorn vorn;  // the caller's record
  int64_t unique_id = 0;
  int viewMode = kInList;
  bool is_burst = false;     // set before Open: the skills as they are in a burst
  bool is_pvp_info = false;  // stays from one opening to the next
  bool is_active_animation = false;
  bool isLoading = false, isOpening = false;  // it neither opens nor closes meanwhile

  // --- opening (MonsterDetailManager.cpp) ---
  // `onCloseAction` is for kInGame, and stays for later openings.
  void Open(view::Vorn _vorn, int mode, bool is_pvp = false,
            std::function<void()> onCloseAction = {});
  bool IsOpen() const { return isOpen_; }
  view::Vorn ShownVorn() const { return vorn; }
  void SetJewelIcon();
  void ResetDetailStatus();
  void update_protect_button();
  void updatePvpInfo();

  // --- the figure (MonsterDetailManagerFigure.cpp) ---
  view::Object Figure() const;  // none until it has arrived
  void OnEnemyAttack();
  void SetAutoDir();
  void update_autodir_button(RogueLib::DIRECTION direction);
  void OnFrame() override;
  void OnQuit() override;
  void OnDestroy() override;

  // --- buttons and closing (MonsterDetailManagerActions.cpp) ---
  engine::Subject<engine::Unit> closed;
  void CloseWindow();
  void ProtectMonster();
  void OnOpenDetailStatus();
  void OnPVPInfo();
  void OnPVPAttributeInfo();
  void OnJewelInfoButton();
  void OnJewelChangeButton();
  void OnCatalogButton();
  void OnLimitBreakButton();
  void OnDollDispButton();
  void OnAbility();
  void onFinishTweenAlpha();

  static void Register();

 private:
  // A copy for scripts: the window destroys whatever stands in these lists.
  template <auto list>
  std::vector<view::Object> Made() const {
    return this->*list;
  }
  void FindUnassigned();
  void ShowNumbers();
  void ShowSkills();
  void ShowScope(const std::string& skillText);
  void ShowDuelInfo();
  void ShowSurroundings();
  void LoadFigure();
  void TakeFigure(const view::Object& figure);
  void ShowAura();
  static engine::SceneObject& MakeFrom(const view::Object& model, std::vector<view::Object>& made);
  engine::ClipPlayer& PlateClips() const;
  view::Sprite PlateSprite() const;
  // Its anchors keep it as large as the plate.
  engine::Ref<engine::BoxCollider> PlateCollider() const;
  bool IsPlateExpanded() const;
  void ShowLevel();
  void ShowWords();
  void ReportLock();
  bool LeadsIntoBox() const { return _monsterManager && viewMode == kInList; }
  void EndOpening();
  void ReturnToList();
  void ReturnToDraw();

  bool isOpen_ = false;
  bool is_protect_init = false;
  float animeStartTime = 0;
  std::string skill_se_name;
  std::function<void()> closeAction;
  engine::Ref<EnemyManager> enemyObject;
  view::Object effectAura;
  std::vector<view::Object> buttonAttr, itemsJewelIcon, itemsJewel, itemsCatalog;
};
