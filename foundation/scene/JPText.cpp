#include "engine/ui/Label.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"

namespace {

// What must not begin a line, and what must not end one.
constexpr std::u32string_view topPJChar =
    U"，,、､。｡)]}）｝］」』?!！？ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ♩♪";
constexpr std::u32string_view bottomPJChar = U"({[（｛［〔〈《「『【〘〖〝\u2018\u201C\"｟«";

// Where the label breaks `text` first although it must not: the position of the character that has
// to begin the next line instead.
size_t FindWrongBreak(std::u32string_view text, std::u32string_view wrapped) {
  for (size_t i = 0, j = 0; i + 1 < wrapped.size() && j + 1 < text.size(); ++i) {
    const bool breaksHere = wrapped[i + 1] == U'\n' && text[j + 1] != U'\n';
    const bool startsLine = i == 0 || wrapped[i - 1] == U'\n';
    const bool wrong = topPJChar.find(text[j + 1]) != topPJChar.npos ||
                       bottomPJChar.find(text[j]) != bottomPJChar.npos;
    if (breaksHere && wrong && !startsLine) return j;
    if (wrapped[i] == text[j]) ++j;
  }
  return text.npos;
}

}  // namespace

std::string Util::JPText(const engine::Label& uILabel, std::string_view text) {
  std::string current(text);
  ReplaceAll(current, "\r\n", "\n");
  // Each repair moves all later breaks, so the label is asked again.
  for (std::string wrapped; uILabel.Wrap(current, wrapped);) {
    std::u32string repaired = CodePoints(current);
    const size_t at = FindWrongBreak(repaired, CodePoints(wrapped));
    if (at == repaired.npos) break;
    repaired.insert(at, 1, U'\n');
    current = Utf8(repaired);
  }
  return current;
}

void Util::SetJPText(engine::Label& uILabel, std::string_view text) {
  uILabel.SetText(JPText(uILabel, text));
}
