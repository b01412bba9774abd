#include "engine/ui/Touching.h"

#include <algorithm>
#include <utility>

#include "engine/draw/Screen.h"
#include "engine/frame/Callback.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

namespace {

// A finger that moves less has not begun to scroll: parts of the screen's height.
constexpr float kScrollBegins = 0.012f;

struct Hold {
  int64_t finger;
  Vector2 start;
  Ref<SceneObject> object;  // that the touch belongs to; none when there was nothing
  bool isOver = true;
  Ref<ScrollView> scrollView;
  bool isScrolling = false;
};

std::vector<Hold> holds;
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

Ref<SceneObject> ObjectAt(Vector2 point) {
  BoxCollider* collider = Canvas::TopmostAt(point);
  return collider ? &collider->Owner() : nullptr;
}

void Begin(const Touch& touch) {
  Hold hold{touch.finger, touch.position, ObjectAt(touch.position), true, nullptr, false};
  if (hold.object) {
    hold.scrollView = hold.object->GetInParents<ScrollView>();
    if (hold.scrollView) hold.scrollView->Press();
  }
  holds.push_back(hold);
  if (hold.object != hovered) {
    if (touch.finger == Input::kMouse) Cover(std::exchange(hovered, hold.object), false);
    Cover(hold.object, true);
  }
  Tell(hold.object, "OnPress", [&](TouchTarget& target) { target.OnPress(touch); });
}

void Move(Hold& hold, const Touch& touch) {
  const bool isOver = hold.object && ObjectAt(touch.position) == hold.object;
  if (isOver != hold.isOver) {
    hold.isOver = isOver;
    Cover(hold.object, isOver);
  }
  Tell(hold.object, "OnDrag", [&](TouchTarget& target) { target.OnDrag(touch); });

  if (!hold.scrollView || !hold.scrollView->IsActiveAndEnabled()) return;
  const Vector2 way = touch.position - hold.start;
  const float threshold = kScrollBegins * static_cast<float>(Screen::Height());
  if (!hold.isScrolling && hold.scrollView->WouldScroll(way) && way.Length() > threshold) {
    hold.isScrolling = true;
  }
  if (hold.isScrolling) hold.scrollView->Drag(touch);
}

void End(const Hold& hold, const Touch& touch) {
  // Asked before anybody is told, since handlers open and close windows.
  const bool isClick = touch.phase == TouchPhase::Ended && !hold.isScrolling && hold.object &&
                       ObjectAt(touch.position) == hold.object;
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
  // Handlers may look at Input, but not change it: what happens now shows in the next frame.
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began) {
      Begin(touch);
      continue;
    }
    const auto hold = std::ranges::find(holds, touch.finger, &Hold::finger);
    if (hold == holds.end()) continue;
    if (touch.phase == TouchPhase::Moved) {
      Move(*hold, touch);
    } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
      const Hold ended = *hold;
      holds.erase(hold);
      End(ended, touch);
    }
  }
  if (!Input::IsMouseHeld()) Hover();
}

void Touching::TurnWheel(float notches) {
  constexpr float kUnitsOfANotch = 90;
  const Ref<SceneObject> object = ObjectAt(Input::MousePosition());
  ScrollView* list = object ? object->GetInParents<ScrollView>() : nullptr;
  if (!list || !list->IsActiveAndEnabled()) return;
  const float way = notches * kUnitsOfANotch;
  list->MoveBy(list->WouldScroll({0, 1}) ? Vector3{0, -way, 0} : Vector3{way, 0, 0});
  list->RestrictWithinBounds(true);
}

void Touching::Reset() {
  holds.clear();
  hovered = nullptr;
  lastMouse = {};
}

}  // namespace engine
