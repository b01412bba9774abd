#pragma once

#include <string_view>

#include "foundation/ports/Port.h"

// What screens ask of the title scene; open while that scene is up.
class TitleController {
 public:
  virtual ~TitleController() = default;
  virtual void SetWindowTitle(std::string_view /*text*/) {}
};
