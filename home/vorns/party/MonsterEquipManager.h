#pragma once

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class MonsterEquipManagerVorn;
class MonsterSwordManager;

// One party set, which it changes in place in the account.
class MonsterEquipManager : public engine::Component {
 public:
  // What the slots bring, and all of them together. Slots count from 1; other numbers are empty.
  class VornSet {
   public:
    struct Value {
      int32_t cost = 0, brave = 0, maxhp = 0, attack = 0, defense = 0;
    };

    std::vector<Value> vorns;
    int32_t totalCost = 0, totalBrave = 0, adjustMaxHP = 0, adjustAttack = 0, adjustDefense = 0;

    void Set(int no, int32_t cost, int32_t brave, int32_t maxhp, int32_t attack, int32_t defense);
    void Clear(int no) { Set(no, 0, 0, 0, 0, 0); }
    int32_t Cost(int no) const { return Has(no) ? vorns[size_t(no - 1)].cost : 0; }
    void CalcTotal();
    void ClearTotal() { totalCost = totalBrave = adjustMaxHP = adjustAttack = adjustDefense = 0; }

   private:
    bool Has(int no) const { return no >= 1 && size_t(no) <= vorns.size(); }
  };

  std::vector<engine::Ref<MonsterEquipManagerVorn>> objectData;  // the slots
  view::Label labelSetNo, labelCost, labelBrave, labelAdjustHP, labelAdjustAttack,
      labelAdjustDefense;
  view::Object objectStatus, plateForDialog, plateForEquip;
  view::Object buttonUnequip, labelGuideUnequip;

  int equipNo = 0;
  int targetEquipNo = 1;  // the slot that was tapped last, from 1
  bool is_dialog_mode = false;
  bool is_unequip_mode = false;  // the next tap on a vorn takes it out
  VornSet vornSet;

  static view::Vorns CalcAutoChangeVorn();  // the strongest party within the cost limit

  void SetEquipNo(int no);
  void SetDialogMode() { SetMode(true); }
  void SetEquipMode() { SetMode(false); }
  void updateIcon();

  void OpenSubMenu();   // a tap on a slot
  void GoVornSelect();  // the same, without the menu
  void SetUnequipMode();
  void CloseSubMenu();
  void OpenDetail();
  void ChangeVorn();  // the box answers with one of the next two
  void DecideEquipMonsterByUID(int64_t uid);
  void BackEquipMonster();
  void UnequipVorn();
  void UnequipMonster();
  void AutoChangeVorn();

  void OnEnable() override;

  static void Register();

 private:
  void SetMode(bool isDialog);
  void ShowUnequipMode(bool isOn);
  bool TakePressedSlot();
  void setMonsterParam(int no);
  void unsetMonsterParam(int no);
  void calcTotalCost();
  view::Vorns& Set() const;
  view::Vorn& Target() const { return Set().at(size_t(targetEquipNo) - 1); }
  MonsterSwordManager& Pages() const;
};
