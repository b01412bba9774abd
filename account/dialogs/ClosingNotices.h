#pragma once

// The two notices after which the game cannot go on: closing either quits it. Scripts open them.
// Their templates are "Home/MaintenanceDialog" and "Home/AccountLockDialog".

#include "engine/object/SceneObject.h"

class MaintenanceDialogManager : public engine::Component {
 public:
  void startDialog() { Owner().SetActive(true); }
  void OnClose();  // opens the game's home page first
};

class AccountLockDialogManager : public engine::Component {
 public:
  void startDialog() { Owner().SetActive(true); }
  void OnClose();
};

void RegisterClosingNotices();
