/*
 * Writes the Version setting, after "Ver. ", into the label on its own object once at start; later
 * changes do not show.
 */
#include "startup/title/labeVersionSetter.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"

void labeVersionSetter::OnStart() {
  Owner().Get<engine::Label>()->SetText("Ver. " + std::string(Configure::Get("Version", "")));
}

void labeVersionSetter::Register() {
  engine::Registry::Class<labeVersionSetter, engine::Component>("labeVersionSetter");
}
