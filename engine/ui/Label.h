#pragma once

#include <optional>
#include <string>

#include "engine/draw/TextLayout.h"
#include "engine/layout/ReadFromLayout.h"
#include "engine/ui/Widget.h"

namespace engine {

// Shows a text. Lines break at the width; what happens to a text that is too long is up to the
// overflow mode. With a mode that changes the size, the new size can be read right after the text
// is set.
class Label : public Widget, public ReadFromLayout {
 public:
  enum class Overflow {
    Shrink,        // the characters become smaller until the text fits
    Clip,          // what does not fit is not shown
    ResizeFreely,  // the size follows the text, which breaks only at line feeds
    ResizeHeight,  // the height follows the text
  };

  Label() { style_.markup = true; }

  const std::string& Text() const { return text_; }
  void SetText(const std::string& text) {
    phrase_.clear();
    Set(text_, text);
  }

  // A text that is shown in the player's language. That of a layout is one; what code sets as text
  // is shown as it is.
  const std::string& Phrase() const { return phrase_; }
  void SetPhrase(const std::string& phrase);
  using Translator = std::string (*)(std::string_view phrase);
  static void SetTranslator(Translator translator);

  std::shared_ptr<Font> GetFont() const { return style_.font; }  // none: the game's own
  void SetFont(const std::shared_ptr<Font>& font) { Set(style_.font, font); }
  int FontSize() const { return style_.size; }
  void SetFontSize(int size) { Set(style_.size, size); }
  FontStyle GetFontStyle() const { return style_.style; }
  void SetFontStyle(FontStyle style) { Set(style_.style, style); }
  int SpacingX() const { return style_.spacingX; }
  void SetSpacingX(int spacing) { Set(style_.spacingX, spacing); }
  int SpacingY() const { return style_.spacingY; }
  void SetSpacingY(int spacing) { Set(style_.spacingY, spacing); }
  bool UsesMarkup() const { return style_.markup; }
  void SetUsesMarkup(bool uses) { Set(style_.markup, uses); }
  Overflow GetOverflow() const { return overflow_; }
  void SetOverflow(Overflow overflow) { Set(overflow_, overflow); }

  // Follows the pivot unless it is set.
  TextAlignment Alignment() const;
  void SetAlignment(TextAlignment alignment);

  int Outline() const { return outline_; }  // its width in units; 0: none
  void SetOutline(int width);
  Colour OutlineColour() const { return outlineColour_; }
  void SetOutlineColour(Colour colour);

  // Breaks the text as the label would, with single line feeds inserted. False when it does not
  // fit.
  bool Wrap(const std::string& text, std::string& wrapped) const;
  // Of the text as it is shown.
  Vector2 PrintedSize() const;
  // Whether all of the text is shown, and has not shrunk below what can be read.
  bool Fits() const;
  bool BreaksWell() const;  // as TextLayout says it of Japanese

  void OnRead() override { SetPhrase(text_); }
  void OnStart() override;

  void MakePixelPerfect() override;  // takes the size of its text at the full font size
  std::shared_ptr<Material> GetMaterial() const override;
  void Fill(std::vector<Vertex>& quads) override;

  static void Register();

 protected:
  bool SnapsToPixels() const override { return true; }
  void OnResized() override { LayOut(); }

 private:
  template <class T>
  void Set(T& field, const T& value) {
    if (field == value) return;
    field = value;
    LayOut();
  }
  void LayOut();
  void Settle() const;

  std::string text_, phrase_;
  TextStyle style_;
  Overflow overflow_ = Overflow::Shrink;
  std::optional<TextAlignment> alignment_;
  int outline_ = 0;
  Colour outlineColour_{0, 0, 0, 1};

  // What the text has become; computed when it is needed.
  mutable bool isSettled_ = false;
  mutable std::string shown_;
  mutable int shownSize_ = 0;
};

}  // namespace engine
