#pragma once

// Where the player's game server is chosen, at every start:
//
//   co_await StartRoutine(pqServerDialog::FetchServers());
//   pqServerDialog::Show();
//   while (pqServerDialog::WaitForDialog) co_await engine::NextFrame();

#include "engine/frame/Routine.h"
#include "startup/boot/Customize.h"

class pqServerDialog {
 public:
  static inline bool WaitForDialog = false;  // the panel is open

  // Reads the list of servers. It ends only when there is one to choose: until then the player is
  // told what is wrong, and tries again.
  static engine::Routine FetchServers();

  // Opens the panel, which closes with a choice only. A single server is chosen at once.
  static void Show();

 private:
  static void Choose(const Pelquin::Customize::ServerSetting& server);
};
