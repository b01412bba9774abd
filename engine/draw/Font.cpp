/*
 * Draws and measures characters with SDL_ttf and keeps the results: advances for good, glyphs
 * until the version of the glyph sheet changes. Advance and Find let FaceFor pick this font, its
 * bold face or its spare one, and then set that face up with Choose. Size, style and outline are
 * state of the SDL font, which drawing and measuring read, so Choose has to come before them.
 */
#include "engine/draw/Font.h"

#include <algorithm>
#include <cmath>

#include <SDL_ttf.h>

#include "engine/system/Error.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr int kLargestSize = 512;

// Packs the four into one number: the character in the low 32 bits, the size from bit 32, the
// style from 48 and the outline from 52. They stay apart only while none is negative, the size is
// below 65536 and the style below 16.
uint64_t Key(char32_t character, int size, FontStyle style, int outline) {
  return static_cast<uint64_t>(character) | static_cast<uint64_t>(size) << 32 |
         static_cast<uint64_t>(style) << 48 | static_cast<uint64_t>(outline) << 52;
}

// The part of a drawn character that is not empty, in white.
Image Trim(const SDL_Surface& surface, int& left, int& top) {
  const auto alpha = [&](int x, int y) {
    const char* row = static_cast<const char*>(surface.pixels) + y * surface.pitch;
    return static_cast<uint8_t>(reinterpret_cast<const uint32_t*>(row)[x] >> 24);
  };
  // The box starts inside out, so the first visible pixel sets all four sides. `right` and
  // `bottom` are one past the last pixel, which is why a `right` of 0 means that nothing was
  // visible.
  int right = 0, bottom = 0;
  left = surface.w;
  top = surface.h;
  for (int y = 0; y < surface.h; ++y) {
    for (int x = 0; x < surface.w; ++x) {
      if (alpha(x, y) == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = std::max(bottom, y + 1);
    }
  }
  if (right == 0) return {};
  Image image(right - left, bottom - top);
  for (int y = top; y < bottom; ++y) {
    for (int x = left; x < right; ++x) image.At(x - left, y - top) = {255, 255, 255, alpha(x, y)};
  }
  return image;
}

std::shared_ptr<Font> ReadGameFont(const char* name) {
  const Path path = Files::ProgramFolder() / "fonts" / name;
  std::optional<std::string> bytes = Files::Read(path);
  if (!bytes) throw Error("the game's font is missing: " + path.string());
  return std::make_shared<Font>(std::move(*bytes));
}

}  // namespace

// SDL_ttf reads from `bytes` as long as the font is open, so they must neither move nor go before
// it. The numbers repeat what the library was last set to, for Choose to compare with.
struct Font::File {
  std::string bytes;
  TTF_Font* font = nullptr;
  int size = 0, style = 0, outline = 0;
};

Font::Font(std::string bytes) : file_(std::make_unique<File>()) {
  if (!TTF_WasInit() && TTF_Init() != 0) throw Error("fonts cannot be used");
  file_->bytes = std::move(bytes);
  // The 1 makes the library close the reader together with the font. The 16 is only a start:
  // `size` is still 0, so the Choose below sets a new one.
  file_->font = TTF_OpenFontRW(
      SDL_RWFromConstMem(file_->bytes.data(), static_cast<int>(file_->bytes.size())), 1, 16);
  if (!file_->font) throw Error("font: broken file");
  TTF_SetFontHinting(file_->font, TTF_HINTING_NONE);
  // Measured at the largest size, where rounding to whole pixels distorts the ratio least.
  Choose(kLargestSize, FontStyle::Normal, 0);
  const auto ascent = static_cast<float>(TTF_FontAscent(file_->font));
  // The library gives the descent as a negative number, below the base line.
  const auto descent = static_cast<float>(-TTF_FontDescent(file_->font));
  if (ascent + descent > 0) ascent_ = ascent / (ascent + descent);
}

Font::~Font() { TTF_CloseFont(file_->font); }

const std::shared_ptr<Font>& Font::Default() {
  static const std::shared_ptr<Font> font = [] {
    const std::shared_ptr<Font> regular = ReadGameFont("Mplus2-Medium.otf");
    regular->bold_ = ReadGameFont("Mplus2-ExtraBold.otf");
    regular->spare_ = ReadGameFont("ipaexg.ttf");
    regular->ascent_ = regular->spare_->ascent_;  // its own leaves room for stacked accents
    return regular;
  }();
  return font;
}

void Font::Choose(int size, FontStyle style, int outline) {
  // The caches' keys hold the size as it was asked for, so 600 and 700 get entries of their own
  // though both are drawn at 512.
  size = std::clamp(size, 1, kLargestSize);
  if (file_->size != size) TTF_SetFontSize(file_->font, file_->size = size);
  const int wanted = static_cast<int>(style);  // bold and italic are the library's bits 1 and 2
  if (file_->style != wanted) TTF_SetFontStyle(file_->font, file_->style = wanted);
  if (file_->outline != outline) TTF_SetFontOutline(file_->font, file_->outline = outline);
}

