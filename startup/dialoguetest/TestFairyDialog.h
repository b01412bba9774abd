#pragma once

#include <string>

#include "engine/object/Component.h"

class FairyDialogManager;

// For writers of dialogues: when its scene starts, it runs a script without the game server and
// calls one function of it, which speaks through ScriptMachine.MessageInTestScene.
class TestFairyDialog : public engine::Component {
 public:
  engine::Ref<FairyDialogManager> dialogFairy;
  std::string luaFile;  // the path of a text resource
  std::string funcName;

  void OnAwake() override;
  void OnStart() override;
  void OnBack();  // starts the game anew, since its settings are gone

  static void Register();
};
