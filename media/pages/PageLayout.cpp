/*
 * Has litehtml lay out a page and draw it into a Painter, which paints nothing but records boxes,
 * pictures and words in the lists of the PageLayout. The constructor bounds the source, parses it,
 * bounds the elements and their nesting, and only then lays out, which is the costly step.
 * Litehtml counts in pixels of the page, the lists in units of the screen, 1.5 to a pixel. The
 * document stays alive in the painter, so that LinkAt can ask it later what lies at a place.
 */
#include "media/pages/PageLayout.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <deque>
#include <utility>

#include <litehtml/litehtml.h>

#include "engine/system/Error.h"
#include "foundation/text/Text.h"
#include "litehtml/el_td.h"  // lacks what litehtml.h includes, so it stands behind that

namespace media {
namespace {

// Pages are written for phones, whose screens are some 420 of their pixels wide.
constexpr float kUnitsPerPixel = 1.5f;
// In pixels of the page, thus 180 units on the screen.
constexpr int kLargestFont = 120;

// Pages come from outside, and a few hundred bytes can ask for hours of work.
constexpr size_t kMostBytes = 100'000;
constexpr int kMostElements = 500;
constexpr long kWidestSpan = 1000;
// What is as wide as its content is laid out twice, with all that is inside.
constexpr int kDeepestFit = 8;
constexpr size_t kMostBytesInAll = 1'000'000;  // of all layouts together

// Litehtml leaves the look of the tags to its user, so the defaults that pages rely on stand here.
// A form is not displayed, and so nothing inside it is either.
constexpr const char* kBuiltInStyle = R"(
html,body,div,p,h1,h2,h3,h4,h5,h6,ul,ol,dl,dt,dd,hr,pre,blockquote,center,section,article,header,
footer,main,nav,figure,figcaption,address{display:block}
head,link,meta,style,script,title,template,form,input,button,select,textarea,iframe{display:none}
body{margin:8px;line-height:1.4}
p,ul,ol,dl,pre,blockquote,figure{margin:1em 0}
h1,h2,h3,h4,h5,h6,b,strong,th,dt{font-weight:bold}
h1{font-size:2em;margin:.6em 0}h2{font-size:1.5em;margin:.8em 0}h3{font-size:1.2em;margin:1em 0}
h4,h5,h6{margin:1.2em 0}
i,em,cite{font-style:italic}small,sub,sup{font-size:.8em}
a{color:#2458b8}a,u{text-decoration:underline}s,del{text-decoration:line-through}
br{display:block}center,th,caption{text-align:center}pre{white-space:pre-wrap}
hr{border-top:1px solid #999;margin:.6em 0}img{display:inline-block;max-width:100%}
ul,ol,dd,blockquote{padding-left:2em}ul{list-style-type:disc}ol{list-style-type:decimal}
li{display:list-item}
table{display:table;border-collapse:separate;border-spacing:2px}caption{display:table-caption}
thead{display:table-header-group}tbody{display:table-row-group}tfoot{display:table-footer-group}
tr{display:table-row}td,th{display:table-cell;padding:2px;vertical-align:middle}
)";

// The style is parsed at the first call and then shared by all layouts.
litehtml::context& BuiltInStyle() {
  static litehtml::context context = [] {
    litehtml::context made;
    made.load_master_stylesheet(kBuiltInStyle);
    return made;
  }();
  return context;
}

engine::Rect InUnits(const litehtml::position& box) {
  return {box.x * kUnitsPerPixel, box.y * kUnitsPerPixel, box.width * kUnitsPerPixel,
          box.height * kUnitsPerPixel};
}
// Rounds to the nearest pixel: a window of 640 units is 427 pixels wide, which is 640.5 units
// again.
int InPixels(float units) { return static_cast<int>(std::lround(units / kUnitsPerPixel)); }
engine::Colour32 ColourOf(litehtml::web_color c) { return {c.red, c.green, c.blue, c.alpha}; }

// True for boxes whose width follows from what they hold. The last comparison relies on the order
// of litehtml's values, in which absolute and fixed come after static and relative.
bool FitsItsContent(const litehtml::element& element) {
  const litehtml::style_display display = element.get_display();
  return display == litehtml::display_table || display == litehtml::display_inline_table ||
         display == litehtml::display_inline_block || element.get_float() != litehtml::float_none ||
         element.get_element_position() >= litehtml::element_position_absolute;
}

// Counts such boxes along the worst path downward, not in total: a float in a table in a table
// gives 3, two tables side by side give 1.
int DepthOfFits(const litehtml::element& element) {
  int depth = 0;
  for (size_t i = 0; i < element.get_children_count(); ++i) {
    depth = std::max(depth, DepthOfFits(*element.get_child(static_cast<int>(i))));
  }
  return depth + FitsItsContent(element);
}

// The layout keeps a place for each column that a cell spans, and takes any number for a good one.
class SpanningCell final : public litehtml::el_td {
 public:
  using el_td::el_td;
  static bool IsSpan(std::string_view name) { return name == "colspan" || name == "rowspan"; }

  // The attribute is rewritten before litehtml reads it: "0", a negative number or plain text
  // becomes 1, and a number too large for a long ends at 1000 as well.
  void set_attr(const char* name, const char* value) override {
    if (!IsSpan(name)) return el_td::set_attr(name, value);
    const long span = std::clamp(std::strtol(value, nullptr, 10), 1L, kWidestSpan);
    el_td::set_attr(name, std::to_string(span).c_str());
  }
};

}  // namespace

// What litehtml measures and draws with.
class PageLayout::Painter final : public litehtml::document_container {
 public:
  using Handle = litehtml::uint_ptr;
  using Position = litehtml::position;
  using Element = litehtml::element::ptr;
  using Document = litehtml::document::ptr;
  using Listener = std::function<void(const char*)>;

