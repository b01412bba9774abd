/*
 * Saves the run on the player's request and when the application is paused or left, and brings the
 * item menu back on resuming.
 */
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "foundation/Configure.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

bool GameManager::MaySave() const { return !TutorialState::isTutorial && !waitFromLuaCoroutine; }

void GameManager::SaveData() {
  SoundManager::PlaySE("button_on");
  if (floorChange.IsRunning() || isClearing || is_retired) return;  // there is no floor to keep
  // Enabled even when MaySave then forbids saving at this moment.
  run::Engine().StateSaveEnable();
  if (MaySave()) run::Engine().StateSave();
}

void GameManager::ExitApplication() {
  if (!MaySave()) return;
  // The open dialog gets its call before the state is written.
  if (fairyDialog) fairyDialog->StateSaveCloseing();
  run::Engine().StateSave();
}

void GameManager::OnPause(bool paused) {
  // From here on the application is resuming.
  if (paused) return ExitApplication();
  if (Configure::GetBool("Lobi.Rec")) parts::Show(objLobiRec, false);
  if (!TutorialState::isTutorial && run::MayAct(*this)) {
    OpenItemMenu(Configure::GetBool("Resume.Game.OpenMenu"));
  }
}
