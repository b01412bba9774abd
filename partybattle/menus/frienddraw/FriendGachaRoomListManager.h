#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {
struct RoomEvent;
struct RoomInfo;
}  // namespace engine
namespace FriendGacha {
class GameClient;
}
class FriendGachaRoomManager;

// The rooms near the player. It is connected for as long as it is shown, also below an open room.
class FriendGachaRoomListManager : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // --- set in the scene ---
  Object friendGachaRoom, waitingDialog;
  Object noRooms;  // says why the list is empty

  std::shared_ptr<FriendGacha::GameClient> Client;

  void CreateRoom();
  void JoinRoom();  // that of the pressed button
  void OnInfoButton();
  void CloseRoomList();
  void RefreshRoomInfo();

  void OnAwake() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnQuit() override;

  static void Register();

 private:
  engine::Routine ConnectWhenReady();
  void prepareClient();
  void connectRoomList();
  void OnRoomEvent(FriendGacha::GameClient& sender, const engine::RoomEvent& event);
  void AfterRoomEvent(FriendGacha::GameClient& sender, const engine::RoomEvent& event);

  void FollowRoomList();
  void makeRoomButton(const std::string& name, const engine::RoomInfo& room);
  void adjustButtonPosition();
  FriendGachaRoomManager& Room() const;
  void OpenRoomIfEntering();

  bool isReady = false;
  std::vector<Object> roomButtons;
  std::vector<std::string> nowRooms;  // their names
  size_t placedRooms = 0;
  Object roomButtonBase, infoButton;
  std::string infoUrl;
};