  Painter(PageLayout& page, PageParts& parts, Position window)
      : page_(page), parts_(parts), window_(window) {}
  // The document calls back into the painter when it goes, so it is released while the other
  // members still exist.
  ~Painter() { document = nullptr; }  // it gives its fonts back

  Document document;
  std::string clicked;
  int elements = 0;

  // --- text; a font's handle is its place in the list, from 1 ---
  Handle create_font(const char*, int size, int weight, litehtml::font_style slant,
                     unsigned decoration, litehtml::font_metrics* metrics) override {
    size = std::clamp(size, 1, kLargestFont);
    const int units = static_cast<int>(std::lround(size * kUnitsPerPixel));
    // The style is put together as a number: 1 for a weight from 600 on, 2 for italic, 3 for both.
    // It must agree with the values of engine::FontStyle.
    const auto style =
        static_cast<engine::FontStyle>((weight >= 600) + 2 * (slant == litehtml::fontStyleItalic));
    metrics->height = size;
    metrics->ascent = InPixels(static_cast<float>(engine::Font::Default()->Ascent(units)));
    metrics->descent = size - metrics->ascent;
    metrics->x_height = size / 2;
    // A space shows nothing by itself, but without it an underline would have a gap between two
    // words.
    metrics->draw_spaces = decoration != 0;
    fonts_.push_back({{.size = units, .style = style}, decoration});
    // The size after the push is the new handle, so 0 is left to mean no font. Fonts are not
    // removed from the list, since the handles behind a removed one would then point to the wrong
    // place.
    return fonts_.size();
  }
  int text_width(const char* text, Handle font) override {
    return font ? InPixels(engine::TextLayout::Measure(text, fonts_[font - 1].style).x) : 0;
  }
  void draw_text(Handle, const char* text, Handle font, litehtml::web_color colour,
                 const Position& place) override {
    if (!font) return;
    const auto& [style, decoration] = fonts_[font - 1];
    // Words are kept apart from the boxes, to which the lines under or through them go as strips
    // one pixel high.
    page_.words.push_back({InUnits(place), text, style, ColourOf(colour)});
    if (decoration & litehtml::font_decoration_underline) {
      AddBox({place.x, place.bottom(), place.width, 1}, colour);
    }
    if (decoration & litehtml::font_decoration_linethrough) {
      AddBox({place.x, place.y + place.height / 2, place.width, 1}, colour);
    }
  }
  // Works on code points, as a cut between bytes could split a letter. Each blank is reported by
  // itself, a line break as such and anything else as a plain space, so preformatted text keeps
  // its lines.
  void split_text(const char* text, const Listener& onWord, const Listener& onSpace) override {
    const std::u32string all = CodePoints(text);
    for (size_t at = 0; at < all.size();) {
      if (all[at] <= U' ') {
        onSpace(all[at++] == U'\n' ? "\n" : " ");
      } else {
        const size_t end = EndOfWord(all, at);
        onWord(Utf8(all.substr(at, end - at)).c_str());
        at = end;
      }
    }
  }
  void transform_text(std::string& text, litehtml::text_transform how) override {
    if (how == litehtml::text_transform_uppercase) text = AsciiUpper(text);
    if (how == litehtml::text_transform_lowercase) text = AsciiLower(text);
  }

