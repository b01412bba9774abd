#pragma once

// Asks for the language on the first launch, before anything depends on it.
//
//   pqLocaleDialog::Check1stLanuch();
//   while (pqLocaleDialog::WaitForDialog) co_await engine::NextFrame();

#include <string>

#include "services/developer/DebugPanel.h"

class pqLocaleDialog {
 public:
  static inline bool WaitForDialog = false;  // the panel is open

  // Opens the panel unless a language has been chosen. It closes with a choice only.
  static void Check1stLanuch();
  // The panel of choices that players see. Throws when its template is missing.
  static DebugPanel& CreatePanel(const std::string& title, engine::SceneObject* parent);
};
