#pragma once

#include <memory>
#include <string>

#include "engine/frame/Routine.h"
#include "engine/screen/Gui.h"

namespace FriendGacha {
class GameClient;
}

// For developers: the rooms by hand, in a plain window, without the game server. It connects
// whenever it starts; the window needs the setting "brenik".
class FriendGachaClientManager : public engine::GuiWindow {
 public:
  std::shared_ptr<FriendGacha::GameClient> Client;
  std::string RoomNameToMake;

  engine::Routine OnStartRoutine() override;
  void OnFrame() override;
  void OnGui() override;
  void OnQuit() override;

  static void Register();

 private:
  void ShowLobby();
  void ShowRoom();
};
