#pragma once

#include <vector>

#include "engine/object/Component.h"

class WarehouseButton;

// A line of the bag: two rows side by side.
class WarehouseButtonManager : public engine::Component {
 public:
  std::vector<engine::Ref<WarehouseButton>> warehouseButton;

  WarehouseButton& Side(int no) const;  // 0 is the left one; throws for one that it lacks

  static void Register();
};
