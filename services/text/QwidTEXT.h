#pragma once

// A typewriter: shows a tagged text (TxCompiler.h) below and to the right of its object, and
// reveals it character by character. Each piece of the text is a child label.

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/object/Component.h"

namespace engine {
class Font;
class Label;
}  // namespace engine

class QwidTEXT : public engine::Component {
 public:
  int maxLineWidth = 0;
  int maxHeight = 0;  // above 0: the text stands in the middle of it, smaller if need be
  int spacingY = 0;   // between the lines
  int depth = 0;
  std::shared_ptr<engine::Font> defaultFont;  // none: the game's own
  float speed = 2;  // sixtieths of a second per character; 0 shows all in the next frame
  int defaultFontSize = 32;
  engine::Colour defaultFontColor{0, 0, 0, 1};

  const std::string& Text() const { return viewtext; }
  void SetText(const std::string& text);  // the present text is not shown again
  void SetSpeed(float value) { speed = value; }
  bool IsEnded() const { return endFlag; }
  void ViewAll();
  void BoostView();          // the next character comes in the next frame
  int StringLength() const;  // in characters, without the tags
  int LineLength() const { return lineCount_; }
  void AddPiece(engine::Label& label, std::u32string text);  // for its fonts, while they draw

  void OnFrame() override;
  void OnDisable() override;

  static void Register();

 private:
  struct textLabelData {
    engine::Ref<engine::Label> label;
    std::u32string text;
    size_t count = 0;  // shown so far
  };

  void RemoveLabels();

  std::vector<textLabelData> textObjectList;
  std::string viewtext;
  float dispTime = 0;
  bool endFlag = false;
  bool updateFlag = false;
  int lineCount_ = 0;
};
