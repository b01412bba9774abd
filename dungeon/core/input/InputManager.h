#pragma once

// The player's input as one word of bits per decision. The word comes from the touch controller
// (RunPort::PollInput), or from a queue of emulated words: automatic walks and attacks, and bots,
// go through the very code that a walk by hand goes through.

#include <deque>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class InputManager {
 public:
  // The number of each bit.
  enum class KEYTYPE : int {
    MOVE_UP = 0,
    MOVE_DOWN = 1,
    MOVE_LEFT = 2,
    MOVE_RIGHT = 3,
    ACTION_ATTACK = 4,
    ACTION_SKIP = 5,
    ACTION_SHOT = 6,
    ACTION_UNDERFOOT = 7,
    PUSH_INVENTORY = 8,
    PUSH_STATUS = 9,
    HOLD_DASH = 10,
    HOLD_DIRECTION = 11,
  };

  static constexpr int kUp = 0x1;
  static constexpr int kDown = 0x2;
  static constexpr int kLeft = 0x4;
  static constexpr int kRight = 0x8;
  static constexpr int kAttack = 0x10;
  static constexpr int kSkip = 0x20;
  static constexpr int kShot = 0x40;
  static constexpr int kUnderfoot = 0x80;
  static constexpr int kInventory = 0x100;
  static constexpr int kStatus = 0x200;
  static constexpr int kDash = 0x400;
  static constexpr int kTurn = 0x800;  // with move bits: face that way without a step

  static constexpr float skipWaitTime = 0.2f;

  // The buffer of the current run; every new engine starts with a fresh one.
  static InputManager& Instance();

  // The word of one step in this direction; 0 for none.
  static int MoveBits(DIRECTION direction);

  // While it is off, no test answers true.
  bool IsActiveFlag() const { return isActive_; }
  void SetActive(bool isActive) { isActive_ = isActive; }

  // Makes the word that the tests read. The decision calls it once per update, before any test.
  void OnUpdate();
  int GetBuffer() const { return word_; }

  // These keys have been let go since, also where no decision has seen it.
  void Release(int bits) { raw_ &= ~bits; }

  // Drops a bit from the touches; emulated words keep it.
  void SetFilter(int keyType) { filter_ |= static_cast<int>(1u << (keyType & 31)); }
  void ResetFilter() { filter_ = 0; }

  void WaitClearLock() { isClearWait_ = true; }     // nothing counts until every key is released
  void SetSkipWait() { skipWait_ = skipWaitTime; }  // paces a skip button that is held

  // The head of the queue stands in for the touches until NextEmurate drops it.
  void AddEmurate(int key) { emulated_.push_back(key); }
  void NextEmurate();
  void ClearEmurate() { emulated_.clear(); }
  bool IsEmurateing() const { return !emulated_.empty(); }
  const std::deque<int>& keyEmurate() const { return emulated_; }

  bool isPushAny() const { return IsPress(word_); }
  bool isPushMove() const { return (word_ & (kUp | kDown | kLeft | kRight)) != 0; }
  bool isDirectionNORTH() const { return Has(kUp); }
  bool isDirectionSOUTH() const { return Has(kDown); }
  bool isDirectionWEST() const { return Has(kLeft); }
  bool isDirectionEAST() const { return Has(kRight); }
  bool isDirectionNORTHEAST() const { return Has(kUp | kRight); }
  bool isDirectionNORTHWEST() const { return Has(kUp | kLeft); }
  bool isDirectionSOUTHEAST() const { return Has(kDown | kRight); }
  bool isDirectionSOUTHWEST() const { return Has(kDown | kLeft); }
  bool isPushAttack() const { return Has(kAttack); }
  bool isPushSkip() const { return Has(kSkip) && skipWait_ <= 0; }
  bool isPushShot() const { return Has(kShot); }
  bool isPushUpPickup() const { return false; }
  bool isPushUpUnderFoot() const { return Has(kUnderfoot); }
  bool isPushInventory() const { return Has(kInventory); }
  bool isPushStatus() const { return Has(kStatus); }
  bool isPushDash() const { return Has(kDash); }
  bool isPushDirection() const { return Has(kTurn); }
  bool isPushTurnPass() const { return Has(kSkip) || Has(kAttack); }

  static void Register();

 private:
  static bool IsPress(int word) { return (word & ~(kDash | kTurn)) != 0; }
  bool Has(int bits) const { return (word_ & bits) == bits; }

  int word_ = 0;
  int raw_ = 0;  // before the release wait and the once-per-press rule
  int filter_ = 0;
  bool isActive_ = true;
  bool isClearWait_ = false;
  float skipWait_ = 0;
  std::deque<int> emulated_;
};

}  // namespace RogueLib
