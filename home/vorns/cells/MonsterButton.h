#pragma once

#include <cstdint>
#include <string>

#include "engine/object/Component.h"
#include "home/vorns/cells/LongPress.h"
#include "home/vorns/cells/View.h"
#include "services/widgets/Parts.h"

class Armament;

// One cell of the vorn box (Vorns/Cell). SetMonster fills it afresh; the marks only add to that.
class MonsterButton : public engine::Component {
 public:
  static constexpr int64_t life_recovery_time = 600;
  static constexpr int32_t maxLevelNumber = 9999;  // as paramLevel: it can grow no more

  view::Sprite spriteMonster, spriteMonsterBack, spriteProtect;
  view::Sprite spriteMonsterCircle;  // of an empty cell
  view::Sprite spriteVorn;           // it is new
  view::Sprite spriteMark;
  view::Sprite spritePlus;  // its rarity
  view::Sprite spriteEquip, spritePVPEquip, spriteAttribute;
  view::Label labelLevel, labelPlus, labelSpecial;

  int button_no = 0;  // its place in the list
  int64_t deadAtSecond = 0, lastDispRecoverTime = 0;
  view::Vorn Vorn;  // none in an empty cell

  // With `notButton` it is only a picture.
  void SetMonster(int no, view::Vorn vorn, bool notButton, bool isNew);
  void ClearMonster();

  // The number below the icon.
  void SetParamLevel();
  void SetParamCost() { parts::SetNumber(labelLevel, paramCost); }
  void SetParamAttack() { parts::SetNumber(labelLevel, paramAttack); }
  void SetParamDefense() { parts::SetNumber(labelLevel, paramDefense); }
  void SetParamRarity() { parts::SetNumber(labelLevel, paramRarity); }
  void SetParamHp() { parts::SetNumber(labelLevel, paramHp); }
  void SetParamPlus() { parts::SetNumber(labelLevel, paramPlus); }
  void SetParamGold() { parts::SetNumber(labelLevel, paramGold); }
  void SetParamLimitBreak() { parts::SetNumber(labelLevel, paramLimitBreak); }

  void SetEnable() { SetUsable(true); }
  void SetDisable() { SetUsable(false); }
  bool IsUsable() const;
  void KeepOnlyIf(bool usable);  // never enables it
  void SetSelected(int mark_no, bool selectable);
  void UnsetSelected();
  void SetCostOver() { SetMark("icon_costover", false); }
  void SetBaseMonster(bool is_main) { SetMark(is_main ? "icon_main" : "icon_base", false); }
  void SetEquip() { parts::Show(spriteEquip, true); }
  void SetPVPEquip() { parts::Show(spritePVPEquip, true); }
  void SetBusy();
  void SetBusyPVP() { SetEquip(); }
  void SetPVPBusy();
  void SetProtect();
  void SetAttribute() { view::SetTypeMark(spriteAttribute, "vorn_icon_", Vorn); }
  void SetLimitBreakAvailable();
  void SetLimitBreakFeeds(const MonsterVorn& target_vorn);
  void SetLimitBreakItem();
  void SetAbilityUpMark(const Armament& base_anim);

  std::string make_recovery_text();

  void OnClick();
  void OnFrame() override;

  static void Register();

 private:
  void TakeParams(const MonsterVorn& vorn);
  void SetUsable(bool usable);
  void SetMark(const std::string& name, bool usable);
  void SetSpecial(const std::string& text, bool isRising);

  bool isNotButton = false;
  int32_t paramLevel = 1, paramCost = 0, paramAttack = 0, paramDefense = 0, paramRarity = 0;
  int32_t paramHp = 0, paramGold = 0, paramPlus = 0, paramLimitBreak = 0;
  LongPress press_;
};
