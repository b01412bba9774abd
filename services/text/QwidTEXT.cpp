#include "services/text/QwidTEXT.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "services/text/TxCompiler.h"

void QwidTEXT::SetText(const std::string& text) {
  if (text == viewtext) return;
  RemoveLabels();
  viewtext = text;
  endFlag = text.empty();
  updateFlag = !endFlag;
  dispTime = 0;

  constexpr int kSmallestSize = 20;
  const auto byte = [](float part) { return static_cast<uint8_t>(std::lround(part * 255)); };
  const TextEngine::TxColor colour{byte(defaultFontColor.r), byte(defaultFontColor.g),
                                   byte(defaultFontColor.b), 255};
  TextEngine::QwidDevice device(defaultFont, spacingY);
  for (int size = defaultFontSize;; size -= 2) {
    TextEngine::TxCompiler compiler(device, size, colour);
    compiler.Compile(text, maxLineWidth);
    const int spare = maxHeight - compiler.CompiledHeight();
    if (maxHeight > 0 && spare < 0 && size > kSmallestSize) continue;

    compiler.Offset(0, std::max(spare, 0) / 2);
    lineCount_ = compiler.LineCount();
    for (const TextEngine::DeviceChunkLine& line : compiler.Lines()) {
      for (const TextEngine::DeviceChunk& chunk : line.chunks) AddLabel(chunk);
    }
    return;
  }
}

void QwidTEXT::AddLabel(const TextEngine::DeviceChunk& chunk) {
  const auto& [text, font, colour, rect] = chunk;
  engine::SceneObject* object = engine::SceneObject::Create("label", &Owner());
  object->layer = Owner().layer;
  const int middle = rect.Y + rect.Height / 2;
  object->SetLocalPosition({static_cast<float>(rect.X), static_cast<float>(-middle), 0});

  auto& label = object->Add<engine::Label>();
  label.SetPivot(engine::Pivot::Left);
  label.SetOverflow(engine::Label::Overflow::ResizeFreely);
  label.SetUsesMarkup(false);
  label.SetFont(defaultFont);
  label.SetFontSize(font->Size);
  label.SetColour({colour.R / 255.f, colour.G / 255.f, colour.B / 255.f, colour.A / 255.f});
  label.SetDepth(depth);
  textObjectList.push_back({&label, text});
}

void QwidTEXT::RemoveLabels() {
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
  dispTime = speed / 60;

  const auto piece = std::ranges::find_if(
      textObjectList, [](const textLabelData& one) { return one.count < one.text.size(); });
  if (piece == textObjectList.end()) return ViewAll();
  piece->label->SetText(Utf8(std::u32string_view(piece->text).substr(0, ++piece->count)));
}

void QwidTEXT::ViewAll() {
  endFlag = true;
  updateFlag = false;
  for (textLabelData& piece : textObjectList) {
    piece.count = piece.text.size();
    piece.label->SetText(Utf8(piece.text));
  }
}

void QwidTEXT::BoostView() { dispTime = 0; }

int QwidTEXT::StringLength() const {
  size_t length = 0;
  for (const textLabelData& piece : textObjectList) length += piece.text.size();
  return static_cast<int>(length);
}

void QwidTEXT::OnDisable() { RemoveLabels(); }

void QwidTEXT::Register() {
  engine::Registry::Class<QwidTEXT, Component>("QwidTEXT")
      .Field("maxLineWidth", &QwidTEXT::maxLineWidth)
      .Field("maxHeight", &QwidTEXT::maxHeight)
      .Field("spacingY", &QwidTEXT::spacingY)
      .Field("depth", &QwidTEXT::depth)
      .Field("defaultFont", &QwidTEXT::defaultFont)
      .Field("speed", &QwidTEXT::speed)
      .Field("defaultFontSize", &QwidTEXT::defaultFontSize)
      .Field("defaultFontColor", &QwidTEXT::defaultFontColor)
      .Operation<&QwidTEXT::ViewAll>("ViewAll")
      .Operation<&QwidTEXT::BoostView>("BoostView");
}
