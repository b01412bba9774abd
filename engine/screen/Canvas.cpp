/*
 * Flattens the shown scene tree into lists of panels, cameras, drawables, colliders and areas,
 * then draws and answers touch questions from them. The lists live in one static Parts and are
 * rebuilt lazily: a change only clears a flag, and the next call of Arranged() walks the tree
 * again. In a frame with a renderer, anchors are updated first, then panel geometry, then the draw
 * list is filled and handed over. Touch tests read the same lists, so what is drawn on top is also
 * what is hit first.
 */
#include "engine/screen/Canvas.h"

#include <algorithm>
#include <limits>

#include "engine/draw/Font.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawable.h"
#include "engine/screen/Gui.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touching.h"
#include "engine/ui/Widget.h"

namespace engine {

namespace {

// Leaves room between panels for drawables: the panels start at 3000, 3100, 3200 and so on, so a
// drawable with queue 3150 lies over the second panel and under the third.
constexpr int kQueuesOfAPanel = 100;

struct Touchable {
  BoxCollider* collider;
  const Panel* panel;    // none: below all panels
  const Widget* widget;  // whose depth counts; none: below all widgets
};

}  // namespace

struct Canvas::Parts {
  std::unique_ptr<Renderer> renderer;
  Colour32 background{0, 0, 0, 255};
  DrawList list;

  bool isArranged = false;
  uint32_t treeVersion = 0;
  std::vector<Camera*> cameras;  // in drawing order
  std::vector<Panel*> panels;
  std::vector<Drawable*> drawables;
  std::vector<Touchable> touchables;
  std::vector<Area*> areas;  // those above come first

  // Shared by the whole recursion of Walk, which clears it on entry, so an object must be done
  // with it before its children are walked.
  std::vector<ScreenPart*> ofObject;  // of the object at work
  // Set when a widget has no panel above it; Arrange then gives one to the root object.
  SceneObject* withoutPanel = nullptr;
  ScreenRoot* firstRoot = nullptr;

