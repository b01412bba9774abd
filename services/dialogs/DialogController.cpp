/*
 * Opens and closes a dialog by switching its object on and off, with a sound and a back key
 * handler that leads to CloseDialog. When the object is enabled, OnEnable restarts its scale tween
 * if it has one. Scaling the dungeon's panel is separate from this.
 */
#include "services/dialogs/DialogController.h"

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

void DialogController::OnEnable() {
  auto* tween = Owner().Get<engine::ScaleTween>();
  if (!tween) return;
  // Set before the restart, so that the dialog does not appear at its full size before the tween
  // has begun.
  Owner().SetLocalScale({});
  tween->Restart();
}

void DialogController::OpenDialog() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
  // A wish for the cut-in therefore has to be set after opening, and counts for one showing only.
  NeedSpecialCutin = false;
  AndroidBackKeyManager::Push(Owner(), "CloseDialog");
}

void DialogController::CloseDialog() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  HomeController* home = Port<HomeController>::Find();
  if (home && NeedSpecialCutin) home->StartCheckSpecialCutin();
  AndroidBackKeyManager::Pop(Owner());
}

void DialogController::CloseDialogSilent() { Owner().SetActive(false); }

// Depth keeps scale 1: SetGamePanelx125, for one, gives 1.2, 1.2 and 1.
void DialogController::ScaleGamePanel(float scale) { gamePanel->SetLocalScale({scale, scale, 1}); }

void DialogController::Register() {
  engine::Registry::Class<DialogController, engine::Component>("DialogController")
      .Fields<&DialogController::NeedSpecialCutin, &DialogController::gamePanel>()
      .Operations<&DialogController::OpenDialog, &DialogController::CloseDialog,
                  &DialogController::CloseDialogSilent, &DialogController::SetGamePanelx100,
                  &DialogController::SetGamePanelx115, &DialogController::SetGamePanelx125,
                  &DialogController::SetGamePanelx150>();
}
