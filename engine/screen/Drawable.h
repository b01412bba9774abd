#pragma once

#include <array>

#include "engine/draw/Material.h"
#include "engine/draw/View.h"
#include "engine/screen/Bounds.h"
#include "engine/screen/Canvas.h"

namespace engine {

// What is no widget and draws itself: animated figures, particles, plain pictures. A number sorts
// it among the panels: it lies over every panel whose StartingQueue() is not above its own.
class Drawable : public ScreenPart {
 public:
  static constexpr int kFirstQueue = 3000;

  int GetQueue() const { return queue_; }
  void SetQueue(int queue);

  // Keeps its number at that of the panel above it, so that it lies right over that.
  bool followsPanel = false;

  virtual void Draw(DrawList& list, const View& view) = 0;
  virtual std::shared_ptr<Material> GetMaterial() const { return nullptr; }
  // Around what it draws, in the world.
  virtual Bounds WorldBounds() const;

 protected:
  // A picture on a rectangle of the space that `world` places, for Material::Draw.
  static std::array<Vertex, 4> Quad(const Placement& world, Rect place, Rect texture = {0, 0, 1, 1},
                                    Colour32 colour = {});

 private:
  friend class Canvas;
  const Panel* panel_ = nullptr;  // holds while the canvas is being arranged
  int queue_ = kFirstQueue;
};

}  // namespace engine
