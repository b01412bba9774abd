/*
 * Declares a menu whose four taps share one helper, which takes the operation to run as a member
 * pointer.
 */
#pragma once

#include "engine/object/Component.h"

class MonsterSwordManager;
class PanelBeltDialog;

// The menu of a filled party slot.
class DialogVornMenu : public engine::Component {
 public:
  engine::Ref<PanelBeltDialog> panelBeltDialog;

  void OnClose();
  void OnChange();
  void OnUnEquip();
  void OnInfo();

  static void Register();

 private:
  void Tell(void (MonsterSwordManager::*operation)()) const;
};
