#pragma once

#include <map>
#include <memory>
#include <tuple>

#include "services/text/TxDevice.h"

namespace TextEngine::Qwid {

// Its fonts measure as labels print, and draw each piece as a label of the QwidTEXT that asks.
class QwidDevice : public TxDevice {
 public:
  explicit QwidDevice(int leading = 0) : leading_(leading) {}  // room between the lines

  std::shared_ptr<const TxFont> LoadFont(int size, int spacingX, int spacingY) override;

 private:
  std::map<std::tuple<int, int, int>, std::shared_ptr<const TxFont>> fontCache;
  int leading_;
};

}  // namespace TextEngine::Qwid
