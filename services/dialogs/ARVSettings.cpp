/*
 * Registers the class with its one field, the list ignoreExtentionList.
 */
#include "services/dialogs/ARVSettings.h"

#include "engine/object/Registry.h"

void ARVSettings::Register() {
  engine::Registry::Class<ARVSettings>("ARVSettings").Fields<&ARVSettings::ignoreExtentionList>();
}
