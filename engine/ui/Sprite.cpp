/*
 * Builds the quads that show one atlas picture at the widget's size: whole, cut to a fill amount,
 * or in up to nine parts. Fill looks the picture up, chooses the way by kind and sends its pixels
 * through TextureRect, which turns them into texture coordinates. The setters mark a change only
 * when a value differs, so setting the same value again costs no rebuilding. GetMaterial and Fill
 * both ask GetSprite, so they agree on whether there is anything to draw.
 */
#include "engine/ui/Sprite.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/ui/Panel.h"

namespace engine {

void Sprite::SetAtlas(Ref<Atlas> atlas) {
  if (atlas_ == atlas) return;
  atlas_ = atlas;
  Changed();
}

void Sprite::SetSpriteName(const std::string& name) {
  if (spriteName_ == name) return;
  spriteName_ = name;
  Changed();
}

// Clamped before it is compared: 1.5 on a full sprite is 1 again and changes nothing.
void Sprite::SetFillAmount(float amount) { Set(fillAmount_, std::clamp(amount, 0.0f, 1.0f)); }

void Sprite::MakePixelPerfect() {
  if (const AtlasSprite* sprite = GetSprite()) SetSize(sprite->width, sprite->height);
}

std::shared_ptr<Material> Sprite::GetMaterial() const {
  return GetSprite() ? atlas_->GetMaterial() : nullptr;
}

// A picture that is not shown pixel by pixel is smoothed: half a texel inside its edges, so that
// its neighbours in the atlas do not shine in.
Rect Sprite::TextureRect(Rect pixels, float width, float height) const {
  const float density = GetPanel() ? GetPanel()->Density() : 1;
  const auto keepInside = [&](float& start, float& length, float shown) {
    // A picture shown texel for pixel needs no inset, and one of a single texel would shrink to
    // nothing.
    if (shown * density == std::abs(length) || std::abs(length) <= 1) return;
    // A mirrored part has a negative length, so its inset turns too. Start 10 and length 20 become
    // 10.5 and 19; start 30 and length -20 become 29.5 and -19.
    const float half = length > 0 ? 0.5f : -0.5f;
    start += half;
    length -= 2 * half;
  };
  keepInside(pixels.x, pixels.width, width);
  keepInside(pixels.y, pixels.height, height);
  return atlas_->TextureRect(pixels);
}

void Sprite::Fill(std::vector<Vertex>& quads) {
  const AtlasSprite* sprite = GetSprite();
  if (!sprite) return;
  if (kind_ == Kind::Sliced) return FillSliced(*sprite, quads);

  Rect place = LocalRect();
  Rect texture =
      TextureRect({static_cast<float>(sprite->x), static_cast<float>(sprite->y),
                   static_cast<float>(sprite->width), static_cast<float>(sprite->height)},
                  place.width, place.height);
  // Mirroring starts at the far edge and runs back: 0.25 with a width of 0.5 becomes 0.75 with
  // -0.5. It comes before the fill is cut, so the fill keeps its side on the screen.
  if (mirroredX_) texture.x += texture.width, texture.width = -texture.width;
  if (mirroredY_) texture.y += texture.height, texture.height = -texture.height;
  if (kind_ == Kind::Filled) {
    if (fillAmount_ <= 0) return;
    const float start = fillInverted_ ? 1 - fillAmount_ : 0;
    // The same share is cut from the place and the texture, or the picture would be squeezed
    // instead of cut. With an amount of 0.25, inverted, a place from -100 with length 200 becomes
    // one from 50 with length 50.
    const auto cut = [&](float& from, float& length) {
      from += length * start;
      length *= fillAmount_;
    };
    if (fillDirection_ == FillDirection::Horizontal) {
      cut(place.x, place.width);
      cut(texture.x, texture.width);
    } else {
      cut(place.y, place.height);
      cut(texture.y, texture.height);
    }
  }
  AddRect(quads, place, texture, ToColour32(GetColour()));
}

void Sprite::FillSliced(const AtlasSprite& sprite, std::vector<Vertex>& quads) const {
  // Three parts each way: a border, what is stretched, a border. Mirroring exchanges the borders.
  struct Cuts {
    float place[4], texture[4];
  };
  const auto cuts = [](float from, float length, int start, int size, int first, int last,
                       bool mirrored) {
    if (mirrored) std::swap(first, last);
    // Borders that do not fit shrink together: 30 and 10 in a length of 20 become 15 and 5, and
    // nothing is left between them. Only the places shrink; the texture cuts keep the whole
    // borders.
    const float fit = first + last > length ? length / static_cast<float>(first + last) : 1;
    const float a = static_cast<float>(first) * fit, b = static_cast<float>(last) * fit;
    const auto begin = static_cast<float>(start), end = static_cast<float>(start + size);
    const float sign = mirrored ? -1.0f : 1.0f;
    // Mirrored texture cuts run downward. A picture at 100 with size 50 and borders 10 and 20
    // gives 150, 130, 110, 100, as the borders were exchanged above.
    return Cuts{
        {from, from + a, from + length - b, from + length},
        {mirrored ? end : begin, (mirrored ? end : begin) + sign * static_cast<float>(first),
         (mirrored ? begin : end) - sign * static_cast<float>(last), mirrored ? begin : end}};
  };
  const Rect rect = LocalRect();
  const Cuts x = cuts(rect.x, rect.width, sprite.x, sprite.width, sprite.borderLeft,
                      sprite.borderRight, mirroredX_);
  // Downward, as in the picture.
  const Cuts y = cuts(0, rect.height, sprite.y, sprite.height, sprite.borderTop,
                      sprite.borderBottom, mirroredY_);
  const Colour32 colour = ToColour32(GetColour());
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const float width = x.place[column + 1] - x.place[column];
      const float height = y.place[row + 1] - y.place[row];
      if (width <= 0 || height <= 0) continue;
      const Rect pixels{x.texture[column], y.texture[row],
                        x.texture[column + 1] - x.texture[column],
                        y.texture[row + 1] - y.texture[row]};
      // The rows count from the top, but a rectangle starts at its lower edge. With rect.y = -50,
      // a height of 100 and a top border of 20, row 0 starts at 50 - 20 = 30 and ends at 50.
      const float top = rect.y + rect.height;
      AddRect(quads, {x.place[column], top - y.place[row + 1], width, height},
              TextureRect(pixels, width, height), colour);
    }
  }
}

