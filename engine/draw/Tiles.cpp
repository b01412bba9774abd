/*
 * Replaces a quad whose texture repeats by smaller ones that stay within 0 and 1. Repeats tells
 * whether that is needed. Cut then splits the quad wherever a texture coordinate passes a whole
 * number, and moves each piece back into the first tile.
 */
#include "engine/draw/Tiles.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float kRounding = 1e-3f;
constexpr int kMostTiles = 100;  // each way; content with more shows the rest stretched

// Where a texture coordinate that runs from `from` to `to` begins the texture anew, as parts of the
// way, with both ends.
std::vector<float> Cuts(float from, float to) {
  std::vector<float> cuts{0};
  const float way = to - from;
  // From 0.5 to 2.5 the cuts are at 1 and 2, which gives 0, 0.25, 0.75 and 1. The tolerance keeps
  // an end that misses a whole number by rounding from adding a sliver. When both ends are equal
  // the loop does not run, so nothing is divided by zero.
  const float first = std::floor(std::min(from, to) + kRounding) + 1;
  const float last = std::max(from, to) - kRounding;
  for (int i = 0; i < kMostTiles && first + static_cast<float>(i) < last; ++i) {
    cuts.push_back((first + static_cast<float>(i) - from) / way);
  }
  cuts.push_back(1);
  // A mirrored texture runs downward and yields its cuts in falling order.
  std::ranges::sort(cuts);
  return cuts;
}

}  // namespace

bool Tiles::Repeats(const Vertex* quad) {
  return std::any_of(quad, quad + 4, [](const Vertex& vertex) {
    const Vector2 t = vertex.texture;
    return t.x < -kRounding || t.y < -kRounding || t.x > 1 + kRounding || t.y > 1 + kRounding;
  });
}

void Tiles::Cut(const Vertex* quad, std::vector<Vertex>& pieces) {
  const Vertex& origin = quad[0];
  const Vector2 alongPlace = quad[3].position - origin.position;
  const Vector2 upPlace = quad[1].position - origin.position;
  const Vector2 along = quad[3].texture - origin.texture, up = quad[1].texture - origin.texture;
  // Pictures stand upright in their quad or are turned by a quarter.
  const bool isTurned = std::abs(up.x) > std::abs(along.x);
  const auto cutsOf = [](float from, float way) { return Cuts(from, from + way); };
  // In a turned picture, going along the quad walks through the texture's y, so columns are cut by
  // y and rows by x.
  const std::vector<float> columns =
      isTurned ? cutsOf(origin.texture.y, along.y) : cutsOf(origin.texture.x, along.x);
  const std::vector<float> rows =
      isTurned ? cutsOf(origin.texture.x, up.x) : cutsOf(origin.texture.y, up.y);

  for (size_t column = 0; column + 1 < columns.size(); ++column) {
    for (size_t row = 0; row + 1 < rows.size(); ++row) {
      const float left = columns[column], right = columns[column + 1];
      const float bottom = rows[row], top = rows[row + 1];
      const auto textureAt = [&](float x, float y) { return origin.texture + along * x + up * y; };
      // The corners of a piece lie on the borders between tiles, where rounding could pick either
      // side; its middle lies clearly in one.
      const Vector2 middle = textureAt((left + right) / 2, (bottom + top) / 2);
      const Vector2 tile{std::floor(middle.x), std::floor(middle.y)};
      const Vector2 corners[] = {{left, bottom}, {left, top}, {right, top}, {right, bottom}};
      for (int i = 0; i < 4; ++i) {
        const Vector2 corner = corners[i];
        const Vector2 texture = textureAt(corner.x, corner.y) - tile;
        pieces.push_back({origin.position + alongPlace * corner.x + upPlace * corner.y,
                          {std::clamp(texture.x, 0.0f, 1.0f), std::clamp(texture.y, 0.0f, 1.0f)},
                          quad[i].colour});
      }
    }
  }
}

}  // namespace engine
