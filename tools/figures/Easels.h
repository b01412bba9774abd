#pragma once

// Collects the pictures that atlases are to have, and then paints them on all cores.

#include <functional>

#include "Atlas.h"

namespace Figures {

class Easels {
 public:
  // Gives the atlas a sprite that is empty until PaintAll. The atlas must stay where it is.
  void Order(Atlas& atlas, std::vector<std::string> names, std::function<Picture()> paint);
  void PaintAll();

 private:
  std::vector<std::function<void()>> orders_;
};

}  // namespace Figures
