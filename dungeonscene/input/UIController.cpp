/*
 * Turns touches and held buttons into state that the decision polls later. While the tap area is
 * held, OnFrame runs TapAndMoveCommand, which measures the touched cell from the hero and handles
 * a tap or stores the direction of a hold. Turns, holds and pushes wait in changeDirNo,
 * now_joystick_no, pushAttack and pushSkip until PollInput takes them, whereas Tap hands walks and
 * attacks on a neighbour straight to the engine. tap_timer tells a tap from a hold; setting it to
 * 1 keeps the rest of a touch from counting as a tap.
 */
#include "dungeonscene/input/UIController.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/ending/TutorialRecord.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using RogueLib::DIRECTION;
using RogueLib::DIRECTIONExtension;
using RogueLib::POINT;

constexpr const char* kMapLockKey = "minimap_stat";
constexpr int kJoystickCount = 8;

const engine::Touch* FirstTouch() {
  const auto& touches = engine::Input::Touches();
  return touches.empty() ? nullptr : &touches.front();
}

bool IsHeld(const engine::Ref<engine::Button>& button) { return button && button->IsPressed(); }

bool IsUp(const engine::Ref<engine::SceneObject>& window) { return window && window->IsShown(); }

// Of the row, column or diagonal through the hero on which the cell lies.
int JoystickToward(POINT offset) {
  // An offset of (3, -3) is a diagonal and gives the step (1, -1), north-east, thus 1. (3, -1) is
  // on none of the lines and gives kNoDirection.
  const bool isOnLine = offset.x == 0 || offset.y == 0 || std::abs(offset.x) == std::abs(offset.y);
  const POINT step(std::clamp(offset.x, -1, 1), std::clamp(offset.y, -1, 1));
  return isOnLine ? DIRECTIONExtension::ToNumber(step.ToDir()) : UIController::kNoDirection;
}

// Uses the direction up when it is the one that is asked for.
bool TakeDirection(int& stored, int no) {
  if (stored != no) return false;
  // Cleared at once, so that one store answers one poll; a finger that still rests on the map
  // stores it again in the next frame.
  stored = UIController::kNoDirection;
  return true;
}

// A push lasts for two polls, so that it is seen also where the first is not the decision's.
bool TakePush(bool& push, int& polls) {
  if (!push) return false;
  // The first poll leaves the push set with polls at 1; the second makes it 2, clears both and
  // still answers true.
  if (++polls > 1) push = false, polls = 0;
  return true;
}

}  // namespace

int UIController::PollInput() {
  using RogueLib::InputManager;
  int word = 0;
  // Walk and turn are asked for each number, since asking is what empties them. A turn carries the
  // move bits of its direction together with kTurn.
  for (int no = 0; no < kJoystickCount; ++no) {
    const int move = InputManager::MoveBits(DIRECTIONExtension::Rotate(DIRECTION::NORTH, no));
    if (IsDirectionButtonPress(no)) word |= move;
    if (IsChangeDirectionButtonPress(no)) word |= move | InputManager::kTurn;
  }
  if (IsAttackButtonPress()) word |= InputManager::kAttack;
  if (IsSkipButtonPress()) word |= InputManager::kSkip;
  if (IsItemButtonPress()) word |= InputManager::kInventory;
  if (IsArrowButtonPress()) word |= InputManager::kShot;
  return word;
}

bool UIController::IsDirectionButtonPress(int no) { return TakeDirection(now_joystick_no, no); }

bool UIController::IsChangeDirectionButtonPress(int no) { return TakeDirection(changeDirNo, no); }

bool UIController::IsAttackButtonPress() {
  return TakePush(pushAttack, attack_count) || IsHeld(buttonQwid_Attack);
}

bool UIController::IsSkipButtonPress() {
  return TakePush(pushSkip, skip_count) || IsHeld(buttonQwid_Skip);
}

bool UIController::IsItemButtonPress() const { return IsHeld(buttonQwid_Item); }

