/*
 * Scrolls an object against the clipping of its own panel. Press, Drag and Release move it
 * directly and gather the finger's way in dragged_; OnMotionStep takes that once a frame, measures
 * the speed from it and, when no finger is left, glides on and springs back from the ends. Bars
 * and code come in through SetDragAmount. Window and content are compared in the object's own
 * space, one direction at a time, as a Track.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/system/Clock.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/Widget.h"

namespace engine {

namespace {

// Halving times: the speed or distance in question is multiplied by exp2(-seconds / halves),
// whatever the frame rate.
constexpr float kMomentumHalves = 0.3f;  // seconds
constexpr float kSpringHalves = 0.06f;
constexpr float kFingerHalves = 0.02f;  // so soon its earlier way counts half
constexpr float kStill = 20;            // units per second
constexpr float kGlides = 60;           // so fast that nobody aims at a row
constexpr float kFlick = 200;           // so fast that it turns a page

// One direction of the window and its content: where they begin and how long they are, counted from
// the start of the list.
struct Track {
  float window, windowLength, content, contentLength;

  float Room() const { return contentLength - windowLength; }
  // With a window of 100 at 0 and content of 300 at -50, the room is 200 and the amount 0.25.
  float Amount() const {
    return Room() > 0 ? std::clamp((window - content) / Room(), 0.0f, 1.0f) : 0;
  }
  // How far the content must go to show that part.
  float WayTo(float amount) const { return window - content - std::max(0.0f, Room()) * amount; }
  // How far the content must go along the track to leave no gap; 0 when it is in place. With a
  // window of 100 at 0 and content of 300 at -230, 230 is hidden where 200 may be, so it goes 30
  // forward. Content that fits is put at the start.
  float WayBack() const {
    const float before = window - content;  // of the content, hidden before the window
    if (Room() <= 0) return before;
    return before < 0 ? before : std::max(0.0f, before - Room());
  }
};

Track Horizontal(const Rect& window, const Bounds& content) {
  return {window.x, window.width, content.min.x, content.max.x - content.min.x};
}

// From the top downward.
Track Vertical(const Rect& window, const Bounds& content) {
  // World y grows upward and the track downward, so the tops are negated here, and callers negate
  // the resulting way again.
  return {-(window.y + window.height), window.height, -content.max.y,
          content.max.y - content.min.y};
}

void IncludeActiveWidgets(const SceneObject& object, const SceneObject& view,
                          std::optional<Bounds>& all) {
  for (const Component* component : object.Components()) {
    const auto* widget = dynamic_cast<const Widget*>(component);
    if (!widget || !widget->IsEnabled()) continue;
    const Bounds one = widget->BoundsIn(view);
    // The first widget found starts the bounds, so that the object's origin is not counted as
    // content.
    if (!all) all = one;
    all->Include(one.min);
    all->Include(one.max);
  }
  for (const SceneObject* child : object.Children()) {
    // An inactive child is left out with everything below it.
    if (child->IsActive()) IncludeActiveWidgets(*child, view, all);
  }
}

}  // namespace

// Adds a panel when the object has none, even from the const methods that measure.
Panel& ScrollView::Window() const { return Owner().GetOrAdd<Panel>(); }

// The content goes left as pages advance, hence the minus. At x -230 and a page width of 100 the
// place is 2.3: a flick to the left leads to 3, one to the right to 2, a slow end to the nearest,
// 2. The number of pages is not known here, so a flick at either end can give -1 or one past the
// last.
int ScrollView::PageAfterDrag(float pageWidth) const {
  const float place = -Owner().LocalPosition().x / pageWidth;
  const float page = momentum_.x < -kFlick  ? std::ceil(place)
                     : momentum_.x > kFlick ? std::ceil(place) - 1
                                            : std::nearbyint(place);
  return static_cast<int>(page);
}

// Lists are often filled and rewound before their screen is shown.
Bounds ScrollView::ContentBounds() const {
  std::optional<Bounds> all;
  IncludeActiveWidgets(Owner(), Owner(), all);
  if (all) return *all;
  const Rect window = Window().LocalRect();
  return {{window.x, window.y}, {window.x + window.width, window.y + window.height}};
}

void ScrollView::MoveBy(Vector3 way) {
  // The ends are not checked and the bars not updated here; callers do that where they need it.
  if (!IsEnabled() || (way.x == 0 && way.y == 0)) return;
  Owner().SetLocalPosition(Owner().LocalPosition() + way);
  Panel& window = Window();
  window.clipOffset = window.clipOffset - Vector2{way.x, way.y};
}

void ScrollView::ResetToStart() {
  momentum_ = {};
  isSpringing_ = false;
  // Rows that have just come, or come back, have no place yet. Inner grids first: they have a size.
  const auto grids = Owner().GetAllInChildren<Grid>();
  for (auto grid = grids.rbegin(); grid != grids.rend(); ++grid) (*grid)->Arrange();
  // Comes after the grids are arranged, since it measures the content.
  SetDragAmount(0, 0);
}

Vector2 ScrollView::DragAmount() const {
  const Rect window = Window().LocalRect();
  const Bounds content = ContentBounds();
  return {Horizontal(window, content).Amount(), Vertical(window, content).Amount()};
}

void ScrollView::SetDragAmount(float x, float y) {
  const Rect window = Window().LocalRect();
  const Bounds content = ContentBounds();
  const float right = Horizontal(window, content).WayTo(x);
  const float down = Vertical(window, content).WayTo(y);
  // A direction that the view does not scroll in stays as it is, whatever amount is passed.
  MoveBy({movement == Movement::Vertical ? 0 : right, movement == Movement::Horizontal ? 0 : -down,
          0});
  ShowInBars();
}

Vector3 ScrollView::WayBack(bool horizontal, bool vertical) const {
  const Rect window = Window().LocalRect();
  const Bounds content = ContentBounds();
  return {horizontal && movement != Movement::Vertical ? Horizontal(window, content).WayBack() : 0,
          vertical && movement != Movement::Horizontal ? -Vertical(window, content).WayBack() : 0,
          0};
}

bool ScrollView::RestrictWithinBounds(bool atOnce, bool horizontal, bool vertical) {
  const Vector3 way = WayBack(horizontal, vertical);
  // Less than a tenth of a unit counts as inside, so rounding does not set it moving.
  if (way.Length() < 0.1f) return false;
  if (atOnce) {
    MoveBy(way);
    momentum_ = {};
    ShowInBars();
  } else {
    // OnMotionStep does the moving, frame by frame.
    isSpringing_ = true;
  }
  return true;
}

void ScrollView::ContentChanged() {
  // Under a finger the content is left alone; Release starts the spring that brings it back.
  if (!IsDragging()) RestrictWithinBounds(true);
  // Needed even when nothing moved, as the thumb's length depends on the content's.
  ShowInBars();
}

bool ScrollView::WouldScroll(Vector2 way) const {
  if (movement == Movement::Both) return true;
  // A way of equal parts, such as {5, 5}, counts as vertical.
  return (std::abs(way.x) > std::abs(way.y)) == (movement == Movement::Horizontal);
}

bool ScrollView::Press() {
  // Read before the momentum is cleared below. Each further finger also stops the view and starts
  // the measuring afresh.
  const bool wasMoving = momentum_.Length() > kGlides;
  ++fingers_;
  momentum_ = fingerWay_ = {};
  fingerSeconds_ = 0;
  isSpringing_ = false;
  return wasMoving;
}

void ScrollView::Drag(const Touch& touch) {
  const Camera* camera = Camera::OfLayer(Owner().layer);
  const SceneObject* around = Owner().Parent();
  if (!camera || !IsEnabled()) return;
  Vector3 now = camera->ToWorld(touch.position);
  Vector3 before = camera->ToWorld(touch.position - touch.delta);
  // The local position is counted in the parent's space, so the finger's way has to be as well.
  if (around) now = around->ToLocal(now), before = around->ToLocal(before);
  Vector3 way = now - before;
  if (movement == Movement::Vertical) way.x = 0;
  if (movement == Movement::Horizontal) way.y = 0;
  way.z = 0;
  // Each finger reports its own way. Two that move 10 each add 5 each, and the view goes 10 with
  // them.
  way = way * (1 / static_cast<float>(std::max(fingers_, 1)));  // several move it together
  // Beyond the ends it follows at half the speed.
  if (WayBack(true, true).Length() > 0.1f) way = way * 0.5f;
  MoveBy(way);
  // Adds up what the view really moved, after the halving, so the momentum continues the visible
  // speed.
  dragged_ = dragged_ + Vector2{way.x, way.y};
  ShowInBars();
}

void ScrollView::Release() {
  // OnDisable may have set the count to 0 with fingers still down, so their later release must not
  // take it below.
  if (fingers_ > 0) --fingers_;
  if (fingers_ > 0) return;
  isSpringing_ = true;
  // It has left within this frame, so its last way tells of too little speed, unless it is all.
  const float seconds = Clock::UnscaledDeltaTime();
  // A touch that is over before a motion step has measured it leaves momentum_ at 0. Then this
  // frame's way decides: 10 units in 0.02 seconds make 500 per second. Otherwise the larger speed
  // stays.
  if (seconds > 0 && dragged_.Length() > momentum_.Length() * seconds) {
    momentum_ = dragged_ * (1 / seconds);
  }
}

void ScrollView::OnStart() {
  if (!horizontalBar && !verticalBar) return;
  for (const Ref<ScrollBar>& bar : {horizontalBar, verticalBar}) {
    if (!bar) continue;
    // The handler holds a Ref and tests it, as the bar can outlive the view.
    bar->changed.Add([view = Ref<ScrollView>(this)] {
      if (view) view->FollowBars();
    });
  }
  FollowBars();
}

void ScrollView::FollowBars() {
  // A direction without a bar keeps the amount it has.
  const Vector2 now = DragAmount();
  momentum_ = {};
  isSpringing_ = false;
  // This ends in ShowInBars, whose Follow calls no handlers, so the bars and the view do not call
  // each other in circles.
  SetDragAmount(horizontalBar ? horizontalBar->Value() : now.x,
                verticalBar ? verticalBar->Value() : now.y);
}

void ScrollView::OnDisable() {
  // No release is waited for; otherwise the view would still count as dragged when it is enabled
  // again.
  fingers_ = 0;
  momentum_ = dragged_ = {};
}

void ScrollView::OnMotionStep() {
  // Unscaled, so lists also glide while game time is slowed or stands still.
  const float seconds = Clock::UnscaledDeltaTime();
  const Vector2 dragged = std::exchange(dragged_, {});
  if (IsDragging()) {
    // Time spent resting before the first move would count as slowness.
    if (fingerWay_ == Vector2() && dragged == Vector2()) return;  // it has not begun to move
    // Way and time fade alike, so their quotient is an average speed in which recent frames weigh
    // most. A steady 5 units per 0.01 seconds gives 500 from the first frame on. If the finger
    // then rests, the way fades while time is still added, and the speed falls towards 0, so
    // letting go after a pause throws nothing.
    const float kept = std::exp2(-seconds / kFingerHalves);
    fingerWay_ = fingerWay_ * kept + dragged;
    fingerSeconds_ = fingerSeconds_ * kept + seconds;
    if (fingerSeconds_ > 0) momentum_ = fingerWay_ * (1 / fingerSeconds_);
    return;
  }
  if (momentum_.Length() > kStill) {
    // A finger that has just left went a part of this frame's way.
    const Vector2 way = momentum_ * seconds - dragged;
    MoveBy({way.x, way.y, 0});
    momentum_ = momentum_ * std::exp2(-seconds / kMomentumHalves);
    // Keeps the check below running, so gliding past an end is caught in the same step.
    isSpringing_ = true;
    ShowInBars();
  } else {
    momentum_ = {};
  }
  if (!isSpringing_) return;
  const Vector3 back = WayBack(true, true);
  // The last half unit is taken at once, as halving would never quite arrive. The spring stays on
  // while there is momentum.
  if (back.Length() < 0.5f) {
    MoveBy(back);
    isSpringing_ = momentum_.Length() > 0;
  } else {
    // 40 units beyond the end become 20 after 0.06 seconds. The momentum fades at the same pace
    // here, much faster than in free gliding.
    MoveBy(back * (1 - std::exp2(-seconds / kSpringHalves)));
    momentum_ = momentum_ * std::exp2(-seconds / kSpringHalves);
  }
  ShowInBars();
}

void ScrollView::ShowInBars() const {
  // Measuring goes through all widgets below, so it is spared when there is no bar.
  if (!horizontalBar && !verticalBar) return;
  const Rect window = Window().LocalRect();
  const Bounds content = ContentBounds();
  const auto show = [](const Ref<ScrollBar>& bar, const Track& track) {
    if (!bar) return;
    // A window of 100 on content of 400 gives a thumb of 0.25. Content without length counts as
    // wholly shown.
    const float shown = track.contentLength > 0 ? track.windowLength / track.contentLength : 1;
    bar->Follow(track.Amount(), std::min(shown, 1.0f));
  };
  show(horizontalBar, Horizontal(window, content));
  show(verticalBar, Vertical(window, content));
}

void ScrollView::Register() {
  Registry::Enumeration<Movement>("ScrollView+Movement")
      .Entry("Horizontal", Movement::Horizontal)
      .Entry("Vertical", Movement::Vertical)
      .Entry("Both", Movement::Both);
  // dragAmount is registered with a getter alone; scripts scroll through SetDragAmount, which
  // takes both directions at once.
  Registry::Class<ScrollView, Component>("ScrollView")
      .ForScripts()
      .Fields<&ScrollView::movement, &ScrollView::horizontalBar, &ScrollView::verticalBar>()
      .Property<&ScrollView::Momentum, &ScrollView::SetMomentum>("momentum")
      .Property<&ScrollView::IsDragging>("isDragging")
      .Property<&ScrollView::DragAmount>("dragAmount")
      .Operations<&ScrollView::ResetToStart, &ScrollView::SetDragAmount, &ScrollView::MoveBy,
                  &ScrollView::RestrictWithinBounds>();
}

}  // namespace engine
