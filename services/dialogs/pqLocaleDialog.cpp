/*
 * Offers the public languages in a panel when no valid locale is set, and tells through
 * WaitForDialog when the choice has been made.
 */
#include "services/dialogs/pqLocaleDialog.h"

#include "engine/scene/Scenes.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/PlayerPrefs.h"

void pqLocaleDialog::Check1stLanuch() {
  if (pqLocalization::IsValidLocale()) return;
  WaitForDialog = true;
  DebugPanel& panel = CreatePanel("Select a language", engine::Scenes::Find("Camera"));
  panel.RequireChoice();
  panel.OnClose = [] { WaitForDialog = false; };
  for (const auto& [code, info] : pqLocalization::AvailableLocale()) {
    if (!info.Public) continue;
    // The button is pressed long after this loop has ended, so it keeps its own copy of the code
    // and a Ref to the panel.
    panel.AddButton(info.DisplayName, [code = code, panel = engine::Ref(&panel)] {
      pqLocalization::SetLocale(code);
      // Flushed before the panel closes and whoever waits for it goes on.
      MarloxLib::Qs::PlayerPrefs::TryFlush();
      panel->Close();
    });
  }
}

DebugPanel& pqLocaleDialog::CreatePanel(const std::string& title, engine::SceneObject* parent) {
  return DebugPanel::CreateFrom("Common/pqSelectPanel", title, parent);
}
