#pragma once

// What dialogs, screens and the account ask of the controllers of the scenes, which link after
// them. A controller puts itself here when it wakes and takes itself away when it is destroyed, so
// there is one only while its scene is up:
//
//   if (HomeController* home = SceneControllers::Get().home) home->SetBackButton(true);

#include <string>
#include <string_view>

class HomeController {
 public:
  virtual ~HomeController() = default;

  // The header.
  virtual void updateHeader(std::string_view /*title*/) {}
  virtual std::string HeaderTitle() { return {}; }
  virtual std::string Guide() { return {}; }  // the line below the header
  virtual void SetGuide(std::string_view /*text*/) {}
  virtual void updateStaminaInfo(bool /*flag*/) {}  // draws the header anew from the account

  // Going back.
  virtual void SetBackButton(bool /*shown*/) {}
  virtual bool IsButtonBack() { return false; }
  virtual void OnBackButton() {}
  virtual void CloseDialog(bool /*clearFrames*/) {}
  virtual void PlayBgm(std::string_view /*name*/) {}

  // Going elsewhere.
  virtual void OpenUrl(std::string_view /*address*/) {}  // "/shop", "/ArmamentTop"
  virtual void OpenWebView(std::string_view /*address*/, std::string_view /*title*/) {}
  virtual void OpenDialogLotsMaxError(bool /*full*/) {}  // the vorn box is full, or more than that
  virtual void ShowInitName() {}                         // asks a player without a name for one
  virtual void openFriendTop() {}
  virtual void gachaTicketPlay(std::string_view /*kind*/) {}
  virtual void StartTutorial0() {}
  virtual void StartCheckSpecialCutin() {}

  virtual void UpdateUserAllForce() {}  // reloads the account from the server
};

class TitleController {
 public:
  virtual ~TitleController() = default;
  virtual void SetWindowTitle(std::string_view /*text*/) {}
};

class DungeonController {
 public:
  virtual ~DungeonController() = default;

  virtual void SetPaused(bool /*paused*/) {}     // the main loop and the player's input wait
  virtual void SetTouchShown(bool /*shown*/) {}  // the controls that the player touches
  virtual bool IsGameOver() { return false; }
  virtual void OpenItemMenu(bool /*openMenu*/) {}
  virtual void SetMusicAfterContinue(std::string_view /*soundName*/) {}
  virtual void ExitApplication() {}  // what a run needs before the game quits
};

// Schedules the notice that stamina is full, for players who want it.
class StaminaNotice {
 public:
  virtual ~StaminaNotice() = default;

  virtual bool CheckNotification() { return false; }  // whether the player wants it
  virtual void SetNotification() {}
};

struct SceneControllers {
  HomeController* home = nullptr;
  TitleController* title = nullptr;
  DungeonController* dungeon = nullptr;
  StaminaNotice* staminaNotice = nullptr;

  static SceneControllers& Get() {
    static SceneControllers controllers;
    return controllers;
  }
};