  // --- boxes and pictures ---
  void draw_list_marker(Handle, const litehtml::list_marker& marker) override {
    AddBox(marker.pos, marker.color);
  }
  void draw_background(Handle, const litehtml::background_paint& paint) override {
    // The root's colour becomes the paper instead of a box, so that it can also fill what the page
    // leaves free. A transparent one leaves the paper as it was.
    if (paint.is_root && paint.color.alpha) page_.paper = ColourOf(paint.color);
    if (!paint.is_root) AddBox(paint.clip_box, paint.color);
    // A picture is recorded once, at its own place and size, and is not repeated over the box. One
    // that has not arrived is left out.
    if (auto texture = paint.image.empty() ? nullptr : parts_.PictureAt(paint.image)) {
      const litehtml::size size = paint.image_size;
      page_.pictures.push_back(
          {InUnits({paint.position_x, paint.position_y, size.width, size.height}), texture});
    }
  }
  // Each side is a solid strip inside the box: with a lower border of 2, a box at y 0 that is 50
  // high gets one from 48 to 50. Rounded corners are not drawn.
  void draw_borders(Handle, const litehtml::borders& sides, const Position& box, bool) override {
    const std::pair<const litehtml::border&, Position> edges[] = {
        {sides.top, {box.x, box.y, box.width, sides.top.width}},
        {sides.bottom, {box.x, box.bottom() - sides.bottom.width, box.width, sides.bottom.width}},
        {sides.left, {box.x, box.y, sides.left.width, box.height}},
        {sides.right, {box.right() - sides.right.width, box.y, sides.right.width, box.height}}};
    for (const auto& [side, place] : edges) {
      // None and hidden are the lowest of the styles; dashes and dots, which lie above them, come
      // out as solid lines.
      if (side.style > litehtml::border_style_hidden) AddBox(place, side.color);
    }
  }
  // A pixel of the picture counts as one of the page, so 200 pixels take 300 units. Without a
  // texture the size is zero, and the picture gets its room when the page is laid out again.
  void get_image_size(const char* link, const char*, litehtml::size& size) override {
    const auto texture = link && *link ? parts_.PictureAt(link) : nullptr;
    size.width = texture ? texture->Width() : 0;
    size.height = texture ? texture->Height() : 0;
  }

  // --- the surroundings ---
  void import_css(std::string& text, const std::string& link, std::string&) override {
    constexpr int kMostSheets = 16;  // one may import itself
    if (++sheets_ <= kMostSheets) text = parts_.StyleSheetAt(link);
  }
  Element create_element(const char*, const litehtml::string_map& attributes,
                         const Document& page) override {
    // Of a page that is refused, the rest costs nothing.
    if (++elements > kMostElements) return std::make_shared<litehtml::element>(page);
    // Litehtml sets the attributes after this call, so an element with a span must already be of
    // the class that limits it.
    for (const auto& [name, value] : attributes) {
      if (SpanningCell::IsSpan(name)) return std::make_shared<SpanningCell>(page);
    }
    return nullptr;  // the usual one
  }
  void on_anchor_click(const char* link, const Element&) override { clicked = link; }
  void get_client_rect(Position& client) const override { client = window_; }
  void get_media_features(litehtml::media_features& media) const override {
    media.type = litehtml::media_type_screen;
    // Style sheets that ask for the width are answered in pixels of the page, not in units of the
    // screen.
    media.width = media.device_width = window_.width;
    media.height = media.device_height = window_.height;
    media.color = 8;
    media.resolution = 96;
  }
  // There are 96 pixels and 72 points to the inch: 12 points give 16, and 10 give 13, rounded
  // down.
  int pt_to_px(int points) const override { return points * 4 / 3; }
  int get_default_font_size() const override { return 16; }
  const char* get_default_font_name() const override { return "sans-serif"; }