bool UIController::IsArrowButtonPress() const { return IsHeld(buttonQwid_Arrow); }

bool UIController::IsDirectionButtonPressTapTest(int no) {
  if (no == changeDirNo) return true;
  const engine::Touch* touch = FirstTouch();
  if (IsMapInert() || !touch) return false;

  const int halfWidth = engine::Screen::Width() / 2;
  const int halfHeight = engine::Screen::Height() / 2;
  const engine::Vector2 way =
      touch->position - engine::Vector2{float(halfWidth), float(halfHeight)};
  if (std::max(std::abs(way.x), std::abs(way.y)) > halfWidth * 0.6f) return false;
  const float degrees = std::atan2(way.y, way.x) * 57.29578f;
  // Half a sector is added to centre each eighth on its direction. The angle runs
  // counter-clockwise from the east, the numbers clockwise from the north: 90 degrees give 2 and
  // so 8 % 8 = 0, north; -90 give -2 and so 12 % 8 = 4, south.
  const int eighthsFromEast = int(std::floor((degrees + 22.5f) / 45));
  if (no != (kJoystickCount + 2 - eighthsFromEast) % kJoystickCount) return false;
  setDirection(no);
  return true;
}

bool UIController::WalksOn() const {
  return RogueLib::InputManager::Instance().IsEmurateing() || IsHeld(buttonTapMoveArea);
}

void UIController::SetActiveUI(bool active) {
  Owner().SetActive(active);
  if (footerButton) footerButton->SetActive(active);
}

void UIController::setDirection(int no) {
  // The hero's arrow counts from the south, the other way round.
  const bool isDirection = no >= 0 && no < kJoystickCount;
  // North, 0, becomes 4, east stays 2 and south, 4, becomes 0. A number out of range is passed on
  // as -1.
  if (_playerDispManager) {
    _playerDispManager->SetArrowDirection(isDirection ? (12 - no) % kJoystickCount : -1);
  }
  changeDirNo = no;
}

void UIController::SetDirectDirection(int n) {
  setDirection(n >= 0 && n < kJoystickCount ? DIRECTIONExtension::idx2rot[n] : kNoDirection);
}

void UIController::SetDranButton(bool is_attack) {
  SoundManager::PlaySE("button_on");
  isDranButtonAttack = is_attack;
  if (_playerDispManager) _playerDispManager->SetDranButton(is_attack);
}

void UIController::SetChangeDirectionMode(bool on) {
  isChangeDirectionMode = on;
  if (_playerDispManager) _playerDispManager->SetChangeDirectionMode(on);
}

POINT UIController::CellOffset(engine::Vector2 point) const {
  const engine::Ref camera = engine::Camera::OfLayer(Owner().layer);
  const engine::SceneObject& middle = gamePanel ? *gamePanel : camera->Owner();
  const engine::Vector3 place = middle.ToLocal(camera->ToWorld(point));
  // The cast cuts towards zero, so half a cell is added away from zero to round alike on both
  // sides: 149 gives 1, 150 gives 2 and -149 gives -1.
  const auto cells = [](float units) { return int((units + (units > 0 ? 50 : -50)) / 100); };
  return {cells(place.x), -cells(place.y)};
}

// Asking has a side effect: while the bag is open the touch is aged to 1, so a finger still down
// when it closes does not tap the map behind it. A tap_timer of 0 marks the first frame of a
// touch, in which nothing is decided yet.
bool UIController::IsMapInert() {
  if (_itemManager && _itemManager->Owner().IsActive()) {
    tap_timer = 1;
    return true;
  }
  return !Owner().IsActive() || tap_timer == 0 || IsUp(fairyObject) || IsUp(tipsObject);
}

