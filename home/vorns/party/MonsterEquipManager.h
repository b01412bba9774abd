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
  std::vector<engine::Ref<MonsterEquipManagerVorn>> objectData;  // the slots
  view::Label labelSetNo, labelCost, labelBrave, labelAdjustHP, labelAdjustAttack,
      labelAdjustDefense;
  view::Object plateForDialog, plateForEquip;

  int equipNo = 0;
  int targetEquipNo = 1;  // the slot that was tapped last, from 1
  bool is_dialog_mode = false;

  // The three places with the most HP, attack and defense within the cost: the cheapest first, the
  // empty ones last. Of equally strong parties, the one that comes first in `owned`.
  static view::Vorns CalcAutoChangeVorn(const view::Vorns& owned, int32_t costLimit);

  void SetEquipNo(int no);
  void SetDialogMode() { SetMode(true); }
  void SetEquipMode() { SetMode(false); }
  void updateIcon();

  void OpenSubMenu();  // a tap on a slot
  void OpenDetail();
  void ChangeVorn();  // the box answers with one of the next two
  void DecideEquipMonsterByUID(int64_t uid);
  void BackEquipMonster();
  void UnequipVorn();
  void AutoChangeVorn();

  static void Register();

 private:
  void SetMode(bool isDialog);
  view::Vorns& Set() const;
  view::Vorn& Target() const { return Set().at(size_t(targetEquipNo - 1)); }
  MonsterSwordManager& Pages() const;
};
