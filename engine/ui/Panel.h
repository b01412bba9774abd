#pragma once

// Groups the widgets below it, up to the next panel: they are drawn and touched together, at the
// panel's depth. A panel can show only what lies in its clipping rectangle; scroll views move that.

#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Material.h"
#include "engine/screen/Area.h"

namespace engine {

class ScreenRoot;
class Widget;

class Panel : public Area {
 public:
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  // The depth counts from that of the panel above, wherever that is put: for lists in windows.
  bool hasRelativeDepth = false;
  float Alpha() const override { return alpha_; }
  void SetAlpha(float alpha) override;

  // The clipping rectangle, around its object: centre + offset, size.
  bool isClipping = false;
  Vector2 clipCentre;
  Vector2 clipSize{300, 300};
  Vector2 clipOffset;
  Rect LocalRect() const override;
  // Whether a point of the world shows through this panel.
  bool Shows(Vector3 world) const;

  // What stands outside the toolkit and has this number, or up to 99 more, is drawn right over the
  // panel.
  int StartingQueue() const;

  // Screen pixels per unit.
  float Density() const;

  static void Register();

 protected:
  void Fit(Rect rect) override;

 private:
  friend class Canvas;
  friend class Widget;
  struct Run {
    std::shared_ptr<Material> material;
    size_t first, count;
  };

  void DepthsChanged() { isSorted_ = false; }
  void Update();
  void Collect();
  Placement PlacementOf(const Widget& widget) const;
  void Draw(DrawList& list, const View& view) const;

  int depth_ = 0;
  int64_t finalDepth_ = 0;
  float alpha_ = 1;
  int startingQueue_ = 0;
  Ref<ScreenRoot> root_;

  std::vector<Widget*> widgets_;
  bool isSorted_ = false;
  std::vector<Vertex> quads_;  // of all widgets, in the world
  std::vector<Run> runs_;
};

}  // namespace engine
