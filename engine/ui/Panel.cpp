/*
 * Gathers the quads of its widgets into one list in world coordinates and draws them in runs of
 * equal material. Update sorts the widgets if needed, refreshes those out of date and calls
 * Collect only when something changed. Draw just reads the result, so Update must have run before.
 * The clip is worked out while drawing, so moving it needs no new collecting.
 */
#include "engine/ui/Panel.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/Widget.h"

namespace engine {

void Panel::SetDepth(int depth) {
  if (depth_ == depth) return;
  depth_ = depth;
  Canvas::OrderChanged();
}

void Panel::SetAlpha(float alpha) {
  if (alpha_ == alpha) return;
  alpha_ = alpha;
  AlphaChanged();
}

Rect Panel::LocalRect() const {
  if (!isClipping) return {};
  const Vector2 centre = clipCentre + clipOffset;
  return {centre.x - clipSize.x * 0.5f, centre.y - clipSize.y * 0.5f, clipSize.x, clipSize.y};
}

void Panel::Fit(Rect rect) {
  const Vector3 position = Owner().LocalPosition();
  clipSize = {rect.width, rect.height};
  // The reverse of LocalRect, for a rectangle in the parent's units: x 0, width 200, position 30
  // and offset 10 give 100 - 30 - 10 = 60.
  clipCentre =
      Vector2{rect.x + rect.width * 0.5f - position.x, rect.y + rect.height * 0.5f - position.y} -
      clipOffset;
}

bool Panel::Shows(Vector3 world) const {
  if (!isClipping) return true;
  const Vector3 local = Owner().ToLocal(world);
  return LocalRect().Contains({local.x, local.y});
}

int Panel::StartingQueue() const {
  Canvas::Panels();  // makes sure that it is right
  return startingQueue_;
}

float Panel::Density() const { return root_ ? root_->Density() : 1; }

void Panel::Update() {
  if (!isSorted_) {
    std::ranges::sort(widgets_, [](const Widget* a, const Widget* b) {
      // order_ decides between equal depths, since this sort does not keep equal elements in their
      // order.
      return a->depth_ != b->depth_ ? a->depth_ < b->depth_ : a->order_ < b->order_;
    });
  }
  const uint32_t alphaVersion = AlphaVersion();
  const auto surroundings = Widget::Surroundings::Now();
  // A new order needs collecting even if each widget is up to date.
  bool isUpToDate = isSorted_;
  for (Widget* widget : widgets_) {
    if (widget->IsUpToDate(alphaVersion, surroundings)) continue;
    widget->Refresh(alphaVersion, surroundings);
    isUpToDate = false;
  }
  isSorted_ = true;
  if (!isUpToDate) Collect();
}

void Panel::Collect() {
  quads_.clear();
  runs_.clear();
  for (const Widget* widget : widgets_) {
    const std::vector<Vertex>& own = widget->quads_;
    if (own.empty()) continue;
    float alpha = 1;
    // Alphas multiply up the chain: two areas at 0.5 leave 0.25.
    for (const Area* area = widget->above_; area; area = area->above_) alpha *= area->Alpha();
    if (alpha <= 0) continue;

    // Only neighbours share a run, since the drawing order must hold: materials A, A, B, A give
    // three runs.
    if (runs_.empty() || runs_.back().material != widget->material_) {
      runs_.push_back({widget->material_, quads_.size(), 0});
    }
    runs_.back().count += own.size();
    const Placement world = PlacementOf(*widget);
    // Counted in 256ths, so that full alpha changes nothing: 255 * 256 >> 8 is 255, while a half
    // gives 255 * 128 >> 8 = 127.
    const auto share = static_cast<uint32_t>(std::clamp(alpha, 0.0f, 1.0f) * 256 + 0.5f);
    const size_t first = quads_.size();
    quads_.resize(first + own.size());
    // Taken after the resize, which may move the vertices.
    Vertex* to = quads_.data() + first;
    for (const Vertex& vertex : own) {
      const Vector2 p = vertex.position;
      to->position = {world.columnX.x * p.x + world.columnY.x * p.y + world.origin.x,
                      world.columnX.y * p.x + world.columnY.y * p.y + world.origin.y};
      to->texture = vertex.texture;
      to->colour = vertex.colour;
      to->colour.a = static_cast<uint8_t>(vertex.colour.a * share >> 8);
      ++to;
    }
  }
}

Placement Panel::PlacementOf(const Widget& widget) const {
  Placement world = widget.Owner().WorldPlacement();
  if (!widget.SnapsToPixels()) return world;
  // The middle of the screen is a whole pixel only when its size is even.
  const auto snap = [density = Density()](float& place, int screen) {
    const float middle = static_cast<float>(screen) * 0.5f;
    // At a width of 1279 and density 1 the middle is 639.5, so 0 becomes 640 - 639.5 = 0.5; at
    // 1280 it stays 0.
    place = (std::round(place * density + middle) - middle) / density;
  };
  snap(world.origin.x, Screen::Width());
  snap(world.origin.y, Screen::Height());
  return world;
}

void Panel::Draw(DrawList& list, const View& view) const {
  if (isClipping) {
    const Rect rect = LocalRect();
    // Starts inside out, so that the first corner sets each side. All four corners count because
    // the panel may be turned; the clip is the upright box around them.
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const float x : {rect.x, rect.x + rect.width}) {
      for (const float y : {rect.y, rect.y + rect.height}) {
        const Vector3 world = Owner().ToWorld({x, y, 0});
        const Vector2 pixel = view.ToPixel({world.x, world.y});
        low = {std::min(low.x, pixel.x), std::min(low.y, pixel.y)};
        high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
      }
    }
    const auto whole = [](float edge) {
      // lround gives no usable result for what a long cannot hold, so the edge is clamped first.
      return static_cast<int>(std::lround(std::clamp(edge, -1e6f, 1e6f)));
    };
    list.SetClip({whole(low.x), whole(low.y), whole(high.x), whole(high.y)});
  }
  for (const Run& run : runs_) {
    run.material->Draw(list, std::span(quads_).subspan(run.first, run.count), view);
  }
  // Keeps the clip from reaching what is drawn next into the list.
  list.ClearClip();
}

void Panel::Register() {
  Registry::Class<Panel, Area>("Panel")
      .ForScripts()
      .Property<&Panel::Depth, &Panel::SetDepth>("depth")
      .Fields<&Panel::hasRelativeDepth, &Panel::isClipping, &Panel::clipCentre, &Panel::clipSize,
              &Panel::clipOffset>()
      .Property<&Panel::StartingQueue>("startingQueue");
}

}  // namespace engine
