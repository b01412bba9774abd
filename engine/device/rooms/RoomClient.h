#pragma once

// The game's end of the room service, in which a few players meet. Make one with the player's id
// and name, set the player's properties, connect, and call Service() once per frame: all virtual
// functions are called in it and nowhere else. Derive from RoomClient, Room and RoomPlayer to add
// to them.
//
// The server passes on what the members say; it knows nothing of the game.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/rooms/RoomValues.h"

namespace engine {

class RoomClient;
class RoomLink;

enum class RoomState { Disconnected, Connecting, InLobby, Entering, InRoom, Leaving };

enum class RoomError { RoomFull, RoomClosed, Other };

// What the service tells: an event of another member, or one of its own codes, which are above 200.
struct RoomEvent {
  static constexpr int kRoomList = 229;  // the lobby's list has changed
  static constexpr int kPlayerEntered = 230;
  static constexpr int kPlayerLeft = 231;  // and perhaps another one is master now
  static constexpr int kRoomChanged = 232;
  static constexpr int kPlayerChanged = 233;

  int code = 0;
  int sender = 0;                   // the member's number; 0 for the service
  std::optional<std::string> text;  // the payload

  const nlohmann::ordered_json* data = nullptr;  // the service's own codes only
};

class RoomPlayer {
 public:
  RoomPlayer(std::string userId, std::string playerName)
      : name(std::move(playerName)), userId_(std::move(userId)) {}
  virtual ~RoomPlayer() = default;

  std::string name;  // the local player's reaches the others when it enters a room

  const std::string& UserId() const { return userId_; }
  int Number() const { return number_; }  // in the room; 0 outside
  bool IsMaster() const { return isMaster_; }
  const RoomValues& Properties() const { return properties_; }

  // Shows here at once and reaches every member; outside a room it is taken along into the next
  // one. Only the local player's properties can be changed.
  void SetProperties(const RoomValues& changes);

 private:
  friend class RoomClient;

  std::string userId_;
  int number_ = 0;
  bool isMaster_ = false;
  RoomValues properties_;
  RoomClient* client_ = nullptr;  // of the local player
};

class Room {
 public:
  virtual ~Room() = default;

  const std::string& Name() const { return name_; }
  const RoomValues& Properties() const { return properties_; }
  void SetProperties(const RoomValues& changes);

  bool IsOpen() const { return isOpen_; }  // a closed room refuses whoever wants to join
  void SetOpen(bool open);                 // the master only

  // By number, the local player among them.
  const std::map<int, RoomPlayer*>& Players() const { return players_; }

 private:
  friend class RoomClient;

  std::string name_;
  RoomValues properties_;
  bool isOpen_ = true;
  std::map<int, RoomPlayer*> players_;
  std::vector<std::unique_ptr<RoomPlayer>> others_;
  RoomClient* client_ = nullptr;
};

struct RoomInfo {
  RoomValues properties;  // those that the lobby may see
  int playerCount = 0;
  bool isOpen = true;
};

struct RoomOptions {
  int maxPlayers = 4;
  RoomValues properties;
  std::vector<std::string> lobbyProperties;  // the names of those that the lobby may see
};

class RoomClient {
 public:
  RoomClient(std::string userId, std::string name);
  virtual ~RoomClient();
  RoomClient(const RoomClient&) = delete;
  RoomClient& operator=(const RoomClient&) = delete;

  // False when the attempt cannot start. After that the client counts as connected.
  bool Connect(std::string_view applicationId, std::string_view region);
  void Disconnect();
  bool IsConnected() const { return state_ != RoomState::Disconnected; }
  RoomState State() const { return state_; }

  // Sends, receives and calls back. Once per frame.
  void Service();

  const tsl::ordered_map<std::string, RoomInfo>& RoomList() const { return roomList_; }
  void RequestNewRoom(const RoomOptions& options);  // the service chooses the name
  void JoinRoom(std::string_view name);
  void LeaveRoom();

  RoomPlayer& LocalPlayer();
  Room* CurrentRoom() const { return room_.get(); }

  // To the other members, reliably and in order.
  void RaiseEvent(int code, const std::optional<std::string>& text);

 protected:
  // Everything that the service tells. This function keeps the list, the room and the players up to
  // date: an override calls it, and finds the old state before that and the new one after.
  virtual void OnEvent(const RoomEvent& event);
  virtual void OnStatusChanged(RoomState) {}
  virtual void OnError(RoomError, const std::string& /*text*/) {}

  virtual std::unique_ptr<Room> CreateRoom() { return std::make_unique<Room>(); }
  virtual std::unique_ptr<RoomPlayer> CreatePlayer(std::string userId, std::string name) {
    return std::make_unique<RoomPlayer>(std::move(userId), std::move(name));
  }

 private:
  friend class Room;
  friend class RoomPlayer;
  using Json = nlohmann::ordered_json;

  void Send(const Json& message);
  void Handle(const std::string& line);
  void HandleEntered(const Json& message);
  void ReadRoomList(const Json& rooms);
  void AddPlayer(const Json& player);
  void RemovePlayer(int number);
  void SetMaster(int number);
  void SetState(RoomState state);
  bool StartEntering();
  void ForgetRoom();
  Json LocalPlayerJson();

  const std::string userId_;
  const std::string name_;
  std::unique_ptr<RoomPlayer> localPlayer_;
  std::unique_ptr<RoomLink> link_;
  RoomState state_ = RoomState::Disconnected;
  int request_ = 0;  // of the last attempt to enter a room
  tsl::ordered_map<std::string, RoomInfo> roomList_;
  std::unique_ptr<Room> room_;
};

}  // namespace engine
