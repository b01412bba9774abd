/*
 * Keeps a text with its style and works out lazily what is shown of it. Setters that affect the
 * line breaks go through LayOut, which drops the last result; Settle then wraps, shrinks or clips
 * text_ into shown_ and shownSize_. Measuring and filling read those two, so they must call Settle
 * first. A phrase is kept beside its translation so that it can be translated again.
 */
#include "engine/ui/Label.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/ui/Panel.h"

namespace engine {

namespace {

// Stands for no limit; a float still holds it exactly.
constexpr int kEndless = 1 << 24;
constexpr int kSmallestReadable = 20;

Label::Translator labelTranslator = nullptr;

}  // namespace

void Label::SetTranslator(Translator translator) { labelTranslator = translator; }

void Label::SetPhrase(const std::string& phrase) {
  phrase_ = phrase;
  // phrase_ stays set here, unlike in SetText, so OnStart can translate it again. Without a
  // translator the phrase itself is shown.
  Set(text_, labelTranslator ? labelTranslator(phrase_) : phrase_);
}

// The language may have been chosen since the layout was read.
void Label::OnStart() {
  if (!phrase_.empty()) SetPhrase(phrase_);
}

bool Label::Fits() const {
  std::string wrapped;
  // Wrap tries the full font size; only when that fails does the shrunken size matter.
  if (text_.empty() || Wrap(text_, wrapped)) return true;
  Settle();
  return overflow_ == Overflow::Shrink && shownSize_ >= kSmallestReadable;
}

bool Label::BreaksWell() const {
  Settle();
  return TextLayout::BreaksWell(shown_, style_);
}

void Label::LayOut() {
  isSettled_ = false;
  Changed();
  // These modes must settle at once, as their size depends on the result. The others wait until it
  // is read.
  if (overflow_ == Overflow::ResizeFreely || overflow_ == Overflow::ResizeHeight) {
    Settle();
    const Vector2 size = PrintedSize();
    const auto width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    TakeSize(overflow_ == Overflow::ResizeFreely ? width : Width(), height);
  }
}

// A text that does not fit loses characters from its end, or is set in smaller ones.
void Label::Settle() const {
  if (isSettled_) return;
  isSettled_ = true;
  shownSize_ = style_.size;
  shown_ = text_;
  if (text_.empty() || overflow_ == Overflow::ResizeFreely) return;

  TextStyle style = style_;
  const int height = overflow_ == Overflow::ResizeHeight ? kEndless : Height();
  if (TextLayout::Wrap(text_, style, Width(), height, shown_)) return;
  if (overflow_ == Overflow::Shrink) {
    // Each try wraps the original text anew, one size smaller. Size 1 is the last, whether the
    // text fits or not.
    while (style.size > 1) {
      --style.size;
      if (TextLayout::Wrap(text_, style, Width(), height, shown_)) break;
    }
    shownSize_ = style.size;
  } else if (overflow_ == Overflow::Clip) {
    // The last line needs no spacing below it, so one spacing is added to the height: height 50,
    // size 20 and spacing 5 give 55 / 25 = 2 lines. The lower bound of 1 avoids a division by
    // zero.
    const int lines = (height + style.spacingY) / std::max(1, style.size + style.spacingY);
    size_t end = std::string::npos;  // one before the start
    for (int i = 0; i < lines; ++i) {
      // npos + 1 wraps round to 0, so the first search begins at the start. For 2 lines the second
      // line feed is where the text is cut.
      end = shown_.find('\n', end + 1);
      if (end == std::string::npos) return;
    }
    shown_.resize(lines > 0 ? end : 0);
  }
}

TextAlignment Label::Alignment() const {
  if (alignment_) return *alignment_;
  const float part = PivotPart().x;
  return part == 0 ? TextAlignment::Left : part == 1 ? TextAlignment::Right : TextAlignment::Centre;
}

void Label::SetAlignment(TextAlignment alignment) {
  if (alignment_ == alignment) return;
  alignment_ = alignment;
  Changed();
}

void Label::SetOutline(int width) {
  if (outline_ == width) return;
  outline_ = width;
  Changed();
}

void Label::SetOutlineColour(Colour colour) {
  if (outlineColour_ == colour) return;
  outlineColour_ = colour;
  // Without an outline its colour cannot be seen.
  if (outline_ > 0) Changed();
}

bool Label::Wrap(const std::string& text, std::string& wrapped) const {
  const bool followsWidth = overflow_ == Overflow::ResizeFreely;
  const bool followsHeight = followsWidth || overflow_ == Overflow::ResizeHeight;
  return TextLayout::Wrap(text, style_, followsWidth ? kEndless : Width(),
                          followsHeight ? kEndless : Height(), wrapped);
}

Vector2 Label::PrintedSize() const {
  Settle();
  TextStyle style = style_;
  style.size = shownSize_;
  return TextLayout::Measure(shown_, style);
}

void Label::MakePixelPerfect() {
  // Measures text_, not shown_, so earlier wrapping or shrinking has no effect.
  const Vector2 size = TextLayout::Measure(text_, style_);
  SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
}

std::shared_ptr<Material> Label::GetMaterial() const {
  // One material for all labels lets Panel put neighbouring labels into one run.
  static const auto material = std::make_shared<Material>(GlyphSheet::Sheet());
  return text_.empty() ? nullptr : material;
}

void Label::Fill(std::vector<Vertex>& quads) {
  Settle();
  TextStyle style = style_;
  style.size = shownSize_;
  TextLook look;
  look.colour = ToColour32(GetColour());
  look.alignment = Alignment();
  look.width = Width();
  look.outline = outline_;
  look.outlineColour = ToColour32(outlineColour_ * Colour{1, 1, 1, Alpha()});
  look.density = GetPanel() ? GetPanel()->Density() : 1;
  TextLayout::Fill(shown_, style, look, quads);

  // The text stands in the rectangle as the object does: at its top, in its middle or at its end.
  const Rect rect = LocalRect();
  // For a rectangle from -50 to 50 and a text 40 high the room is 60; a pivot in the middle puts
  // the top at 50 - 30 = 20.
  const float room = rect.height - PrintedSize().y;
  // Rounded in pixels, not units: at density 2, 10.3 becomes 21 / 2 = 10.5.
  const float left = std::round(rect.x * look.density) / look.density;
  const float above = rect.y + rect.height - room * (1 - PivotPart().y);
  const float top = std::round(above * look.density) / look.density;
  // Moves everything in quads, so the list must hold nothing but this text.
  for (Vertex& vertex : quads) vertex.position = vertex.position + Vector2{left, top};
}

void Label::Register() {
  Registry::Enumeration<Overflow>("Label+Overflow")
      .Entry("Shrink", Overflow::Shrink)
      .Entry("Clip", Overflow::Clip)
      .Entry("ResizeFreely", Overflow::ResizeFreely)
      .Entry("ResizeHeight", Overflow::ResizeHeight);
  Registry::Enumeration<FontStyle>("FontStyle")
      .Entry("Normal", FontStyle::Normal)
      .Entry("Bold", FontStyle::Bold)
      .Entry("Italic", FontStyle::Italic)
      .Entry("BoldAndItalic", FontStyle::BoldAndItalic);
  Registry::Enumeration<TextAlignment>("TextAlignment")
      .Entry("Left", TextAlignment::Left)
      .Entry("Centre", TextAlignment::Centre)
      .Entry("Right", TextAlignment::Right);
  Registry::Class<Label, Widget>("Label")
      .ForScripts()
      .Property<&Label::GetFont, &Label::SetFont>("font")
      .Property<&Label::FontSize, &Label::SetFontSize>("fontSize")
      .Property<&Label::GetFontStyle, &Label::SetFontStyle>("fontStyle")
      .Property<&Label::SpacingX, &Label::SetSpacingX>("spacingX")
      .Property<&Label::SpacingY, &Label::SetSpacingY>("spacingY")
      .Property<&Label::UsesMarkup, &Label::SetUsesMarkup>("usesMarkup")
      .Property<&Label::GetOverflow, &Label::SetOverflow>("overflow")
      .Property<&Label::Alignment, &Label::SetAlignment>("alignment")
      .Property<&Label::Outline, &Label::SetOutline>("outline")
      .Property<&Label::OutlineColour, &Label::SetOutlineColour>("outlineColour")
      .Property<&Label::Text, &Label::SetText>("text")
      .Property<&Label::Phrase, &Label::SetPhrase>("phrase");
}

}  // namespace engine
