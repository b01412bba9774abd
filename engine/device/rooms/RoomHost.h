#pragma once

// The server's side of the room service, without the network: it gets lines from its clients and
// gives lines for them. The small server program and the server inside a test are both built on it.
//
// Every line is a JSON object. A client's says what to do ("do"): hello, create, join, leave, room,
// open, player, event. A server's says what it is ("is"): lobby, entered, refused, event. What a
// client sends is checked; one that does not keep to the rules is let go.

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

namespace engine {

class RoomHost {
 public:
  using Sender = std::function<void(int client, const std::string& line)>;

  explicit RoomHost(Sender send);
  ~RoomHost();

  int AddClient();
  void RemoveClient(int client);

  // False when the line makes no sense; the client is to be removed then.
  bool Receive(int client, std::string_view line);

  // Sends the lists of rooms that have changed to whoever is in their lobby. Now and then.
  void SendRoomLists();

 private:
  using Json = nlohmann::ordered_json;
  struct Client;
  struct HostedRoom;

  void Hello(Client& client, const Json& message);
  void Create(Client& client, const Json& message);
  void Join(Client& client, const Json& message);
  void Leave(Client& client, const Json& message);
  void ChangeRoom(Client& client, const Json& message);
  void SetOpen(Client& client, const Json& message);
  void ChangePlayer(Client& client, const Json& message);
  void RaiseEvent(Client& client, const Json& message);

  void Enter(Client& client, HostedRoom& room, const Json& message);
  void Refuse(Client& client, const Json& message, const char* reason, const char* text);
  void LeaveRoom(Client& client);
  void SendToLobby(Client& client);
  void Send(const Client& client, const Json& message);
  void SendToRoom(const HostedRoom& room, const Json& message, const Client* except);
  void TellRoomChanged(HostedRoom& room, const Json& changes, const Client* except);
  Json RoomList(const std::string& lobby) const;

  Sender send_;
  std::map<int, std::unique_ptr<Client>> clients_;
  std::map<std::string, std::unique_ptr<HostedRoom>> rooms_;
  std::set<std::string> changedLobbies_;
  int lastClient_ = 0;
  int lastRoom_ = 0;
};

}  // namespace engine
