#pragma once

#include <string>

#include "engine/object/SceneObject.h"

// Shows the language and lets the player choose another one, which restarts the game. Only where
// the setting "Pelquin.AllowLocaleSelect" is on.
class pqDialogLocaleSelect : public engine::Component {
 public:
  void OnPrompt();
  void OnCancel();
  void OnSelectEN();
  void OnSelectTW();
  void OnSelectHK();
  void OnSelectCN();
  void OnSelectJP();

  // Shows the buttons of all languages, or the one of the current language.
  void Prompt4Select(bool show);

  void OnAwake() override;

  static void Register();

 private:
  void _SetLocale(const std::string& code);

  bool isOpen_ = false;  // has a handler for the back key
};
