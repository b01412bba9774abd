/*
 * Keeps a widget's size, pivot, colour and drawn part, and the quads built from them. The setters
 * store a value and mark the change; Refresh does the work later, asking the virtual GetMaterial
 * and Fill and then cropping the result. IsUpToDate compares the present state with what Refresh
 * last noted. LocalRect places the rectangle around the pivot, and the collider, the bounds and
 * the crop all follow from it.
 */
#include "engine/ui/Widget.h"

#include <cmath>

#include "engine/draw/Font.h"
#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Panel.h"

namespace engine {

namespace {

// Cuts upright quads to `part`; others stay whole.
void Crop(std::vector<Vertex>& quads, Rect part) {
  // Gives the kept stretch as parts of the quad's length: 0 to 10 cut to 4 to 20 gives 0.4 and 1.
  // A quad wholly outside has both ends clamped to the same border and is dropped. `low` must not
  // exceed `high`, as std::clamp demands.
  const auto cut = [](float from, float to, float low, float high, float& start, float& end) {
    const float length = to - from;
    if (length == 0) return false;
    start = (std::clamp(from, low, high) - from) / length;
    end = (std::clamp(to, low, high) - from) / length;
    return start != end;
  };
  size_t kept = 0;
  for (size_t i = 0; i + 4 <= quads.size(); i += 4) {
    // Copies, because the kept quads are moved up within the same vector and `out` may be this
    // very quad.
    const Vertex a = quads[i], b = quads[i + 1], c = quads[i + 2], d = quads[i + 3];
    Vertex* out = &quads[kept];
    const bool isUpright = a.position.x == b.position.x && b.position.y == c.position.y &&
                           c.position.x == d.position.x && d.position.y == a.position.y;
    if (isUpright) {
      float left, right, bottom, top;
      if (!cut(a.position.x, c.position.x, part.x, part.x + part.width, left, right) ||
          !cut(a.position.y, c.position.y, part.y, part.y + part.height, bottom, top)) {
        continue;
      }
      // Both along the lower edge and up from it, whichever way the texture is turned.
      const auto corner = [&](const Vertex& as, float x, float y) {
        // Position and texture move by the same parts, so the picture is cut and not squeezed.
        // `as` gives only the colour.
        return Vertex{a.position + (d.position - a.position) * x + (b.position - a.position) * y,
                      a.texture + (d.texture - a.texture) * x + (b.texture - a.texture) * y,
                      as.colour};
      };
      out[0] = corner(a, left, bottom);
      out[1] = corner(b, left, top);
      out[2] = corner(c, right, top);
      out[3] = corner(d, right, bottom);
    } else {
      out[0] = a, out[1] = b, out[2] = c, out[3] = d;
    }
    kept += 4;
  }
  quads.resize(kept);
}

}  // namespace

void Widget::SetSize(int width, int height) {
  // Tested here as well as in TakeSize, or OnResized would be called for a size that stays the
  // same.
  if (width_ == width && height_ == height) return;
  TakeSize(width, height);
  OnResized();
}

void Widget::TakeSize(int width, int height) {
  if (width_ == width && height_ == height) return;
  width_ = width;
  height_ = height;
  Changed();
  if (resizesCollider) ResizeCollider();
}

void Widget::AddRect(std::vector<Vertex>& quads, Rect place, Rect texture, Colour32 colour) {
  // Lower left, upper left, upper right, lower right. Crop relies on this order to recognise
  // upright quads.
  const Vector2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  for (const Vector2 corner : corners) {
    quads.push_back({{place.x + corner.x * place.width, place.y + corner.y * place.height},
                     {texture.x + corner.x * texture.width, texture.y + corner.y * texture.height},
                     colour});
  }
}

void Widget::SetPivot(Pivot pivot) {
  if (pivot_ == pivot) return;
  pivot_ = pivot;
  Changed();
  if (resizesCollider) ResizeCollider();
}

Vector2 PartOf(Pivot pivot) {
  const int place = static_cast<int>(pivot);
  // Needs the pivots numbered from 0 in rows of three from the top. The number 5 gives column 2
  // and, counted from below, row 1, hence {1, 0.5}.
  const int column = place % 3, row = 2 - place / 3;
  return {static_cast<float>(column) * 0.5f, static_cast<float>(row) * 0.5f};
}

void Widget::SetDepth(int depth) {
  if (depth_ == depth) return;
  depth_ = depth;
  // The depth changes no quad, so the panel is told and the widget's own quads stay valid.
  if (panel_) panel_->DepthsChanged();
}

void Widget::SetColour(Colour colour) {
  if (colour_ == colour) return;
  // Called only when the alpha differs and there are children; any other colour change concerns
  // just this widget's quads.
  if (colour_.a != colour.a && !Owner().Children().empty()) AlphaChanged();
  colour_ = colour;
  Changed();
}

void Widget::SetDrawnPart(Rect part) {
  if (drawnPart_ == part) return;
  drawnPart_ = part;
  Changed();
}

void Widget::ResizeCollider() {
  auto* collider = Owner().Get<BoxCollider>();
  if (!collider) return;
  const Rect rect = LocalRect();
  collider->centre = {rect.x + rect.width * 0.5f, rect.y + rect.height * 0.5f, 0};
  collider->size = {rect.width, rect.height, 0};
}

Rect Widget::LocalRect() const {
  const Vector2 pivot = PivotPart();
  const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
  // The pivot lies at the object's origin: 200 by 100 with a pivot part of {0.5, 0.5} gives {-100,
  // -50, 200, 100}.
  return {-pivot.x * width, -pivot.y * height, width, height};
}

void Widget::Fit(Rect rect) {
  const Vector2 pivot = PivotPart();
  const Vector3 position = Owner().LocalPosition();
  // The reverse of LocalRect: the object goes to where the pivot lies in `rect`, and keeps its z.
  // An x of 10, a width of 100 and a pivot part of 0.5 give 60. The size is rounded to whole
  // units, the position is not.
  Owner().SetLocalPosition(
      {rect.x + pivot.x * rect.width, rect.y + pivot.y * rect.height, position.z});
  SetSize(static_cast<int>(std::lround(rect.width)), static_cast<int>(std::lround(rect.height)));
}

Bounds Widget::BoundsIn(const SceneObject& relativeTo) const {
  const Rect rect = LocalRect();
  const auto corner = [&](float x, float y) {
    return relativeTo.ToLocal(Owner().ToWorld({rect.x + x * rect.width, rect.y + y * rect.height}));
  };
  // Starts from a corner, since empty bounds would draw in the origin. All four corners count
  // because the object may be turned against `relativeTo`.
  Bounds bounds{corner(0, 0), corner(0, 0)};
  bounds.Include(corner(1, 0));
  bounds.Include(corner(1, 1));
  bounds.Include(corner(0, 1));
  return bounds;
}

Bounds Widget::BoundsOf(SceneObject& object, const SceneObject& relativeTo) {
  Bounds all;
  bool isFirst = true;
  for (const Widget* widget : object.GetAllInChildren<Widget>()) {
    if (!widget->IsEnabled()) continue;
    const Bounds one = widget->BoundsIn(relativeTo);
    // The first widget replaces the initial bounds for the same reason. Without any enabled
    // widget, those initial bounds are returned.
    if (isFirst) all = one;
    isFirst = false;
    all.Include(one.min);
    all.Include(one.max);
  }
  return all;
}

Panel* Widget::GetPanel() const {
  if (!IsActiveAndEnabled()) return Owner().GetInParents<Panel>();
  Canvas::Panels();  // makes sure that `panel_` is right
  return panel_.Get();
}

Widget::Surroundings Widget::Surroundings::Now() {
  return {GlyphSheet::Version(), Atlas::Version(), Screen::Width(), Screen::Height()};
}

bool Widget::IsUpToDate(uint32_t alphaVersion, const Surroundings& now) const {
  return !changed_ && filledIn_ == now && placementSeen_ == Owner().PlacementVersion() &&
         alphaSeen_ == alphaVersion;
}

void Widget::Refresh(uint32_t alphaVersion, const Surroundings& now) {
  if (changed_ || filledIn_ != now) {
    // Cleared before GetMaterial and Fill run, so that a change marked by them is kept for the
    // next Refresh.
    changed_ = false;
    filledIn_ = now;
    quads_.clear();
    material_ = GetMaterial();
    if (material_ && colour_.a > 0) Fill(quads_);
    // The drawn part is given in parts of the rectangle: {0, 0, 0.5, 1} keeps the left half.
    // Cropping after Fill makes it work for every kind of widget.
    if (!(drawnPart_ == Rect{0, 0, 1, 1})) {
      const Rect rect = LocalRect();
      Crop(quads_, {rect.x + drawnPart_.x * rect.width, rect.y + drawnPart_.y * rect.height,
                    drawnPart_.width * rect.width, drawnPart_.height * rect.height});
    }
  }
  // Noted even when the quads were kept: a move or another alpha version alone does not fill them
  // again.
  placementSeen_ = Owner().PlacementVersion();
  alphaSeen_ = alphaVersion;
}

void Widget::Register() {
  Registry::Enumeration<Pivot>("Pivot")
      .Entry("TopLeft", Pivot::TopLeft)
      .Entry("Top", Pivot::Top)
      .Entry("TopRight", Pivot::TopRight)
      .Entry("Left", Pivot::Left)
      .Entry("Centre", Pivot::Centre)
      .Entry("Right", Pivot::Right)
      .Entry("BottomLeft", Pivot::BottomLeft)
      .Entry("Bottom", Pivot::Bottom)
      .Entry("BottomRight", Pivot::BottomRight);
  Registry::Class<Widget, Area>("Widget")
      .ForScripts()
      .Property<&Widget::GetPivot, &Widget::SetPivot>("pivot")
      .Fields<&Widget::resizesCollider>()
      .Property<&Widget::Width, &Widget::SetWidth>("width")
      .Property<&Widget::Height, &Widget::SetHeight>("height")
      .Property<&Widget::Depth, &Widget::SetDepth>("depth")
      .Property<&Widget::GetColour, &Widget::SetColour>("colour")
      .Property<&Widget::DrawnPart, &Widget::SetDrawnPart>("drawnPart")
      .Operations<&Widget::MakePixelPerfect, &Widget::ResizeCollider>();
}

}  // namespace engine