// Runs each frame while the area is held, and again on its click through TapMoveArea. Held frames
// give a direction once kHoldSeconds have passed; the end of a shorter touch gives the tap.
void UIController::TapAndMoveCommand() {
  const engine::Touch* touch = FirstTouch();
  if (!touch || !_gameManager || !_gameManager->IsRunMainLoopFlag) return;
  const bool hasEnded = touch->phase == engine::TouchPhase::Ended;
  // While a turn is shown, the end of a touch stops a walk under way, except in a lesson, and
  // other short touches do nothing. A hold passes on, so that its direction is ready for the next
  // decision.
  if (_gameManager->isDemo) {
    const bool isWalking = RogueLib::InputManager::Instance().IsEmurateing();
    if (hasEnded && isWalking && !TutorialState::isTutorial) {
      return run::Engine().PlayerAutoMoveCancel();
    }
    if (tap_timer < kHoldSeconds) return;
  }
  if (IsMapInert()) return;
  if (std::ranges::any_of(
          std::array{buttonQwid_AutoMove, buttonQwid_Map, buttonQwid_Item, buttonQwid_Arrow},
          IsHeld)) {
    tap_timer = 1;
    return;
  }

  // Cleared first, so that a finger that slides off the eight lines leaves no old direction
  // behind.
  now_joystick_no = kNoDirection;
  const POINT offset = CellOffset(touch->position);
  const bool isResting =
      touch->phase == engine::TouchPhase::Moved || touch->phase == engine::TouchPhase::Stationary;
  if (tap_timer < kHoldSeconds) {
    if (hasEnded) Tap(offset);
  } else if (isResting && !TutorialState::isTutorial) {
    now_joystick_no = JoystickToward(offset);
  }
}

// Distance counts a diagonal step as one: (1, -1) is a neighbour, (2, -1) is 2 away. In
// change-direction mode the tap is spent on an attack, a pass or a turn, and the mode ends even if
// the tap lands further off.
void UIController::Tap(POINT offset) {
  const int distance = std::max(std::abs(offset.x), std::abs(offset.y));
  if (isChangeDirectionMode) {
    if (distance == 0) (isDranButtonAttack ? pushAttack : pushSkip) = true;
    if (distance == 1) setDirection(JoystickToward(offset));
    return SetChangeDirectionMode(false);
  }
  if (distance == 0) return SetChangeDirectionMode(true);

  auto& rogue = run::Engine();
  // An enemy on a neighbouring cell goes before walking. Otherwise PlayerReadyAutoMove decides,
  // and a tap that it declines does nothing.
  const DIRECTION toEnemy = distance == 1
                                ? rogue.playerManager->IsReadyAttackForEnemy(offset.x, offset.y)
                                : DIRECTION::NONE;
  if (toEnemy != DIRECTION::NONE) {
    rogue.PlayerAutoAttack(toEnemy);
  } else if (rogue.PlayerReadyAutoMove(offset.x, offset.y)) {
    rogue.PlayerAutoMoveRelative(offset.x, offset.y);
  }
}

// Needs _gameManager, which OnFrame checks. Holding either button shows the map, but the lock
// flips once per press, because change_lock is set again only when both are up. It starts false,
// so a button already down at the start flips nothing.
void UIController::FollowMapButtons() {
  using MarloxLib::Qs::PlayerPrefs;
  if (!IsHeld(buttonQwid_Map) && !IsHeld(buttonQwid_MapLock)) {
    _gameManager->SetMapMode(false, lockMinimapPressFlag);
    change_lock = true;
    return;
  }
  _gameManager->SetMapMode(true, false);
  if (!change_lock || IsHeld(buttonQwid_Map)) return;
  change_lock = false;
  SoundManager::PlaySE("button_on");
  lockMinimapPressFlag = !lockMinimapPressFlag;
  ShowMapLock();
  PlayerPrefs::SetInt(kMapLockKey, lockMinimapPressFlag);
  PlayerPrefs::TryFlush();
}