  // What the objects above give to those below.
  struct Above {
    Panel* panel = nullptr;
    Area* area = nullptr;
    ScreenRoot* root = nullptr;
  };
  void Arrange();
  // Takes `above` by value, so what an object adds reaches its children but not its siblings.
  const Widget* Walk(SceneObject& object, Above above);
  void EnterPanel(Panel& panel, Above& above);
  void EnterWidget(Widget& widget, Above& above);
};

Canvas::Parts& Canvas::All() {
  static Parts parts;
  return parts;
}

Canvas::Parts& Canvas::Arranged() {
  Parts& parts = All();
  // The flag covers changes that parts report themselves, the version covers changes of the tree.
  if (!parts.isArranged || parts.treeVersion != SceneObject::TreeVersion()) parts.Arrange();
  return parts;
}

void Canvas::Start(std::unique_ptr<Renderer> renderer) {
  All().renderer = std::move(renderer);
  All().isArranged = false;
  Frame::Add(Frame::Step::Input, &Input::Sample);
  Frame::Add(Frame::Step::UiEvents, &Touching::Deliver);
  Frame::Add(Frame::Step::Drawing, &Canvas::DrawFrame);
}

void Canvas::Stop() {
  // Fresh Parts destroy the renderer and start out not arranged, so the next question walks the
  // tree again.
  All() = Parts();
  Touching::Reset();
  Input::Reset();
}

void Canvas::SetBackground(Colour32 colour) { All().background = colour; }

Renderer* Canvas::GetRenderer() { return All().renderer.get(); }

// This is the live list: the next arranging clears and refills it, so don't change the order while
// iterating over it.
const std::vector<Panel*>& Canvas::Panels() { return Arranged().panels; }

const std::vector<Camera*>& Canvas::Cameras() { return Arranged().cameras; }

void Canvas::OrderChanged() { All().isArranged = false; }

// --- the order ---

void Canvas::Parts::Arrange() {
  // Set before the walk, so that a change reported during it clears the flag again and leads to
  // another walk.
  isArranged = true;
  treeVersion = SceneObject::TreeVersion();
  cameras.clear();
  panels.clear();
  drawables.clear();
  touchables.clear();
  areas.clear();
  firstRoot = nullptr;
  for (SceneObject* root : Scenes::Roots()) {
    if (!root->IsShown()) continue;
    withoutPanel = nullptr;
    Walk(*root, {});
    if (withoutPanel) {
      root->Add<Panel>();
      // Starts over, because the widgets without a panel were left out of the lists.
      return Arrange();
    }
  }
  // The sort must be stable: panels of equal depth keep the order in which the tree was walked.
  std::ranges::stable_sort(panels, {}, &Panel::finalDepth_);
  std::ranges::stable_sort(cameras,
                           [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  for (Camera* camera : cameras) {
    // A camera outside the tree of a root uses the first one found; it stays null if there is
    // none.
    if (!camera->root_) camera->root_ = firstRoot;
  }
  for (size_t i = 0; i < panels.size(); ++i) {
    panels[i]->startingQueue_ = Drawable::kFirstQueue + static_cast<int>(i) * kQueuesOfAPanel;
  }
  for (Drawable* drawable : drawables) {
    // Needs the starting queues from the loop above and must come before the sort below. It writes
    // the field directly, since SetQueue would mark the order as changed while it is being made.
    if (drawable->followsPanel && drawable->panel_)
      drawable->queue_ = drawable->panel_->startingQueue_;
  }
  std::ranges::stable_sort(drawables, {}, &Drawable::GetQueue);
}

// Returns the lowest widget of the object and below: it gives its depth to a collider above that
// has no widget of its own.
const Widget* Canvas::Parts::Walk(SceneObject& object, Above above) {
  ofObject.clear();
  for (Component* component : object.Components()) {
    if (!component->IsActiveAndEnabled()) continue;
    auto* part = dynamic_cast<ScreenPart*>(component);
    if (!part) continue;
    // A panel takes in what is on its own object, wherever it stands there.
    if (auto* panel = dynamic_cast<Panel*>(part)) {
      EnterPanel(*panel, above);
    } else if (auto* root = dynamic_cast<ScreenRoot*>(part)) {
      above.root = root;
      if (!firstRoot) firstRoot = root;
    } else {
      // Kept back until the panels and roots of this object are known, since these parts take them
      // from `above`.
      ofObject.push_back(part);
    }
  }
  const Widget* own = nullptr;
  const size_t firstTouchable = touchables.size();
  for (ScreenPart* part : ofObject) {
    if (auto* widget = dynamic_cast<Widget*>(part)) {
      EnterWidget(*widget, above);
      own = widget;
    } else if (auto* collider = dynamic_cast<BoxCollider*>(part)) {
      touchables.push_back({collider, above.panel, nullptr});
    } else if (auto* camera = dynamic_cast<Camera*>(part)) {
      camera->root_ = above.root;
      cameras.push_back(camera);
    } else if (auto* drawable = dynamic_cast<Drawable*>(part)) {
      drawable->panel_ = above.panel;
      drawables.push_back(drawable);
    }
  }
  // The object's own colliders end here; those of its children are appended behind them and have
  // their widgets already.
  const size_t endTouchable = touchables.size();
  const Widget* lowest = own;
  for (SceneObject* child : object.Children()) {
    if (!child->IsShown()) continue;
    const Widget* below = Walk(*child, above);
    // Only a truly lower depth replaces the widget, so of equals the first one found stays.
    if (below && (!lowest || below->Depth() < lowest->Depth())) lowest = below;
  }
  for (size_t i = firstTouchable; i < endTouchable; ++i) {
    // A collider on an object without a widget, above widgets of depths 5 and 8, counts as depth
    // 5.
    touchables[i].widget = own ? own : lowest;
  }
  return lowest;
}

void Canvas::Parts::EnterPanel(Panel& panel, Above& above) {
  panel.above_ = above.area;
  panel.root_ = above.root;
  panel.finalDepth_ = panel.depth_;
  // The outer panel was entered earlier, so its final depth is ready: 10 outside and 2 here make
  // 12.
  if (panel.hasRelativeDepth && above.panel) panel.finalDepth_ += above.panel->finalDepth_;
  panel.widgets_.clear();
  panel.isSorted_ = false;
  areas.push_back(&panel);
  panels.push_back(&panel);
  above.area = above.panel = &panel;
}

void Canvas::Parts::EnterWidget(Widget& widget, Above& above) {
  if (!above.panel) {
    withoutPanel = &widget.Owner();
    return;
  }
  widget.above_ = above.area;
  widget.panel_ = above.panel;
  // The index in `areas`, taken before the widget is added, so it grows in tree order and a parent
  // has a lower one than its children.
  widget.order_ = static_cast<uint32_t>(areas.size());
  above.panel->widgets_.push_back(&widget);
  areas.push_back(&widget);
  above.area = &widget;
}

// --- touches ---

BoxCollider* Canvas::TopmostAt(Vector2 point, bool throughLocks) {
  const Rect screen{0, 0, static_cast<float>(Screen::Width()),
                    static_cast<float>(Screen::Height())};
  if (!screen.Contains(point)) return nullptr;
  const Parts& parts = Arranged();
  // Of equals, the later one in the tree wins.
  const auto isAbove = [](const Touchable& a, const Touchable& b) {
    // Expects `a` to come later in the list than `b`. A panel beats none, and the higher starting
    // queue beats the lower; only within the same panel do widget depths count.
    if (a.panel != b.panel) {
      return a.panel && (!b.panel || a.panel->StartingQueue() > b.panel->StartingQueue());
    }
    return !b.widget || (a.widget && a.widget->Depth() >= b.widget->Depth());
  };
  // Goes backwards from the camera drawn last. The first camera with a hit decides, even if a
  // collider seen by a lower camera has a higher panel.
  for (size_t i = parts.cameras.size(); i-- > 0;) {
    const Camera& camera = *parts.cameras[i];
    const Vector3 world = camera.ToWorld(point);
    const Touchable* top = nullptr;
    for (const Touchable& touchable : parts.touchables) {
      const BoxCollider& collider = *touchable.collider;
      if (!camera.Sees(collider.Owner().layer) || !collider.Contains(world)) continue;
      if (throughLocks && collider.isLock) continue;
      // Skips what the panel does not show at this point.
      if (touchable.panel && !touchable.panel->Shows(world)) continue;
      if (!top || isAbove(touchable, *top)) top = &touchable;
    }
    if (top) return top->collider;
  }
  return nullptr;
}

// --- the frame ---

void Canvas::Update() {
  Parts& parts = Arranged();
  // Goes by index and reads the size each time, because arranging in between refills the vector
  // and would invalidate iterators. Areas above come first, so anchors below build on updated
  // ones.
  for (size_t i = 0; i < parts.areas.size(); ++i) parts.areas[i]->UpdateAnchors();
  if (!parts.isArranged) Arranged();  // an anchored widget may have shown or hidden something
  GlyphSheet::DrawOn([&] {
    for (Panel* panel : parts.panels) panel->Update();
  });
}

void Canvas::Draw(DrawList& list) {
  const Parts& parts = Arranged();
  list.Begin(Screen::Width(), Screen::Height());
  for (const Camera* camera : parts.cameras) {
    const View view = camera->GetView();
    // Merges two sorted lists: before each panel come the drawables with a lower queue, and the
    // iterator moves on even past those this camera does not see.
    auto outside = parts.drawables.begin();
    const auto drawOutsideUpTo = [&](int queue) {
      for (; outside != parts.drawables.end() && (*outside)->GetQueue() < queue; ++outside) {
        if (camera->Sees((*outside)->Owner().layer)) (*outside)->Draw(list, view);
      }
    };
    for (const Panel* panel : parts.panels) {
      drawOutsideUpTo(panel->startingQueue_);
      if (camera->Sees(panel->Owner().layer)) panel->Draw(list, view);
    }
    drawOutsideUpTo(std::numeric_limits<int>::max());
  }
  Gui::Draw(list);
  list.DropCovered();
}

void Canvas::DrawFrame() {
  Parts& parts = All();
  // Without a renderer no panel geometry is built, but anchors still have to move so that bounds
  // and touches are right.
  if (!parts.renderer) {
    Parts& arranged = Arranged();
    for (size_t i = 0; i < arranged.areas.size(); ++i) arranged.areas[i]->UpdateAnchors();
    parts.list.Begin(Screen::Width(), Screen::Height());
    Gui::Draw(parts.list);  // its windows act while they are drawn
    return;
  }
  Update();
  Draw(parts.list);
  parts.renderer->Draw(parts.list, parts.background);
}

}  // namespace engine
