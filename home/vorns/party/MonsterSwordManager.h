#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

namespace engine {
class ScrollView;
}
class ArmamentIconManager;
class MonsterEquipManager;

// The pages of the party dialog. The page in sight is the account's current set.
class MonsterSwordManager : public engine::Component {
 public:
  engine::Ref<engine::ScrollView> scrollView;
  view::Object panelBelt;         // the whole dialog
  view::Object baseEquipManager;  // the model of a page
  view::Object dialogSubMenu, arrowLeft, arrowRight;
  view::Object buttonStart, buttonAuto, armPanel;
  view::Object buttonStartRec, buttonStartRecNoMic, labelNoRec;
  std::vector<engine::Ref<ArmamentIconManager>> armIcons;  // weapon and shield
  view::Label labelArmamentSetNo;
  std::vector<view::Label> labelElementalDamage;
  bool is_dialog_mode = false;  // before a departure: nothing can be changed but the set

  void SetDialogMode() { SetMode(true); }
  void SetEquipMode() { SetMode(false); }
  void UpdateVornSet();  // closes the gaps in all sets, and saves them
  void ClosePanel(bool goto_home);
  void SetCurrentSetNow();
  MonsterEquipManager& CurrentEditor();

  void OnButtonLeftArrow() { changeCurrentSet(-1); }
  void OnButtonRightArrow() { changeCurrentSet(1); }
  void changeNextCurrentArmamentsSet();
  void AutoChangeVorn();

  // The menu of a filled slot.
  void ShowSubMenu();
  void HideSubMenu();
  void CloseSubMenu();
  void ChangeVorn();
  void UnequipVorn();
  void OpenDetail();

  // While a vorn is picked, the box stands in the dialog's place.
  void SetPicking(bool isPicking);
  void OnBackEquip();

  void OnFrame() override;

  static void Register();

 private:
  void SetMode(bool isDialog);
  void MakePages();
  void makeMonsterEquipManager(int no);
  void setCurrentArrow();
  static bool checkVornBlank(int target);
  void ChooseSet(int set);
  void changeCurrentSet(int dir);
  float WayToCurrentPage() const;
  void PlaceAtCurrentPage();
  void updateArmamentInfo();

  std::vector<engine::Ref<MonsterEquipManager>> _equipManagers;
  int maxVornSetNum = 3;
  bool isTurning_ = false;  // to a page that a flick has chosen
};
