#pragma once

// The device and the defaults that compilers work with. Whoever compiles sets them first.

#include <memory>

#include "services/text/TxCompiler.h"

namespace TextEngine {

class TxEngine {
 public:
  // It only measures: every character is half as wide as it is high.
  class GenericDevice : public TxDevice {
   public:
    std::shared_ptr<const TxFont> LoadFont(int size, int spacingX, int spacingY) override;
  };

  static inline std::shared_ptr<TxDevice> Device = std::make_shared<GenericDevice>();
  static inline std::weak_ptr<engine::Font> DefaultFont;  // none: the game's own
  static inline int DefaultFontSize = 32;
  static inline TxColor DefaultColor;

  static void RegisterDevice(std::shared_ptr<TxDevice> device);
  static TxCompiler GetCompiler() { return {}; }

 private:
  class GenericFont;
};

}  // namespace TextEngine
