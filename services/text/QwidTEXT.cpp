/*
 * Lays out a tagged text as child labels and then fills them one character at a time. SetText
 * compiles and draws the text; drawing calls AddPiece, which builds textObjectList in reading
 * order. OnFrame works through that list until ViewAll marks the end. The defaults in TxEngine are
 * shared, so SetText sets them anew before it compiles.
 */
#include "services/text/QwidTEXT.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "services/text/QwidDevice.h"
#include "services/text/TxEngine.h"

using TextEngine::TxEngine;

void QwidTEXT::SetText(const std::string& text) {
  if (text == viewtext) return;
  RemoveLabels();
  viewtext = text;
  endFlag = text.empty();
  updateFlag = !endFlag;
  dispTime = 0;

  constexpr int kSmallestSize = 20;
  const auto byte = [](float part) { return static_cast<uint8_t>(std::lround(part * 255)); };
  TxEngine::DefaultFont = defaultFont;
  TxEngine::DefaultColor = {byte(defaultFontColor.r), byte(defaultFontColor.g),
                            byte(defaultFontColor.b), 255};
  // A font keeps the default font it was built with, so each text gets a new device with an empty
  // cache, after the defaults are set.
  TxEngine::RegisterDevice(std::make_shared<TextEngine::Qwid::QwidDevice>(spacingY));
  TextEngine::TxCompiler compiler = TxEngine::GetCompiler();
  // From 32 this tries 30, 28 and so on down to 20, and keeps the last try even if it is still too
  // high. Pieces with a size tag of their own do not shrink.
  for (TxEngine::DefaultFontSize = defaultFontSize;; TxEngine::DefaultFontSize -= 2) {
    compiler.Compile(text, maxLineWidth);
    const bool fits = maxHeight <= 0 || compiler.CompiledHeight() <= maxHeight;
    if (fits || TxEngine::DefaultFontSize <= kSmallestSize) break;
  }
  compiler.Offset(0, std::max(maxHeight - compiler.CompiledHeight(), 0) / 2);
  lineCount_ = compiler.LineCount();
  compiler.Draw(this);
}

void QwidTEXT::AddPiece(engine::Label& label, std::u32string text) {
  label.SetDepth(depth);
  textObjectList.push_back({&label, std::move(text)});
}

void QwidTEXT::RemoveLabels() {
  // The list is emptied before the objects go, so nothing that runs while they are destroyed finds
  // old pieces in it.
  for (const textLabelData& piece : std::exchange(textObjectList, {})) {
    if (piece.label) piece.label->Owner().DestroyNow();
  }
  lineCount_ = 0;
}

void QwidTEXT::OnFrame() {
  if (!updateFlag) return;
  if (speed == 0) return ViewAll();
  dispTime -= engine::Clock::DeltaTime();
  if (dispTime > 0) return;
  // Adding to the negative rest keeps the pace: at speed 2, a rest of -0.01 gives about 0.023
  // seconds, not 0.033. One frame shows one character at most, so the clamp drops any larger
  // delay.
  dispTime = std::max(dispTime + speed / 60, 0.0f);  // whatever the frame rate is

  const auto piece = std::ranges::find_if(
      textObjectList, [](const textLabelData& one) { return one.count < one.text.size(); });
  if (piece == textObjectList.end()) return ViewAll();
  const std::u32string_view shown = std::u32string_view(piece->text).substr(0, ++piece->count);
  if (piece->label) piece->label->SetText(Utf8(shown));
}

void QwidTEXT::ViewAll() {
  endFlag = true;
  updateFlag = false;
  for (textLabelData& piece : textObjectList) {
    piece.count = piece.text.size();
    if (piece.label) piece.label->SetText(Utf8(piece.text));
  }
}

void QwidTEXT::BoostView() { dispTime = 0; }

// Blanks that the compiler drops where it breaks a line are not counted.
int QwidTEXT::StringLength() const {
  size_t length = 0;
  for (const textLabelData& piece : textObjectList) length += piece.text.size();
  return static_cast<int>(length);
}

void QwidTEXT::OnDisable() { RemoveLabels(); }

void QwidTEXT::Register() {
  engine::Registry::Class<QwidTEXT, Component>("QwidTEXT")
      .Fields<&QwidTEXT::maxLineWidth, &QwidTEXT::maxHeight, &QwidTEXT::spacingY, &QwidTEXT::depth,
              &QwidTEXT::defaultFont, &QwidTEXT::speed, &QwidTEXT::defaultFontSize,
              &QwidTEXT::defaultFontColor>()
      .Operations<&QwidTEXT::ViewAll, &QwidTEXT::BoostView>();
}