void UIController::ShowMapLock() {
  if (minimapLockObject) minimapLockObject->SetActive(lockMinimapPressFlag);
  engine::SceneObject* word =
      buttonQwid_MapLock ? buttonQwid_MapLock->Owner().Find("Label") : nullptr;
  if (!word) return;
  parts::Part<engine::Label>(*word).SetPhrase(lockMinimapPressFlag ? "地図ON" : "地図OFF");
}

void UIController::OnStart() {
  lockMinimapPressFlag = MarloxLib::Qs::PlayerPrefs::GetInt(kMapLockKey, 0) > 0;
  ShowMapLock();
  // In a lesson, the fairy tells it herself.
  if (TutorialState::isTutorial || TutorialRecord::IsComplete()) hintSeconds = 0;
}

void UIController::ShowHint() {
  // The seconds run only while the hint is seen; opening the map stops them.
  const bool isShown = hintSeconds > 0 && !(_gameManager && _gameManager->IsDispMap());
  if (isShown) hintSeconds -= engine::Clock::DeltaTime();
  parts::Show(hint, isShown);
}

// What has been let go counts anew when it is pressed again, also while a turn is shown.
void UIController::TellReleases() const {
  using RogueLib::InputManager;
  int word = 0;
  if (!pushAttack && !IsHeld(buttonQwid_Attack)) word |= InputManager::kAttack;
  if (!IsHeld(buttonQwid_Arrow)) word |= InputManager::kShot;
  InputManager::Instance().Release(word);
}

void UIController::OnFrame() {
  if (_gameManager) FollowMapButtons();
  TellReleases();
  // Whoever asks for his bag while a turn is shown gets it then.
  if (_gameManager && _gameManager->isDemo && IsHeld(buttonQwid_Item)) {
    _gameManager->isAutoOpenItemMenu = true;
  }
  ShowHint();
  const engine::Touch* touch = FirstTouch();
  // The timer is reset before the touch is handled and grows after it. A new touch is therefore
  // met with 0, and IsMapInert passes it over for one frame.
  if (!touch || touch->phase == engine::TouchPhase::Began) tap_timer = 0;

  // The area is released before this step, so only its click sees the end of a touch.
  if (IsHeld(buttonTapMoveArea)) {
    TapAndMoveCommand();
  } else {
    now_joystick_no = kNoDirection;
  }
  if (touch) tap_timer += engine::Clock::DeltaTime();
}

void UIController::OnDisable() {
  // Who still holds the map lets go of it, too.
  if (_gameManager && _gameManager->IsDispMap()) {
    _gameManager->SetMapMode(false, lockMinimapPressFlag);
  }
  now_joystick_no = kNoDirection;
  tap_timer = 1;  // a touch that lasts until the controls are back is no tap
}

void UIController::Register() {
  using C = UIController;
  // The empty operations are bound as well, so that scripts that name them still find them.
  engine::Registry::Class<C, engine::Component>("UIController")
      .ForScripts()
      .Fields<&C::footerButton, &C::_itemManager, &C::_gameManager, &C::_playerDispManager,
              &C::fairyObject, &C::tipsObject, &C::pushSkip, &C::pushAttack,
              &C::isChangeDirectionMode, &C::isDranButtonAttack, &C::buttonQwid_Map,
              &C::buttonQwid_Arrow, &C::buttonQwid_Item, &C::buttonQwid_AutoMove,
              &C::buttonQwid_Skip, &C::buttonQwid_Attack, &C::buttonQwid_MapLock,
              &C::buttonTapMoveArea, &C::minimapLockObject, &C::gamePanel, &C::hint>()
      .Operations<&C::SetActiveUI, &C::unsetChangeDirectionMode, &C::setDirection,
                  &C::SetHalfActiveUI, &C::SetLandscapeMode, &C::SetPortraitMode,
                  &C::SetPickUpButton, &C::ResetLockMiniMap, &C::TapMoveArea,
                  &C::SetDirectDirection, &C::SetDranButton, &C::SetDranButtonAttack,
                  &C::SetDranButtonSkip, &C::SetEnable>();
}
