#pragma once

#include "engine/screen/Gui.h"

// For devices with the setting "Patch.Android": a button of one pixel that does nothing, drawn over
// the scene in which this stands.
class AndroidPatch : public engine::GuiWindow {
 public:
  void OnGui() override;

  static void Register();
};
