#pragma once

#include <string>
#include <string_view>

#include "foundation/ports/Port.h"

// What dialogs, screens and the account ask of the home scene; open while that scene is up.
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
  virtual void ShowShop() {}
  virtual void ShowDraws() {}
  virtual void ShowEventAreas() {}
  virtual void OpenDialogLotsMaxError(bool /*full*/) {}  // the vorn box is full, or more than that
  virtual void ShowInitName() {}                         // asks a player without a name for one
  virtual void openFriendTop() {}
  virtual void gachaTicketPlay(std::string_view /*kind*/) {}
  virtual void StartTutorial0() {}
  virtual void StartCheckSpecialCutin() {}

  // The fairy and the tutorials.
  virtual void OpenTutorialSelect(bool /*hideBack*/) {}
  virtual void SetFairyEndStory() {}
  virtual void SetTipsShown(bool /*shown*/) {}
  virtual void ReturnFromStory() {}  // to the party before a departure, else to the dungeons
  virtual void OpenDungeonSelect(int /*areaId*/) {}
  virtual void GotoDungeon(int /*dungeonId*/, bool /*confirmVorns*/) {}
  virtual bool IsDeparting() { return false; }  // until the dungeon opens, or the server refuses
  virtual void CheckLoginBonusNow() {}

  virtual void UpdateUserAllForce() {}  // reloads the account from the server
};
