#pragma once

// The window of cheats in a dungeon and in a party battle (Developer/DebugWindow). They act on the
// live rules; nothing is sent or stored. Without the setting "Dev", or in the other kind of scene,
// a cheat does nothing. The menus behind two of its buttons are in DungeonCheats.h.

#include "engine/object/SceneObject.h"

class GameManager;
class PVPManager;

class DebugWindowManager : public engine::Component {
 public:
  engine::Ref<GameManager> gm;  // in a dungeon
  engine::Ref<PVPManager> pm;   // elsewhere

  void OnOpen();
  void OnClose();

  // --- in a dungeon ---
  void OnButtonPlusHP();
  void OnButtonPlusBP();
  void OnButtonPlusTurn();
  void OnButtonSkillON();
  void OnButtonSkip();
  void OnButtonReset();
  void OnButtonMuteki();
  void OnButtonOther();
  void OnButtonItem();

  // --- in a party battle ---
  void OnButtonPvpWin();
  void OnButtonPvpLose();
  void OnButtonPvpCharge();
  void OnButtonPvpFever();
  void OnButtonPvpMuteki();
  void OnButtonPvpWeak();

  void OnAwake() override;

  static void Register();

 private:
  bool MayCheatInDungeon() const;
  bool MayCheatInBattle() const;
  void SetHitPoints(int partyNo, int hitPoint);
  void RefreshStatus();
};
