#pragma once

// The title: loads the game's tables, then takes the player where they left off. That is into a run
// that was interrupted, or to the title picture and from there home, or, for somebody new, to the
// terms of use and the tutorial. On its object may stand a LoadSaveManager, for the last run,
// and a TitleBanner.

#include <memory>

#include "engine/device/WebView.h"
#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Singletons.h"
#include "services/ports/TitleController.h"

class TitleManager : public ScnSingleton<TitleManager>, public TitleController {
 public:
  engine::Ref<engine::SceneObject> optionButton;  // opens the menu
  engine::Ref<engine::Button> backButton;
  engine::Ref<engine::Label> windowTitle;
  engine::Ref<engine::SceneObject> windowRoot;  // shown while the menu is open
  engine::Ref<engine::SceneObject> dialogConfirm;
  engine::Ref<engine::SceneObject> dialogKiyaku;         // the terms of use, on a web page
  engine::Ref<engine::SceneObject> dialogKiyakuAppPass;  // those of another edition
  engine::Ref<engine::SceneObject> rootObject;           // the title picture goes below it
  std::unique_ptr<engine::WebView> webViewObject;        // while the terms are open

  void OnTouched();

  // --- leaving the title ---
  void GotoHome();
  void GotoHomeWithDelete();
  void GotoTutorial();  // the terms are accepted
  void RecoveryToGame();
  void RecoveryToPvp();
  void DeleteSaveData();  // of the run and the tower battle that were interrupted

  // --- on the title ---
  void OpenTermsDialog();
  void CloseTermsDialog();
  void OnSettingClick();
  void OnBackClick();
  void HideBanner();
  engine::Stream<engine::Unit> ShowTitleAsset();  // emits when the picture stands still

  void SetWindowTitle(std::string_view text) override;

  void OnAwake() override;
  engine::Routine OnStartRoutine() override;
  void OnFrame() override;
  void OnDestroy() override;

  static void Register();

 private:
  bool HasSavedRun() const;  // to be taken up next
  // These two give a value when the title is being left.
  engine::Stream<engine::Unit> ResumeByItself();
  engine::Stream<engine::Unit> RestoreTower();
  engine::Stream<engine::Unit> ForgetRuns();  // gives one when the server has had its say
  engine::Stream<engine::Unit> Show(const engine::SceneObject& picture);
  void AskForTerms();
  void PlaceTermsPage();

  Port<TitleController> port_;
};
