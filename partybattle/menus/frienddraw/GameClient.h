#pragma once

// The draw among friends: players who stand near each other meet in a room, bet, and share one draw
// that the room's owner asks the game server for and passes on. The list of rooms owns the client
// and calls its service once per frame; the room and the field of shrines open over that list.
//
// Here is the client: the room service in the words of the game.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/device/rooms/RoomClient.h"
#include "partybattle/menus/frienddraw/GamePlayer.h"
#include "partybattle/menus/frienddraw/GameRoom.h"

namespace FriendGacha {

// The events of a room. A draw is passed on as Clear, one Stock for each vorn, and Draw.
enum class PropertyKey { Draw = 1, Stock = 2, Clear = 3, Kick = 4 };

class GameClient : public engine::RoomClient {
 public:
  using RoomEventHandler = std::function<void(GameClient& sender, const engine::RoomEvent& event)>;
  enum class DebugLevel { Off = 0, Error = 1, Warning = 2, Info = 3, All = 5 };

  static constexpr int kMostPlayers = 4;

  GameClient(int32_t userCode, std::string name);

  // Before and after the client has taken the event in. The first also hear SendCommand.
  std::vector<RoomEventHandler> OnRoomEvent, AfterRoomEvent;
  std::string AppId;

  bool ConnectToRegion();  // that of the settings; false when the attempt cannot start
  bool HasLostConnection() const { return isLost_; }  // as against having ended it

  GamePlayer& LocalGamePlayer() { return static_cast<GamePlayer&>(LocalPlayer()); }
  GameRoom* CurrentGameRoom() const { return static_cast<GameRoom*>(CurrentRoom()); }
  std::vector<GamePlayer*> Players() const;  // in the room's order; none outside a room

  void CreateNewRoom(const std::string& displayName, const std::string& server, float latitude,
                     float longitude, int32_t vornCardId, int32_t homeLevel);
  // The names of the rooms of our game server that have players and lie within `limit` degrees.
  std::vector<std::string> FilterRooms(float latitude, float longitude, float limit) const;

  // To the other members; the sender's own handlers have run when this returns.
  void SendCommand(PropertyKey code, const std::optional<std::string>& text);
  bool IsFromMaster(const engine::RoomEvent& event) const;

  // Errors are told to the player, and close the room or all screens of the draw.
  static void DebugReturn(DebugLevel level, const std::string& message);

 protected:
  void OnEvent(const engine::RoomEvent& event) override;
  void OnStatusChanged(engine::RoomState state) override;
  void OnError(engine::RoomError error, const std::string& text) override;
  std::unique_ptr<engine::Room> CreateRoom() override;
  std::unique_ptr<engine::RoomPlayer> CreatePlayer(std::string userId, std::string name) override;

 private:
  void Tell(std::vector<RoomEventHandler> handlers, const engine::RoomEvent& event);

  bool isLost_ = false;
};

}  // namespace FriendGacha
