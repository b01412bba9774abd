// The player's hand in a dungeon. A touch on the map becomes a request to the engine: a tap walks
// to a cell or attacks it, a hold keeps walking, a tap on the hero lets the next one turn him. The
// buttons beside the map are only looked at, once per decision, by PollInput.
//
// The rest of this folder are the buttons and dialogs that act on the run without the bag, and the
// settings of play. None of them changes the run: they leave a command for the next decision.
#pragma once

#include "dungeon/core/grid/POINT.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Button;
}
class GameManager;
class ItemMenuManager;
class PlayerDispManager;

class UIController : public engine::Component {
 public:
  // Directions are "joystick numbers": 0 is north, and they go on clockwise.
  static constexpr int kNoDirection = -1;
  static constexpr float kHoldSeconds = 0.5f;  // a touch that lasts as long is no tap

  engine::Ref<engine::SceneObject> footerButton;
  engine::Ref<ItemMenuManager> _itemManager;
  engine::Ref<GameManager> _gameManager;
  engine::Ref<PlayerDispManager> _playerDispManager;
  engine::Ref<engine::SceneObject> fairyObject, tipsObject;  // the map is inert while one is shown
  bool pushSkip = false, pushAttack = false;                 // as if the button were pressed once
  int now_joystick_no = kNoDirection;                        // of a hold
  float tap_timer = 0;
  bool isChangeDirectionMode = false;
  bool isDranButtonAttack = true;  // a second tap on the hero attacks; else it passes the turn
  engine::Ref<engine::Button> buttonQwid_Map, buttonQwid_Arrow, buttonQwid_Item,
      buttonQwid_AutoMove, buttonQwid_Skip, buttonQwid_Attack, buttonQwid_MapLock,
      buttonTapMoveArea;
  bool lockMinimapPressFlag = false;  // the small map stays on the screen
  engine::Ref<engine::SceneObject> minimapLockObject;
  int changeDirNo = kNoDirection;  // a turn that the decision has not taken yet
  engine::Ref<engine::SceneObject> gamePanel;
  engine::Ref<engine::SceneObject> hint;  // what a tap does, for whoever has lessons before him

  // --- for the decision; asking uses a direction or a push up ---
  int PollInput();  // all of the following, as the bits of InputManager
  bool IsDirectionButtonPress(int no);
  bool IsAttackButtonPress();
  bool IsSkipButtonPress();
  bool IsItemButtonPress() const;
  bool IsArrowButtonPress() const;
  bool IsChangeDirectionButtonPress(int no);
  bool IsDirectionButtonPressTapTest(int no);  // the finger lies that way from the hero
  bool IsUpSlidePad() const { return false; }
  bool IsDownSlidePad() const { return false; }
  bool IsLeftSlidePad() const { return false; }
  bool IsRightSlidePad() const { return false; }

  // --- for the scene ---
  bool WalksOn() const;  // the hero follows a path, or a finger rests on the map
  void SetActiveUI(bool active);
  void unsetChangeDirectionMode() { SetChangeDirectionMode(false); }
  void setDirection(int no);
  // These have nothing to do, and remain for scripts.
  void SetHalfActiveUI(bool /*active*/) {}
  void SetLandscapeMode() {}
  void SetPortraitMode() {}
  void SetPickUpButton() {}
  void ResetLockMiniMap() {}

  // --- buttons ---
  void TapMoveArea() { TapAndMoveCommand(); }
  void SetDirectDirection(int n);  // an arrow, by its row in DirectionHelper's tables
  void SetDranButton(bool is_attack);
  void SetDranButtonAttack() { SetDranButton(true); }
  void SetDranButtonSkip() { SetDranButton(false); }
  void SetEnable() { Owner().SetActive(true); }

  void TapAndMoveCommand();
  // The cell under a point of the screen, counted from the hero's; y grows to the south. The hero
  // stands in the middle of the game's panel.
  RogueLib::POINT CellOffset(engine::Vector2 point) const;

  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Register();

 private:
  void TellReleases() const;
  void FollowMapButtons();
  void ShowMapLock();
  void ShowHint();
  bool IsMapInert();
  void Tap(RogueLib::POINT offset);
  void SetChangeDirectionMode(bool on);

  float hintSeconds = 12;                // for which the hint will still be shown
  bool change_lock = false;              // the lock button has been released since it last acted
  int attack_count = 0, skip_count = 0;  // polls that a push has answered
};
