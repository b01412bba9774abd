/*
 * Packs glyph pictures row by row into one shared texture and returns where each lies, as parts of
 * the sheet. When the room runs out, an empty texture replaces the old one, up to 4096 a side, and
 * the version rises, since rectangles given out before no longer hold.
 */
#include <algorithm>

#include "engine/draw/Font.h"

namespace engine {

namespace {

constexpr int kFirstSide = 1024;
constexpr int kLastSide = 4096;
constexpr Colour32 kEmpty{255, 255, 255, 0};  // white, so that smoothing keeps edges white

// Characters stand side by side in rows, each as high as its highest one.
struct Rows {
  std::shared_ptr<Texture> texture =
      std::make_shared<Texture>(Image(kFirstSide, kFirstSide, kEmpty));
  int version = 1;
  int x = 1, y = 1, rowHeight = 0;

  bool MakeRoom(int width, int height) {
    if (x + width + 1 > texture->Width()) {
      x = 1;
      y += rowHeight + 1;
      rowHeight = 0;
    }
    // The extra pixel leaves a gap between neighbours, so smoothing does not mix them.
    return x + width + 1 <= texture->Width() && y + height + 1 <= texture->Height();
  }

  void StartAgain() {
    const int side = std::min(texture->Width() * 2, kLastSide);
    texture->Replace(Image(side, side, kEmpty));
    x = y = 1;
    rowHeight = 0;
    ++version;
  }
};

Rows& TheRows() {
  static Rows rows;
  return rows;
}

}  // namespace

const std::shared_ptr<Texture>& GlyphSheet::Sheet() { return TheRows().texture; }

int GlyphSheet::Version() { return TheRows().version; }

Rect GlyphSheet::Add(const Image& glyph) {
  Rows& rows = TheRows();
  if (!rows.MakeRoom(glyph.Width(), glyph.Height())) rows.StartAgain();
  // An empty sheet can still be too small for one glyph: the result is then an empty rectangle.
  if (!rows.MakeRoom(glyph.Width(), glyph.Height())) return {};
  rows.texture->Put(rows.x, rows.y, glyph);
  const auto side = static_cast<float>(rows.texture->Width());
  const auto width = static_cast<float>(glyph.Width()), height = static_cast<float>(glyph.Height());
  // Rows count from the top, the result from the bottom: height 30 at y 1 of 1024 gives 1 -
  // 31/1024.
  const Rect place{static_cast<float>(rows.x) / side,
                   1 - (static_cast<float>(rows.y) + height) / side, width / side, height / side};
  rows.x += glyph.Width() + 1;
  rows.rowHeight = std::max(rows.rowHeight, glyph.Height());
  return place;
}

}  // namespace engine
