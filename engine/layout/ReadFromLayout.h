#pragma once

namespace engine {

// Derive a component from it to be told when a layout has set its fields. Copies are not told.
class ReadFromLayout {
 public:
  virtual ~ReadFromLayout() = default;
  virtual void OnRead() = 0;
};

}  // namespace engine
