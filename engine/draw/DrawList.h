#pragma once

// Everything that one frame shows: textured, coloured triangles in the order in which they cover
// each other. The scene fills the list, a Renderer draws it: in a window, into an image, or not at
// all.
//
// Four vertices in a row are a quad, the triangles 0 1 2 and 0 2 3. Positions are pixels of the
// screen and texture coordinates parts of the texture, both from the top left.

#include <cstddef>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"
#include "engine/math/Vector.h"

namespace engine {

struct Vertex {
  Vector2 position;
  Vector2 texture;
  Colour32 colour;
};

enum class Blend : uint8_t { Normal, Additive };

// Whole pixels, the end not included.
struct PixelRect {
  int left = 0, top = 0, right = 0, bottom = 0;

  friend constexpr bool operator==(PixelRect, PixelRect) = default;
};

class DrawList {
 public:
  struct Batch {
    std::shared_ptr<Texture> texture;
    Blend blend;
    PixelRect clip;
    size_t first, count;  // vertices
  };

  explicit DrawList(int width = 0, int height = 0) { Begin(width, height); }

  // Empties the list for a screen of this size.
  void Begin(int width, int height);

  // Makes room for `count` vertices, which the caller fills before the next call.
  std::span<Vertex> Add(const std::shared_ptr<Texture>& texture, size_t count,
                        Blend blend = Blend::Normal);
  void AddRect(const std::shared_ptr<Texture>& texture, Rect place, Colour32 colour,
               Rect textureRect = {0, 0, 1, 1});

  // What is added from now on shows only inside `clip`.
  void SetClip(PixelRect clip);
  void ClearClip() { clip_ = {0, 0, width_, height_}; }

  // Once all is added: forgets what lies below a picture that covers the whole screen.
  void DropCovered();

  int Width() const { return width_; }
  int Height() const { return height_; }
  const std::vector<Vertex>& Vertices() const { return vertices_; }
  const std::vector<Batch>& Batches() const { return batches_; }

 private:
  bool CoversScreen(const Vertex* quad) const;

  int width_ = 0;
  int height_ = 0;
  PixelRect clip_;
  std::vector<Vertex> vertices_;
  std::vector<Batch> batches_;
};

class Renderer {
 public:
  virtual ~Renderer() = default;
  virtual void Draw(const DrawList& list, Colour32 background) = 0;
};

}  // namespace engine