// May change `style` for the caller: the bold face is bold already, so bold is taken off, and bold
// italic becomes italic, lest the library thicken it again. The spare face keeps the style as it
// is. Keys therefore have to be made before this call.
Font& Font::FaceFor(char32_t character, FontStyle& style) {
  if (spare_ && !TTF_GlyphIsProvided32(file_->font, character)) return *spare_;
  if (!bold_ || (style != FontStyle::Bold && style != FontStyle::BoldAndItalic)) return *this;
  style = style == FontStyle::Bold ? FontStyle::Normal : FontStyle::Italic;
  return *bold_;
}

bool Font::CanShow(char32_t character) const {
  if (!TTF_GlyphIsProvided32(file_->font, character)) return spare_ && spare_->CanShow(character);
  // A character can be in the font and yet have an empty box, as a space has. It counts as not
  // shown, and the spare font is not asked.
  int left = 0, right = 0;
  TTF_GlyphMetrics32(file_->font, character, &left, &right, nullptr, nullptr, nullptr);
  return right > left;
}

int Font::Advance(char32_t character, int size, FontStyle style) {
  // A new entry starts at 0 and stays so if the library cannot measure the character.
  const auto [found, isNew] = advances_.try_emplace(Key(character, size, style, 0));
  if (isNew) {
    Font& face = FaceFor(character, style);
    face.Choose(size, style, 0);
    TTF_GlyphMetrics32(face.file_->font, character, nullptr, nullptr, nullptr, nullptr,
                       &found->second);
  }
  return found->second;
}

int Font::Ascent(int size) const {
  return static_cast<int>(std::lround(static_cast<float>(size) * ascent_));
}

const Glyph& Font::Find(char32_t character, int size, FontStyle style, int outline) {
  // Kept glyphs refer to the sheet as it was when they were drawn; after a change of version they
  // are of no use.
  if (sheetVersion_ != GlyphSheet::Version()) {
    glyphs_.clear();
    sheetVersion_ = GlyphSheet::Version();
  }
  const uint64_t key = Key(character, size, style, outline);
  if (const auto found = glyphs_.find(key); found != glyphs_.end()) return found->second;
  Font& face = FaceFor(character, style);
  face.Choose(size, style, outline);
  Glyph glyph = face.Draw(character);
  // The dots of Japanese stand in the middle of the line. These faces have those of English, which
  // writes three full stops.
  if (spare_ && character == U'…') glyph.place.y += face.Height(U'・') - face.Height(U'…');
  // Draw adds to the sheet and may itself have changed the version. The older glyphs go then, but
  // the one just drawn belongs to the new sheet and is stored after the clearing.
  if (sheetVersion_ != GlyphSheet::Version()) {
    glyphs_.clear();
    sheetVersion_ = GlyphSheet::Version();
  }
  return glyphs_[key] = glyph;
}

// The middle of the character's box above the base line, at the size last chosen. Rounding keeps a
// shifted glyph on whole pixels: a box from 2 to 13 gives 7.5, so 8.
float Font::Height(char32_t character) const {
  int bottom = 0, top = 0;
  TTF_GlyphMetrics32(file_->font, character, nullptr, nullptr, &bottom, &top, nullptr);
  return std::round(static_cast<float>(bottom + top) / 2);
}

Glyph Font::Draw(char32_t character) {
  SDL_Surface* surface = TTF_RenderGlyph32_Blended(file_->font, character, {255, 255, 255, 255});
  if (!surface) return {};
  int left = 0, top = 0, leftmost = 0;
  const Image image = Trim(*surface, left, top);
  SDL_FreeSurface(surface);
  // A blank such as a space gives an empty glyph, which Find keeps like the others, so it is not
  // drawn again.
  if (image.Width() == 0) return {};
  // The library moves what reaches to the left of the pen, and everything by the outline.
  TTF_GlyphMetrics32(file_->font, character, &leftmost, nullptr, nullptr, nullptr, nullptr);
  // With a leftmost of -2 and an outline of 1, the pen is at column 3 of the surface, so ink from
  // column 0 is placed at -3.
  const int pen = std::max(0, -leftmost) + file_->outline;
  const int baseLine = TTF_FontAscent(file_->font) - file_->outline;
  Glyph glyph;
  // Here y counts upwards from the base line to the lower edge of the picture: with baseLine 20
  // and top 5, a height of 15 gives 0, and 18 gives -3, below the line.
  glyph.place = {static_cast<float>(left - pen),
                 static_cast<float>(baseLine - top - image.Height()),
                 static_cast<float>(image.Width()), static_cast<float>(image.Height())};
  glyph.texture = GlyphSheet::Add(image);
  return glyph;
}

}  // namespace engine
