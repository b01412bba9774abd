#pragma once

#include "engine/object/SceneObject.h"

// Shows and hides a dialog that is laid out in a scene, and closes it with the back key. The one on
// the home screen also leads to the draw among friends, which needs a name, a party and the
// player's place on earth.
class GeneralDialogManager : public engine::Component {
 public:
  void OnOpen();
  void OnClose();
  void OnSwitch();
  void OnSwitchDebug();    // for developers only
  void OnCheckAndClose();  // quietly, when it is shown
  static void CloseAllIn(engine::SceneObject& object);

  void OnCheckNameOpen();  // asks whether the location may be used, where that has to be asked
  void startLocation();

  bool is_accept_location = false;  // the player has agreed to it
  bool IsEnableBackKey = false;

  void OnEnable() override;

  static void Register();
};
