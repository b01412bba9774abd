#pragma once

// The party sets, a page for each: to be edited in the vorn menu, and to be confirmed before a
// departure. This class is what the home scene and the vorn box call; MonsterSwordManager has the
// pages and saves them, MonsterEquipManager is one page.

#include "engine/object/Component.h"

class MonsterSwordManager;

class PanelBeltDialog : public engine::Component {
 public:
  // MonsterSword is only for asking: either of the two after it.
  enum class SHOW_MODE { None, MonsterSword, MonsterSword_DialogMode, MonsterSword_EquipMode };

  engine::Ref<::MonsterSwordManager> MonsterSwordManager;
  SHOW_MODE mode = SHOW_MODE::None;  // it stays while the dialog makes way for the box

  void Show(SHOW_MODE next);
  void Hide();
  void SetActiveObject(SHOW_MODE shown);
  bool IsMode(SHOW_MODE m) const;
  ::MonsterSwordManager* GetMonsterSwordManager() const;  // null outside the two modes
  void UpdateVornSet();                                   // saves the sets
  void OnBackEquip();
  void SetCurrentSetNow();
  void ClosePanel(bool goto_home);

  static void Register();
};
