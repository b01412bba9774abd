/*
 * Spreads a long log over a fixed set of labels and scrolls to its end. SetMessageText only stores
 * the text and raises a flag; OnFrame rebuilds the labels on one frame and scrolls on the next.
 */
#include "dungeonscene/hud/MessageLogWindow.h"

#include <algorithm>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/text/Text.h"
#include "services/text/JapaneseHyphenation.h"
#include "services/widgets/Parts.h"

void MessageLogWindow::SetMessageText(const std::string& text) {
  std::string lines = JapaneseHyphenation().Convert(text, 20, 100);
  // A text of nothing but line breaks becomes empty too: npos + 1 is 0.
  lines.erase(lines.find_last_not_of('\n') + 1);
  if (lines == bufferedText) return;
  bufferedText = std::move(lines);
  is_need_update = true;
}

void MessageLogWindow::OnFrame() {
  // The labels have found their places by now. A log that fits stays at the top.
  if (std::exchange(updateLatest, false)) {
    // This test stands before the rebuild so that it answers the rebuild of an earlier frame, not
    // of this one.
    scrollView->ContentChanged();
    scrollView->SetDragAmount(0, 1);
  }
  if (std::exchange(is_need_update, false)) {
    Rebuild();
    updateLatest = true;
  }
}

void MessageLogWindow::Rebuild() {
  constexpr size_t kLinesPerLabel = 25;
  const auto lines = Split(bufferedText, "\n");
  size_t next = lines.size() - std::min(lines.size(), labelObject.size() * kLinesPerLabel);
  for (const auto& object : labelObject) {
    std::string chunk;
    for (const size_t end = std::min(lines.size(), next + kLinesPerLabel); next < end; ++next) {
      chunk.append(lines[next]).append(next + 1 < end ? "\n" : "");
    }
    parts::Part<engine::Label>(*object).SetText(chunk);
    object->SetActive(!chunk.empty());
  }
}

void MessageLogWindow::Register() {
  using C = MessageLogWindow;
  engine::Registry::Class<C, engine::Component>("MessageLogWindow")
      .Fields<&C::labelObject, &C::scrollView>()
      .Operations<&C::OnClose>();
}
