#pragma once

// Puts a copy of one of the program's templates below its object when that wakes, so that a scene
// can have parts that stand in layouts of their own.

#include <string>

#include "engine/object/Component.h"

class TemplateCopy : public engine::Component {
 public:
  std::string path;  // "Common/FileDownloader"

  void OnAwake() override;

  static void Register();
};
