/*
 * Collects reports about fingers, keys and typed text in queues and turns them into a view whose
 * touches and key bits stay the same for a whole frame. The reporting calls only append; Sample
 * clears the one-frame marks of the old view and then offers the queued events to State::Take,
 * which applies an event or refuses it. A refused event stays queued, so that a press and its
 * release do not fall into the same frame.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <bitset>
#include <utility>

namespace engine {

namespace {

struct FingerEvent {
  enum Kind { Press, Move, Release, Cancel } kind;
  int64_t finger;
  Vector2 position;
};

struct KeyEvent {
  uint8_t key;
  bool down;
};

using Keys = std::bitset<256>;

}  // namespace

struct Input::State {
  std::vector<Touch> touches;
  Vector2 mouse;
  // Indexed by the byte value of Key. `down` and `up` last one frame, and until then they make
  // Take refuse the opposite event of the same key.
  Keys held, down, up;
  std::string typed;
  bool isTyping = false;

  std::vector<FingerEvent> fingerEvents;
  std::vector<KeyEvent> keyEvents;
  std::string typing;

  Touch* Find(int64_t finger) {
    const auto found = std::ranges::find(touches, finger, &Touch::finger);
    return found == touches.end() ? nullptr : &*found;
  }
  bool Take(const FingerEvent& event);
  bool Take(const KeyEvent& event);
};

Input::State& Input::All() {
  static State state;
  return state;
}

const std::vector<Touch>& Input::Touches() { return All().touches; }

bool Input::IsMouseHeld() {
  const Touch* touch = All().Find(kMouse);
  return touch && touch->phase != TouchPhase::Ended && touch->phase != TouchPhase::Canceled;
}

Vector2 Input::MousePosition() { return All().mouse; }

// Typing only hides the keys; their bits are still kept, so a key held down when typing ends reads
// as held at once.
bool Input::IsKeyDown(Key key) { return !All().isTyping && All().down[static_cast<uint8_t>(key)]; }
bool Input::IsKeyHeld(Key key) { return !All().isTyping && All().held[static_cast<uint8_t>(key)]; }
bool Input::IsKeyUp(Key key) { return !All().isTyping && All().up[static_cast<uint8_t>(key)]; }
const std::string& Input::TypedText() { return All().typed; }
bool Input::TypeInto(std::string& text) {
  for (const char c : TypedText()) {
    if (c == '\n') return true;
    if (c != '\b') {
      text.push_back(c);
      continue;
    }
    // A character may have several bytes.
    while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
    // The loop has dropped the trailing bytes, this drops the leading one: of "é" (C3 A9) first A9
    // goes, then C3.
    if (!text.empty()) text.pop_back();
  }
  return false;
}

void Input::SetTyping(bool isTyping) { All().isTyping = isTyping; }

void Input::Press(Vector2 position, int64_t finger) {
  All().fingerEvents.push_back({FingerEvent::Press, finger, position});
}
void Input::Move(Vector2 position, int64_t finger) {
  All().fingerEvents.push_back({FingerEvent::Move, finger, position});
}
void Input::Release(int64_t finger) {
  All().fingerEvents.push_back({FingerEvent::Release, finger, {}});
}
void Input::Cancel(int64_t finger) {
  All().fingerEvents.push_back({FingerEvent::Cancel, finger, {}});
}
void Input::CancelAll() {
  // Cancel appends to fingerEvents, so the fingers are gathered before the first call. One that is
  // listed twice is only set to Canceled again.
  std::vector<int64_t> fingers;
  for (const Touch& touch : All().touches) fingers.push_back(touch.finger);
  for (const FingerEvent& event : All().fingerEvents) fingers.push_back(event.finger);
  for (const int64_t finger : fingers) Cancel(finger);
}
void Input::PressKey(Key key) { All().keyEvents.push_back({static_cast<uint8_t>(key), true}); }
void Input::ReleaseKey(Key key) { All().keyEvents.push_back({static_cast<uint8_t>(key), false}); }
void Input::Type(const std::string& text) { All().typing += text; }

void Input::Reset() { All() = State(); }

void Input::Sample() {
  State& state = All();
  // Old endings go before the events are taken: Take refuses a Press while the finger's ended
  // touch is still listed.
  std::erase_if(state.touches, [](const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
  });
  for (Touch& touch : state.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  state.down.reset();
  state.up.reset();
  state.typed = std::exchange(state.typing, {});

  // An event that must wait for the next frame holds back those of the same finger or key behind
  // it.
  std::vector<int64_t> waitingFingers;
  std::erase_if(state.fingerEvents, [&](const FingerEvent& event) {
    if (std::ranges::count(waitingFingers, event.finger) == 0 && state.Take(event)) return true;
    waitingFingers.push_back(event.finger);
    return false;
  });
  Keys waitingKeys;
  std::erase_if(state.keyEvents, [&](const KeyEvent& event) {
    if (!waitingKeys[event.key] && state.Take(event)) return true;
    waitingKeys.set(event.key);
    return false;
  });
}

// False when the event has to wait for the next frame.
bool Input::State::Take(const FingerEvent& event) {
  Touch* touch = Find(event.finger);
  const bool hasPosition = event.kind == FingerEvent::Press || event.kind == FingerEvent::Move;
  // Taken even when the event then has to wait: after Press at (10, 10) and Move to (20, 20) in
  // one frame, the mouse reads (20, 20), the touch still (10, 10).
  if (event.finger == kMouse && hasPosition) mouse = event.position;

  if (event.kind == FingerEvent::Press) {
    // A second Press of a finger that is down is swallowed; after an ending in this frame it
    // waits, so that the ending is seen.
    if (touch) return touch->phase != TouchPhase::Ended && touch->phase != TouchPhase::Canceled;
    touches.push_back({event.finger, TouchPhase::Began, event.position, {}});
    return true;
  }
  if (!touch) return true;
  // A frame sees first where a finger was put down, and in the next one where it has gone.
  if (touch->phase == TouchPhase::Began) return false;
  if (event.kind == FingerEvent::Move) {
    // Where a finger goes after it was lifted is no matter.
    if (touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Canceled) return true;
    // Moves within a frame add up: from x = 10 to 15 and on to 12, delta.x becomes 5 and then 2.
    touch->delta = touch->delta + event.position - touch->position;
    touch->position = event.position;
    if (touch->phase == TouchPhase::Stationary) touch->phase = TouchPhase::Moved;
    return true;
  }
  touch->phase = event.kind == FingerEvent::Release ? TouchPhase::Ended : TouchPhase::Canceled;
  return true;
}

// Press, release and press of one key between two samples take three frames: down, up, down.
bool Input::State::Take(const KeyEvent& event) {
  if (event.down) {
    if (up[event.key]) return false;
    if (!held[event.key]) down.set(event.key);
  } else {
    if (down[event.key]) return false;
    if (held[event.key]) up.set(event.key);
  }
  held.set(event.key, event.down);
  return true;
}

}  // namespace engine
