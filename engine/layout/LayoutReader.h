#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/layout/Layout.h"

namespace engine {

// Reads a layout piece by piece, for those so large that frames have to go on meanwhile. All others
// use Layout::Read.
class LayoutReader {
 public:
  LayoutReader(std::string text, const std::string& file, Layout::Resources resources);
  ~LayoutReader();  // destroys what nobody has taken

  bool ReadOn();           // the fields of one more component; false when there is none left
  float Progress() const;  // 0 to 1
  // What Layout::Read gives or throws.
  std::vector<SceneObject*> Take();
  // For tools that know only some classes: whatever could be made, and all that is wrong.
  std::vector<SceneObject*> TakeAnyway(std::string& problems);

 private:
  class Work;
  std::unique_ptr<Work> work_;
};

}  // namespace engine
