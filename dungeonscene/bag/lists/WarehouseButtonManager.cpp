/*
 * Looks up a row of the line with a bounds check for the calls in the header, and registers the
 * rows as a field.
 */
#include "dungeonscene/bag/lists/WarehouseButtonManager.h"

#include "dungeonscene/bag/lists/WarehouseButton.h"
#include "engine/object/Registry.h"

WarehouseButton& WarehouseButtonManager::Side(int no) const { return *warehouseButton.at(no); }

void WarehouseButtonManager::Register() {
  using C = WarehouseButtonManager;
  engine::Registry::Class<C, engine::Component>("WarehouseButtonManager")
      .Fields<&C::warehouseButton>();
}
