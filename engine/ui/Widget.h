#pragma once

// A rectangle on the screen with a size, a pivot, a colour and a depth. By itself it draws nothing
// and serves as a container; Sprite, Label and Picture show something. A widget of the game's own
// supplies two things, and calls Changed() when they are to be asked for again:
//
//   std::shared_ptr<Material> GetMaterial() const override;   // none: nothing is drawn
//   void Fill(std::vector<Vertex>& quads) override;   // around its object, y upward
//
// Geometry is kept: a widget that does not change costs nothing, nor does setting a value that is
// already set.

#include <memory>
#include <vector>

#include "engine/draw/Material.h"
#include "engine/screen/Area.h"
#include "engine/screen/Bounds.h"

namespace engine {

class Panel;

enum class Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight };
Vector2 PartOf(Pivot pivot);  // of a rectangle, from its lower left corner, 0 to 1

class Widget : public Area {
 public:
  int Width() const { return width_; }
  int Height() const { return height_; }
  void SetWidth(int width) { SetSize(width, height_); }
  void SetHeight(int height) { SetSize(width_, height); }
  void SetSize(int width, int height);

  Pivot GetPivot() const { return pivot_; }
  void SetPivot(Pivot pivot);  // the rectangle stays where its object is: it moves on the screen
  // Where the object stands in the rectangle, from the lower left, 0 to 1.
  Vector2 PivotPart() const { return PartOf(pivot_); }

  int Depth() const { return depth_; }
  void SetDepth(int depth);

  Colour GetColour() const { return colour_; }
  void SetColour(Colour colour);
  float Alpha() const override { return colour_.a; }
  void SetAlpha(float alpha) override { SetColour({colour_.r, colour_.g, colour_.b, alpha}); }

  // Shows only a part of the widget: x and y from the lower left, 0 to 1.
  Rect DrawnPart() const { return drawnPart_; }
  void SetDrawnPart(Rect part);

  // The collider of the same object follows the size.
  bool resizesCollider = false;
  void ResizeCollider();

  // Takes the size of what it shows.
  virtual void MakePixelPerfect() {}

  Rect LocalRect() const override;
  // Of this widget, or of all shown widgets of `object` and below, in the space of `relativeTo`.
  Bounds BoundsIn(const SceneObject& relativeTo) const;
  static Bounds BoundsOf(SceneObject& object, const SceneObject& relativeTo);

  Panel* GetPanel() const;  // the one that draws it

  virtual std::shared_ptr<Material> GetMaterial() const { return nullptr; }
  virtual void Fill(std::vector<Vertex>& /*quads*/) {}
  void Changed() { changed_ = true; }

  static void Register();

 protected:
  // Texts do: their object is drawn on the next whole pixel.
  virtual bool SnapsToPixels() const { return false; }
  // The size has changed; a label lays its text out again.
  virtual void OnResized() {}
  // Adds an upright quad.
  static void AddRect(std::vector<Vertex>& quads, Rect place, Rect texture, Colour32 colour);
  // Without telling OnResized.
  void TakeSize(int width, int height);
  void Fit(Rect rect) override;

 private:
  friend class Canvas;
  friend class Panel;
  // What geometry depends on beside the widget: characters are drawn for the pixels of the screen
  // and may move to another sheet, atlases may show another texture.
  struct Surroundings {
    int glyphs = 0;
    uint32_t atlases = 0;
    int screenWidth = 0, screenHeight = 0;
    bool operator==(const Surroundings&) const = default;
    static Surroundings Now();
  };
  bool IsUpToDate(uint32_t alphaVersion, const Surroundings& now) const;
  void Refresh(uint32_t alphaVersion, const Surroundings& now);

  int width_ = 100;
  int height_ = 100;
  int depth_ = 0;
  Pivot pivot_ = Pivot::Centre;
  Colour colour_;
  Rect drawnPart_{0, 0, 1, 1};

  bool changed_ = true;
  Surroundings filledIn_;  // a widget that was hidden meanwhile finds out by this
  uint32_t placementSeen_ = 0;
  uint32_t alphaSeen_ = 0;
  uint32_t order_ = 0;  // in the tree
  Ref<Panel> panel_;
  std::vector<Vertex> quads_;
  std::shared_ptr<Material> material_;
};

}  // namespace engine
