/*
 * Registers the class with its constructor and x for scripts.
 */
#include "services/scripted/AbsClass.h"

#include "engine/object/Registry.h"

void AbsClass::Register() {
  engine::Registry::Class<AbsClass>("AbsClass").ForScripts().Constructor<>().Fields<&AbsClass::x>();
}
