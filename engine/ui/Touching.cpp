#include "engine/ui/Touching.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/draw/Screen.h"
#include "engine/frame/Callback.h"
#include "engine/system/Clock.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

namespace {

// A finger that moves less has not begun to scroll: parts of the screen's height.
constexpr float kScrollBegins = 0.012f;

// Where a finger has tapped, it taps on when it comes back this close to it, and this soon.
constexpr float kSamePlace = 0.05f;
constexpr double kSecondsToForget = 3;
// What has just come there is out of its reach until it could be read. Whoever pauses between two
// taps reads better than somebody who taps on: then, up to so many seconds count twice.
constexpr double kPause = 0.55;

struct Hold {
  int64_t finger;
  Vector2 start;
  Ref<SceneObject> object;  // that the touch belongs to; none when there was nothing
  bool isOver = true;
  Ref<ScrollView> scrollView;
  bool isScrolling = false;
};

// The last press that has hit something, and what lies in its place by now.
struct Press {
  double time;
  Vector2 place;
  Ref<SceneObject> object;
  bool isOnShade;
  Ref<SceneObject> successor;
  double change;
};

std::vector<Hold> holds;
double secondsShown = 0;  // of all frames: nobody reads while one is drawn
std::optional<Press> lastPress;
Ref<SceneObject> clicked;  // in this frame
Ref<SceneObject> hovered;
Vector2 lastMouse;

template <class Call>
void Tell(Ref<SceneObject> object, const char* name, Call call) {
  if (!object || !object->IsShown()) return;
  const std::vector<Component*>& all = object->Components();
  const std::vector<Ref<Component>> components(all.begin(), all.end());
  for (const Ref<Component>& component : components) {
    if (!component || !component->IsActiveAndEnabled()) continue;
    if (auto* target = dynamic_cast<TouchTarget*>(component.Get())) {
      Guarded(name, object.Get(), [&] { call(*target); });
    }
  }
}

void Cover(Ref<SceneObject> object, bool isOver) {
  Tell(object, "OnCover", [=](TouchTarget& target) { target.OnCover(isOver); });
}

Ref<SceneObject> ObjectAt(Vector2 point, bool throughLocks = false) {
  BoxCollider* collider = Canvas::TopmostAt(point, throughLocks);
  return collider ? &collider->Owner() : nullptr;
}

// What somebody means who taps there, also while the screen is locked.
Ref<SceneObject> ObjectSeenAt(Vector2 point) { return ObjectAt(point, true); }

bool IsWithin(float partOfHeight, Vector2 a, Vector2 b) {
  return (a - b).Length() <= partOfHeight * static_cast<float>(Screen::Height());
}

// A shade is none: it only keeps touches from what lies below.
bool IsTarget(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const Component* component) {
    return dynamic_cast<const TouchTarget*>(component) != nullptr;
  });
}

void WatchLastPress() {
  if (lastPress && secondsShown - lastPress->time > kSecondsToForget) lastPress.reset();
  if (!lastPress) return;
  const Ref<SceneObject> object = ObjectSeenAt(lastPress->place);
  if (object == std::exchange(lastPress->successor, object)) return;
  lastPress->change = secondsShown;
}

// Whoever clicks twice, or taps on, means what he has hit first. What has just come in its place,
// or lay behind it, may be a question that he has not read.
bool IsTooEarly(Vector2 place, Ref<SceneObject> object) {
  if (!lastPress || !object || object == lastPress->object) return false;
  const bool tapsOn = secondsShown - lastPress->time < kPause;
  // Taps on a shade that has gone since were meant for what lay below it, and was seen through it.
  const bool isUncovered =
      lastPress->isOnShade && !(lastPress->object && lastPress->object->IsShown());
  const double seen = secondsShown - lastPress->change;
  const double more = isUncovered ? kPause : tapsOn ? 0 : std::min(seen, kPause);
  return seen + more < object->Get<BoxCollider>()->secondsToRead &&
         IsWithin(kSamePlace, place, lastPress->place);
}

