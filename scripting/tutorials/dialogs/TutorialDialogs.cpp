/*
 * Handles the dialogs between lessons. One offers the next lesson: yes queues it behind the
 * present one, no opens a closing dialog, which first shows the player the button for tutorials at
 * home. What the player has finished comes from TutorialProgress, while a flag in the preferences
 * keeps whether to go on offering. The dialogs work through activation, so OnEnable and OnDisable
 * must undo each other's effects.
 */
#include "scripting/tutorials/dialogs/TutorialDialogs.h"

#include <algorithm>

#include "engine/frame/Routine.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/scene/Util.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/TutorialProgress.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/DialogShade.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

using MarloxLib::Qs::PlayerPrefs;

static int32_t FinishedTutorialNo() {
  // Unknown progress becomes -1, as before the first lesson. The upper bound keeps the later + 1
  // far from overflow.
  return std::clamp(Port<TutorialProgress>::Get().FinishedNo().value_or(-1), -1, 9999);
}

// Lessons count from 0, so an end of 8 makes 7 the last.
static int32_t LastTutorialNo() { return Configure::GetInt("Tutorial.EndNo", 8) - 1; }

// Written at once: the player may close the game next.
static void StopOffering() {
  PlayerPrefs::SetBool("is_tutorial_continue", false);
  PlayerPrefs::TryFlush();
}

void TutorialDialog::OnOpen() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
}

void TutorialDialog::OnSwitch() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(!Owner().IsActive());
}

void NextTutorialDialogManager::OnEnable() {
  // Bound before the dialog may close itself on the next line, since OnDisable takes the binding
  // off in either case.
  AndroidBackKeyManager::PushForce(Owner(), "OnYes");
  if (FinishedTutorialNo() >= LastTutorialNo()) return Owner().SetActive(false);  // mere practice
  if (!labelTutorialNo) return;
  labelTutorialNo->SetText(std::to_string(FinishedTutorialNo() + 1) + " / " +
                           std::to_string(Configure::GetInt("Tutorial.EndNo", 3)));
}

void NextTutorialDialogManager::OnDisable() { AndroidBackKeyManager::PopForce(Owner()); }

void NextTutorialDialogManager::OnYes() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  // Finished 3 leads to 4. Without progress the sum is 0, which is raised to 1.
  const int32_t next = std::max(FinishedTutorialNo() + 1, 1);
  TutorialController::StartAfterLesson(next);
  // Accepting the last lesson also ends the offers and the sequence; with an end of 8 that happens
  // when `next` is 7.
  if (next < LastTutorialNo()) return;
  StopOffering();
  Port<TutorialProgress>::Get().EndSequence();
}

void NextTutorialDialogManager::OnNo() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  if (auto* confirmation = Util::UIFindName("Panel(80_System)/TutorialEndConfirmDialog")) {
    confirmation->SetActive(true);
  }
  // The offers stop even if the confirmation is not found in the scene.
  StopOffering();
}

void EndTutorialDialogManager::OnAwake() {
  dDialogBG = Owner().Find("Sprite(DialogBG)");
  if (dDialogBG) dDialogBG->SetActive(false);
}

void EndTutorialDialogManager::OnEnable() {
  // On the first opening the background waits for the start routine to finish pointing. That
  // routine runs once, so later openings show the background from here.
  if (hasPointed_ && dDialogBG) dDialogBG->SetActive(true);
}

engine::Routine EndTutorialDialogManager::OnStartRoutine() {
  hasPointed_ = true;
  {
    // Held only while waiting, and released before the spotlight appears. The wait is needed
    // because the lesson hides the same filter when it is destroyed, which would put out this
    // spotlight.
    const DialogShade::NextAwaited spotlight;
    co_await engine::Until([] { return !TutorialController::IsLessonOn(); });
  }
  if (engine::SceneObject* way = Util::UIFindName("Panel(01_Home)/Button (08_Tutorial)")) {
    constexpr auto kNone = TutorialController::ShowCursorPosition::None;
    way->SetActive(true);
    heldButton_ = way->Get<engine::Button>();
    // The hole lets touches through, so the button is switched off while it is only being pointed
    // at.
    if (heldButton_) heldButton_->SetEnabled(false);
    TutorialController::ShowScreenFilter(*way, false, 0, kNone, kNone, 10, "", true, false);
    isPointing_ = true;
    co_await engine::Seconds(2);
  }
  StopPointing();
  if (dDialogBG) dDialogBG->SetActive(true);
}

void EndTutorialDialogManager::OnDisable() {
  // The dialog can be closed during the two seconds; the button must then come back and the filter
  // go without the rest of the routine.
  if (isPointing_) StopPointing();
}

void EndTutorialDialogManager::StopPointing() {
  isPointing_ = false;
  if (heldButton_) heldButton_->SetEnabled(true);
  TutorialController::HideScreenFilter();
}

void EndTutorialDialogManager::OnClose() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  if (dDialogBG) dDialogBG->SetActive(false);
  StopOffering();
  Port<HomeController>::Get().CheckLoginBonusNow();
}

void TutorialConfirmDialogChcker::OnEnable() {
  // Comparing the optional with false also fails when the progress is unknown, so the dialog then
  // stays open.
  const bool isOver = Port<TutorialProgress>::Get().IsSequenceOn() == false &&
                      FinishedTutorialNo() > LastTutorialNo();
  if (isOver) Owner().SetActive(false);
}

void TutorialDialog::Register() {
  using engine::Registry;
  Registry::Class<TutorialDialog, Component>("TutorialDialog")
      .Operations<&TutorialDialog::OnOpen, &TutorialDialog::OnSwitch>();
  // This class and the next name TutorialDialog as their base, which is registered above them, and
  // have OnOpen and OnSwitch from it.
  Registry::Class<NextTutorialDialogManager, TutorialDialog>("NextTutorialDialogManager")
      .Fields<&NextTutorialDialogManager::labelTutorialNo>()
      .Operations<&NextTutorialDialogManager::OnYes, &NextTutorialDialogManager::OnNo>();
  Registry::Class<EndTutorialDialogManager, TutorialDialog>("EndTutorialDialogManager")
      .Operations<&EndTutorialDialogManager::OnClose>();
  Registry::Class<TutorialConfirmDialogChcker, Component>("TutorialConfirmDialogChcker");
}
