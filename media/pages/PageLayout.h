#pragma once

// Turns HTML into what there is to draw. Places are units of the screen from the upper left corner
// of the page, with y downward. There are no scripts and no forms, and one font.

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"

namespace media {

// What a page refers to, by the address as the page writes it. None while it has not arrived.
class PageParts {
 public:
  virtual ~PageParts() = default;
  virtual std::shared_ptr<engine::Texture> PictureAt(const std::string& /*link*/) { return {}; }
  virtual std::string StyleSheetAt(const std::string& /*link*/) { return {}; }
};

class PageLayout {
 public:
  struct Box {
    engine::Rect place;
    engine::Colour32 colour;
  };
  struct Picture {
    engine::Rect place;
    std::shared_ptr<engine::Texture> texture;
  };
  struct Word {
    engine::Rect place;
    std::string text;
    engine::TextStyle style;
    engine::Colour32 colour;
  };

  // `parts` is asked only in here. Throws when the page would take too long to lay out.
  PageLayout(const std::string& html, engine::Vector2 window, PageParts& parts);
  ~PageLayout();

  // In the order in which they lie on each other.
  std::vector<Box> boxes;
  std::vector<Picture> pictures;
  std::vector<Word> words;
  engine::Colour32 paper;
  float height = 0;

  std::string LinkAt(engine::Vector2 place) const;  // as the page writes it; empty for none

 private:
  class Painter;
  std::unique_ptr<Painter> painter_;
};

}  // namespace media