void Sprite::Register() {
  Registry::Enumeration<Kind>("Sprite+Kind")
      .Entry("Simple", Kind::Simple)
      .Entry("Sliced", Kind::Sliced)
      .Entry("Filled", Kind::Filled);
  Registry::Enumeration<FillDirection>("Sprite+FillDirection")
      .Entry("Horizontal", FillDirection::Horizontal)
      .Entry("Vertical", FillDirection::Vertical);
  Registry::Class<Sprite, Widget>("Sprite")
      .ForScripts()
      .Property<&Sprite::GetAtlas, &Sprite::SetAtlas>("atlas")
      .Property<&Sprite::SpriteName, &Sprite::SetSpriteName>("spriteName")
      .Property<&Sprite::GetKind, &Sprite::SetKind>("kind")
      .Property<&Sprite::IsMirroredX, &Sprite::SetMirroredX>("mirroredX")
      .Property<&Sprite::IsMirroredY, &Sprite::SetMirroredY>("mirroredY")
      .Property<&Sprite::GetFillDirection, &Sprite::SetFillDirection>("fillDirection")
      .Property<&Sprite::IsFillInverted, &Sprite::SetFillInverted>("fillInverted")
      .Property<&Sprite::FillAmount, &Sprite::SetFillAmount>("fillAmount");
}

}  // namespace engine
