/*
 * Supplies the text layout with fonts that measure through the engine and draw by making labels.
 * LoadFont builds one QwidFont for each size and spacing and keeps it for later calls. Draw makes
 * a child object with a label for one piece, then hands label and text to the QwidTEXT, which
 * fills the label as it reveals the text.
 */
#include "services/text/QwidDevice.h"

#include "engine/draw/TextLayout.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "services/text/QwidTEXT.h"
#include "services/text/TxEngine.h"

namespace TextEngine::Qwid {

namespace {

class QwidFont : public TxFont {
 public:
  // The blank's width is the difference of two measurements. WidthOf needs font_, so font_ has to
  // stay declared before whiteSize.
  QwidFont(int size, int spacingX, int spacingY)
      : TxFont(size, spacingX, spacingY),
        font_(TxEngine::DefaultFont),
        whiteSize(WidthOf(U" .") - WidthOf(U".")) {}

  int LineSpacing() const override { return Size + SpacingY; }
  int WhiteSize() const override { return whiteSize; }
  TxSize Measure(std::u32string_view text) const override { return {WidthOf(text), LineSpacing()}; }

  void Draw(const std::string& id, TxRect rect, TxColor color, const std::u32string& text,
            engine::Component* userData) const override {
    auto* typewriter = dynamic_cast<QwidTEXT*>(userData);
    if (!typewriter) return;
    auto* object = engine::SceneObject::Create(id.empty() ? "label" : id, &typewriter->Owner());
    object->layer = typewriter->Owner().layer;
    // The label is held at the middle of its left edge, and y is turned round from the rect's
    // downward count: Y 10 and Height 32 give -26.
    const int middle = rect.Y + rect.Height / 2;
    object->SetLocalPosition({static_cast<float>(rect.X), static_cast<float>(-middle), 0});

    auto& label = object->Add<engine::Label>();
    label.SetPivot(engine::Pivot::Left);
    label.SetOverflow(engine::Label::Overflow::ResizeFreely);
    label.SetUsesMarkup(false);
    label.SetFont(font_.lock());
    label.SetFontSize(Size);
    label.SetSpacingX(SpacingX);
    label.SetColour({color.R / 255.f, color.G / 255.f, color.B / 255.f, color.A / 255.f});
    typewriter->AddPiece(label, text);
  }

 private:
  int WidthOf(std::u32string_view text) const {
    const engine::TextStyle style{.font = font_.lock(), .size = Size, .spacingX = SpacingX};
    return static_cast<int>(engine::TextLayout::Measure(Utf8(text), style).x);
  }

  std::weak_ptr<engine::Font> font_;  // the device may outlive the engine
  int whiteSize;
};

}  // namespace

std::shared_ptr<const TxFont> QwidDevice::LoadFont(int size, int spacingX, int spacingY) {
  // The key can do without leading_, which is the same for all fonts of one device.
  std::shared_ptr<const TxFont>& font = fontCache[{size, spacingX, spacingY}];
  if (!font) font = std::make_shared<QwidFont>(size, spacingX, spacingY + leading_);
  return font;
}

}  // namespace TextEngine::Qwid
