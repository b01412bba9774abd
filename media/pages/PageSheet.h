#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/TouchTarget.h"
#include "engine/ui/Widget.h"
#include "media/pages/PageLayout.h"

namespace media {

// Shows a page, with its upper left corner at the object, and tells of taps on its links. The
// widget itself draws the words; boxes and pictures are children below it.
class PageSheet : public engine::Widget, public engine::TouchTarget {
 public:
  std::function<void(const std::string& link)> followed;

  void Show(std::shared_ptr<const PageLayout> page, engine::Vector2 window);  // none: blank

  std::shared_ptr<engine::Material> GetMaterial() const override;
  void Fill(std::vector<engine::Vertex>& quads) override;
  void OnPress(const engine::Touch& touch) override;
  void OnClick() override;

 private:
  class Boxes;

  std::shared_ptr<const PageLayout> page_;
  std::shared_ptr<engine::Material> letters_ = std::make_shared<engine::Material>();
  engine::Vector2 pressed_;  // on the page
};

}  // namespace media
