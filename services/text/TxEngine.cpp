#include "services/text/TxEngine.h"

namespace TextEngine {

class TxEngine::GenericFont : public TxFont {
 public:
  using TxFont::TxFont;

  int LineSpacing() const override { return Size; }
  int WhiteSize() const override { return Size / 2; }
  TxSize Measure(std::u32string_view text) const override {
    return {static_cast<int>(text.size()) * WhiteSize(), Size};
  }
  void Draw(const std::string&, TxRect, TxColor, const std::u32string&,
            engine::Component*) const override {}
};

std::shared_ptr<const TxFont> TxEngine::GenericDevice::LoadFont(int size, int spacingX,
                                                                int spacingY) {
  return std::make_shared<GenericFont>(size, spacingX, spacingY);
}

void TxEngine::RegisterDevice(std::shared_ptr<TxDevice> device) {
  if (Device) Device->OnRelease();
  Device = std::move(device);
}

}  // namespace TextEngine