  // --- what the game has no use for ---
  void delete_font(Handle) override {}
  void load_image(const char*, const char*, bool) override {}
  void set_caption(const char*) override {}
  void set_base_url(const char*) override {}
  void link(const Document&, const Element&) override {}
  void set_cursor(const char*) override {}
  void set_clip(const Position&, const litehtml::border_radiuses&, bool, bool) override {}
  void del_clip() override {}
  void get_language(std::string&, std::string&) const override {}

 private:
  struct Face {
    engine::TextStyle style;
    unsigned decoration;
  };

  // A phrase of Japanese stays whole, unless that could leave half a line empty: then it is broken
  // behind a particle.
  size_t EndOfWord(const std::u32string& text, size_t begin) const {
    constexpr std::u32string_view kParticles = U"はがをにでともの";
    // Half the window, counted in letters of the default size: a window of 427 pixels gives 13.
    const size_t longest = window_.width / 2 / get_default_font_size();
    size_t first = 0, particle = 0;  // where it may be broken
    // The loop ends at a blank or the end of the text at the latest, and what it returns lies
    // behind begin, so split_text moves on with each call.
    for (size_t at = begin + 1;; ++at) {
      const bool isEnd = at == text.size() || text[at] <= U' ';
      if (!isEnd && !engine::TextLayout::MayBreakBetween(text[at - 1], text[at])) continue;
      // This is tested before the end of the phrase, so one that is too long is broken even if it
      // ends right here. With 13 as the longest, a phrase of 14 letters without a particle is cut
      // at the first place allowed, and the rest comes back as the next word. A word with no such
      // place stays whole.
      if (first != 0 && at - begin > longest) return particle != 0 ? particle : first;
      if (isEnd || engine::TextLayout::BeginsPhrase(text[at - 1], text[at])) return at;
      if (first == 0) first = at;
      // The first letter of a word is not taken for a particle.
      const bool isBehindWord = at - begin > 1 && kParticles.find(text[at - 1]) != kParticles.npos;
      if (particle == 0 && isBehindWord) particle = at;
    }
  }

  // Drops what could not be seen, such as a border without width or a transparent background.
  void AddBox(const Position& place, litehtml::web_color colour) {
    if (colour.alpha == 0 || place.width <= 0 || place.height <= 0) return;
    page_.boxes.push_back({InUnits(place), ColourOf(colour)});
  }

  PageLayout& page_;
  PageParts& parts_;
  const Position window_;
  std::deque<Face> fonts_;
  int sheets_ = 0;
};

PageLayout::PageLayout(const std::string& html, engine::Vector2 window, PageParts& parts)
    : painter_(std::make_unique<Painter>(
          *this, parts, litehtml::position(0, 0, InPixels(window.x), InPixels(window.y)))) {
  // Left open, a few tags are repeated in every paragraph: their number is bounded first.
  if (html.size() > kMostBytes || std::ranges::count(html, '<') > 3 * kMostElements) {
    throw engine::Error("The page is too large");
  }
  auto& document = painter_->document;
  document = litehtml::document::createFromUTF8(html.c_str(), painter_.get(), &BuiltInStyle());
  const int depth = DepthOfFits(*document->root());
  // Each level of nesting doubles the work, so the size is doubled as often: 100,000 bytes pass
  // with 3 levels as 800,000, but not with 4. The depth is tested first, which keeps the shift
  // small.
  if (painter_->elements > kMostElements || depth > kDeepestFit ||
      html.size() << depth > kMostBytesInAll) {
    throw engine::Error("The page is too intricate");
  }
  document->render(InPixels(window.x));
  const litehtml::position all(0, 0, InPixels(window.x), document->height());
  // The clip is the whole page and not the window, since scrolling moves what was recorded and
  // does not draw again.
  document->draw(0, 0, 0, &all);
  height = document->height() * kUnitsPerPixel;
}

// Defined here because the pointer can delete a Painter only where that class is complete.
PageLayout::~PageLayout() = default;

// The click passes from the touched element up to an enclosing anchor, which reports its link to
// on_anchor_click. Taking the link out leaves clicked empty, so a later tap beside all links does
// not return it again.
std::string PageLayout::LinkAt(engine::Vector2 place) const {
  const int x = InPixels(place.x), y = InPixels(place.y);
  const auto root = painter_->document->root();
  if (const auto touched = root ? root->get_element_by_point(x, y, x, y) : nullptr) {
    touched->on_click();
  }
  return std::exchange(painter_->clicked, {});
}

}  // namespace media
