#pragma once

#include "engine/object/SceneObject.h"

// Shows and hides a dialog of the home screen or the title. A dialog with a scale tween pops in.
class DialogController : public engine::Component {
 public:
  void OpenDialog();
  void CloseDialog();
  void CloseDialogSilent();  // leaves the back key as it is

  // How large the dungeon is drawn; the last two are not as large as they are called.
  void SetGamePanelx100() { ScaleGamePanel(1); }
  void SetGamePanelx115() { ScaleGamePanel(1.15f); }
  void SetGamePanelx125() { ScaleGamePanel(1.2f); }
  void SetGamePanelx150() { ScaleGamePanel(1.35f); }

  bool NeedSpecialCutin = false;  // closing it asks the home screen for one; opening resets this
  engine::Ref<engine::SceneObject> gamePanel;

  void OnEnable() override;

  static void Register();

 private:
  void ScaleGamePanel(float scale);
};
