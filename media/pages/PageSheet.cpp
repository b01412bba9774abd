/*
 * Puts a finished layout on the screen: one widget for all boxes, a child for each picture, and
 * the words as the sheet's own quads. Show builds this anew for each page. OnPress remembers the
 * touched place and OnClick asks the layout for the link there, so the press has to come first.
 * The layout counts y downward and the engine upward, which is why y changes its sign at each
 * crossing.
 */
#include "media/pages/PageSheet.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/screen/Camera.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"

namespace media {

class PageSheet::Boxes : public engine::Widget {
 public:
  std::shared_ptr<const PageLayout> page;

  std::shared_ptr<engine::Material> GetMaterial() const override { return white_; }
  void Fill(std::vector<engine::Vertex>& quads) override {
    // A thinner line could fall between two rows of pixels.
    const float pixel = 1 / (GetPanel() ? GetPanel()->Density() : 1);
    for (const auto& [box, colour] : page->boxes) {
      // With a density of 0.5 a pixel is 2 units, and a line of 1.5 units is widened to that.
      const float width = std::max(box.width, pixel), height = std::max(box.height, pixel);
      // The rectangle is given by its lower edge: a box at y 10 that is 1.5 high starts at -11.5.
      AddRect(quads, {box.x, -box.y - height, width, height}, {0, 0, 1, 1}, colour);
    }
  }

 private:
  std::shared_ptr<engine::Material> white_ =
      std::make_shared<engine::Material>(engine::Texture::White());
};

void PageSheet::Show(std::shared_ptr<const PageLayout> page, engine::Vector2 window) {
  page_ = std::move(page);
  while (!Owner().Children().empty()) Owner().Children().back()->DestroyNow();
  SetPivot(engine::Pivot::TopLeft);
  SetDepth(2);
  // At least as high as the window, so that a short page takes touches below its end too.
  SetSize(static_cast<int>(window.x),
          static_cast<int>(std::max(window.y, page_ ? page_->height : 0)));
  // A blank sheet takes no touches. The collider is fitted only after the size above is set.
  Owner().GetOrAdd<engine::BoxCollider>().SetEnabled(page_ != nullptr);
  ResizeCollider();
  Changed();
  if (!page_) return;

  auto& boxes = engine::SceneObject::Create("Boxes", &Owner())->Add<Boxes>();
  boxes.page = page_;
  boxes.SetPivot(engine::Pivot::TopLeft);
  boxes.SetSize(Width(), Height());
  for (const auto& [place, texture] : page_->pictures) {
    auto& picture = engine::SceneObject::Create("Picture", &Owner())->Add<engine::Picture>();
    picture.Owner().SetLocalPosition({place.x, -place.y, 0});
    picture.SetTexture(texture);
    picture.SetPivot(engine::Pivot::TopLeft);
    picture.SetSize(static_cast<int>(place.width), static_cast<int>(place.height));
    picture.SetDepth(1);
  }
}

std::shared_ptr<engine::Material> PageSheet::GetMaterial() const {
  // Set at each call, so that the material follows the present sheet of glyphs.
  letters_->SetTexture(engine::GlyphSheet::Sheet());
  return letters_;
}

void PageSheet::Fill(std::vector<engine::Vertex>& quads) {
  if (!page_) return;
  const float density = GetPanel() ? GetPanel()->Density() : 1;
  for (const PageLayout::Word& word : page_->words) {
    // The layout appends its quads around the origin; only those from here on are moved to the
    // word's place.
    const size_t first = quads.size();
    engine::TextLayout::Fill(word.text, word.style, {.colour = word.colour, .density = density},
                             quads);
    const engine::Vector2 corner{std::round(word.place.x), -std::round(word.place.y)};
    for (size_t i = first; i < quads.size(); ++i) quads[i].position = quads[i].position + corner;
  }
}

void PageSheet::OnPress(const engine::Touch& touch) {
  const engine::Camera* camera = engine::Camera::OfLayer(Owner().layer);
  if (!camera) return;
  const engine::Vector3 place = Owner().ToLocal(camera->ToWorld(touch.position));
  pressed_ = {place.x, -place.y};
}

void PageSheet::OnClick() {
  // The link is a string of its own, as followed may lead back to Show, which replaces the page.
  const std::string link = page_ ? page_->LinkAt(pressed_) : "";
  if (!link.empty() && followed) followed(link);
}

}  // namespace media
