/*
 * Reads the setting anew at each OnGui call and ignores what the button returns.
 */
#include "startup/title/AndroidPatch.h"

#include "engine/object/Registry.h"
#include "foundation/Configure.h"

void AndroidPatch::OnGui() {
  if (Configure::GetBool("Patch.Android")) engine::Gui::Button(".", 1, 1);
}

void AndroidPatch::Register() {
  engine::Registry::Class<AndroidPatch, engine::Component>("AndroidPatch");
}
