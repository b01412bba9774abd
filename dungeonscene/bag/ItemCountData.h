#pragma once

#include "foundation/scene/Singletons.h"

// Holds nothing: obtained items are counted by GetItemCounter.
class ItemCountData : public MarloxLib::Qs::Singleton<ItemCountData> {
 public:
  void Load() {}
  void Save() {}

 private:
  friend class MarloxLib::Qs::Singleton<ItemCountData>;
  ItemCountData() = default;
};