void Begin(const Touch& touch) {
  Hold hold{touch.finger, touch.position, ObjectAt(touch.position), true, nullptr, false};
  if (hold.object) hold.scrollView = hold.object->GetInParents<ScrollView>();
  const Ref<SceneObject> seen = ObjectSeenAt(touch.position);
  if (hold.scrollView && hold.scrollView->Press()) {
    hold.object = nullptr;  // who touches a list that glides means to stop it, not a row
    lastPress.reset();
  } else if (IsTooEarly(touch.position, seen)) {
    if (hold.object == seen) hold.object = nullptr;  // but it may still become a flick
    lastPress->time = secondsShown;
  } else if (seen) {
    // What came a moment ago is as new to a tap beside it.
    const bool isNew = lastPress && seen == lastPress->successor &&
                       IsWithin(kSamePlace, touch.position, lastPress->place);
    const double change = isNew ? lastPress->change : -kSecondsToForget;
    lastPress = {secondsShown, touch.position, seen, !IsTarget(*seen), seen, change};
  }
  holds.push_back(hold);
  if (hold.object != hovered) {
    if (touch.finger == Input::kMouse) Cover(std::exchange(hovered, hold.object), false);
    Cover(hold.object, true);
  }
  Tell(hold.object, "OnPress", [&](TouchTarget& target) { target.OnPress(touch); });
}

void Move(Hold& hold, const Touch& touch) {
  const bool canScroll = hold.scrollView && hold.scrollView->IsActiveAndEnabled();
  if (canScroll && !hold.isScrolling && hold.scrollView->WouldScroll(touch.position - hold.start) &&
      !IsWithin(kScrollBegins, touch.position, hold.start)) {
    hold.isScrolling = true;
    lastPress.reset();  // the next touch is meant for another row
  }
  // A finger that scrolls holds the list, no longer what it began on.
  const bool isOver = hold.object && !hold.isScrolling && ObjectAt(touch.position) == hold.object;
  if (isOver != hold.isOver) {
    hold.isOver = isOver;
    Cover(hold.object, isOver);
  }
  Tell(hold.object, "OnDrag", [&](TouchTarget& target) { target.OnDrag(touch); });
  if (canScroll && hold.isScrolling) hold.scrollView->Drag(touch);
}

void End(const Hold& hold, const Touch& touch) {
  // Asked before anybody is told, since handlers open and close windows. Two fingers that leave a
  // button at once click it once.
  const bool isClick = touch.phase == TouchPhase::Ended && !hold.isScrolling && hold.object &&
                       hold.object != clicked && ObjectAt(touch.position) == hold.object;
  if (isClick) clicked = hold.object;
  if (hold.scrollView) hold.scrollView->Release();
  Tell(hold.object, "OnRelease", [&](TouchTarget& target) { target.OnRelease(touch); });
  if (isClick) Tell(hold.object, "OnClick", [](TouchTarget& target) { target.OnClick(); });
  if (touch.finger != Input::kMouse) {
    Cover(hold.object, false);
  } else {
    hovered = hold.isOver ? hold.object : nullptr;
  }
}

void Hover() {
  if (Input::MousePosition() == lastMouse) return;
  lastMouse = Input::MousePosition();
  const Ref<SceneObject> now = ObjectAt(lastMouse);
  if (now == hovered) return;
  Cover(std::exchange(hovered, now), false);
  Cover(now, true);
}

}  // namespace

void Touching::Deliver() {
  secondsShown += Clock::UnscaledDeltaTime();
  WatchLastPress();
  clicked = nullptr;
  // Handlers may look at Input, but not change it: what happens now shows in the next frame.
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began) {
      Begin(touch);
      continue;
    }
    const auto hold = std::ranges::find(holds, touch.finger, &Hold::finger);
    if (hold == holds.end()) continue;
    if (touch.delta != Vector2()) Move(*hold, touch);  // also on its last way
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
      const Hold ended = *hold;
      holds.erase(hold);
      End(ended, touch);
    }
  }
  if (!Input::IsMouseHeld()) Hover();
}

void Touching::Renewed(const SceneObject& object) {
  if (!lastPress || lastPress->object != &object) return;
  lastPress->object = nullptr;
  lastPress->change = secondsShown;
}

void Touching::TurnWheel(float notches) {
  constexpr float kUnitsOfANotch = 90;
  const Ref<SceneObject> object = ObjectAt(Input::MousePosition());
  ScrollView* list = object ? object->GetInParents<ScrollView>() : nullptr;
  if (!list || !list->IsActiveAndEnabled()) return;
  const float way = notches * kUnitsOfANotch;
  lastPress.reset();
  list->MoveBy(list->WouldScroll({0, 1}) ? Vector3{0, -way, 0} : Vector3{way, 0, 0});
  list->RestrictWithinBounds(true);
}

void Touching::Reset() {
  holds.clear();
  lastPress.reset();
  hovered = nullptr;
  lastMouse = {};
}

}  // namespace engine
