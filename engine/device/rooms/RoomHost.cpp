/*
 * Keeps the clients and rooms of a room server and answers the clients' JSON lines through the
 * send_ callback. Receive finds the handler for a line by its "do" entry; bad input throws in
 * there and comes out as false, upon which the owner drops the client. Clients and rooms point at
 * each other, so Enter and LeaveRoom change both sides together. A change that the lobby can see
 * only notes the lobby in changedLobbies_; the lists go out when the owner calls SendRoomLists.
 */
#include "engine/device/rooms/RoomHost.h"

#include <algorithm>
#include <cstdio>
#include <utility>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/device/rooms/RoomClient.h"
#include "engine/device/rooms/RoomValues.h"
#include "engine/system/Error.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/JsonTree.h"

namespace engine {
namespace {

constexpr int kMostPlayers = 16;
constexpr int kHighestMemberEvent = 200;  // the codes above are the service's
constexpr size_t kLongestName = 256;
constexpr size_t kMostProperties = 64;
// The "entered" line holds the properties of up to 15 others and of the room: 16 * 8 KiB = 128
// KiB, half of what LineSocket allows for a line.
constexpr size_t kLongestPropertyLine = 8 * 1024;  // who enters hears those of all

// Well within what a line may have, also once more has been added on its way to others.
constexpr size_t kLongestMessage = 128 * 1024;

}  // namespace

struct RoomHost::Client {
  int id = 0;
  std::string lobby;  // application and region; empty before the hello
  std::string user;
  std::string name;
  RoomValues properties;
  HostedRoom* room = nullptr;
  int number = 0;  // in the room
};

struct RoomHost::HostedRoom {
  std::string name;
  std::string lobby;
  size_t maxPlayers = 0;
  bool open = true;
  RoomValues properties;
  std::set<std::string> visible;
  std::vector<Client*> members;  // the first one is the master
  // Only counts up, so the number of a member who left is not given to another one in this room.
  int lastNumber = 0;
};

namespace {

using Json = nlohmann::ordered_json;

// Measures the limits on the old values with the changes applied, but returns the changes alone.
// With 60 properties there, 5 new ones make 65 and are refused, though 5 by themselves would pass.
RoomValues ReadProperties(const Json& object, const RoomValues& old = {}) {
  RoomValues all = old;
  all.Change(RoomValues(object));
  if (all.Count() > kMostProperties || all.ToJson().dump().size() > kLongestPropertyLine) {
    throw Error("Too many properties");
  }
  return RoomValues(object);
}

// A room's members are told to each other in one line.
std::string ReadName(const Json& name) {
  // Counts bytes, not characters. Anything but a string throws here.
  if (name.get_ref<const std::string&>().size() > kLongestName) throw Error("Too long a name");
  return name;
}

template <typename Client>
Json PlayerJson(const Client& client) {
  return {{"number", client.number},
          {"user", client.user},
          {"name", client.name},
          {"properties", client.properties.ToJson()}};
}

}  // namespace

RoomHost::RoomHost(Sender send) : send_(std::move(send)) {}
RoomHost::~RoomHost() = default;

int RoomHost::AddClient() {
  auto client = std::make_unique<Client>();
  client->id = ++lastClient_;
  clients_[client->id] = std::move(client);
  return lastClient_;
}

void RoomHost::RemoveClient(int id) {
  const auto found = clients_.find(id);
  if (found == clients_.end()) return;
  // Must come before the erase: the room's members still point to this client, and the others have
  // to hear that it left.
  LeaveRoom(*found->second);
  clients_.erase(found);
}

// False means that the client is to be dropped: it is unknown, or its line is too long, is not
// valid JSON, or names an unknown command. The same goes for whatever a handler throws. Requests
// that merely come too late, such as joining a full room, are answered and return true.
bool RoomHost::Receive(int id, std::string_view line) {
  using Handler = void (RoomHost::*)(Client&, const Json&);
  static const std::map<std::string, Handler> handlers = {
      {"create", &RoomHost::Create},    {"join", &RoomHost::Join},
      {"leave", &RoomHost::Leave},      {"room", &RoomHost::ChangeRoom},
      {"open", &RoomHost::SetOpen},     {"player", &RoomHost::ChangePlayer},
      {"event", &RoomHost::RaiseEvent},
  };
  const auto client = clients_.find(id);
  if (client == clients_.end() || line.size() > kLongestMessage) return false;
  try {
    const Json message = ReadJsonTree(line);
    // Checks the outermost values only. Without it a code of 1.5 would silently become 1 when read
    // as an int.
    if (std::ranges::any_of(message, &Json::is_number_float))
      return false;  // all numbers are whole
    const std::string what = message.at("do");
    // The first line must be the hello, which fills in the lobby. A second hello fails, as the
    // table has no handler for it.
    if (client->second->lobby.empty()) {
      if (what != "hello") return false;
      Hello(*client->second, message);
    } else {
      (this->*handlers.at(what))(*client->second, message);
    }
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

void RoomHost::SendRoomLists() {
  // Takes the whole set at once, so several changes in a lobby since the last call cost one list.
  // Clients in a room get none; they receive a fresh one on leaving.
  for (const std::string& lobby : std::exchange(changedLobbies_, {})) {
    const Json list = RoomList(lobby);
    for (const auto& [id, client] : clients_) {
      if (client->lobby == lobby && !client->room) Send(*client, list);
    }
  }
}

void RoomHost::Hello(Client& client, const Json& message) {
  client.user = ReadName(message.at("user"));
  // The line break keeps "ab" with "c" apart from "a" with "bc". It also makes the lobby non-empty
  // when both parts are empty, which Receive relies on to know that the hello has come.
  client.lobby =
      message.at("app").get<std::string>() + "\n" + message.at("region").get<std::string>();
  SendToLobby(client);
}

void RoomHost::Create(Client& client, const Json& message) {
  if (client.room) throw Error("Already in a room");
  auto room = std::make_unique<HostedRoom>();
  char name[32];
  // The counter alone makes the name unique within this host; the random part follows as eight hex
  // digits.
  std::snprintf(name, sizeof name, "%d-%08x", ++lastRoom_,
                static_cast<unsigned>(GeneralRandom::Range(0, INT32_MAX)));
  room->name = name;
  room->lobby = client.lobby;
  // Brings the wish into range: 0 becomes 1, and 50 becomes 16.
  room->maxPlayers = static_cast<size_t>(std::clamp(message.at("max").get<int>(), 1, kMostPlayers));
  room->properties = ReadProperties(message.at("properties"));
  for (const Json& key : message.at("visible")) room->visible.insert(key.get<std::string>());
  // Comes before the room is stored, so a request that throws in Enter leaves no empty room
  // behind. Moving the pointer into rooms_ does not move the room, so client.room stays valid.
  Enter(client, *room, message);
  rooms_[room->name] = std::move(room);
}

void RoomHost::Join(Client& client, const Json& message) {
  if (client.room) throw Error("Already in a room");
  const auto found = rooms_.find(message.at("room"));
  // A room of another lobby is answered like one that does not exist.
  if (found == rooms_.end() || found->second->lobby != client.lobby) {
    Refuse(client, message, "missing", "The room does not exist any more");
  } else if (!found->second->open) {
    Refuse(client, message, "closed", "The room is closed");
  } else if (found->second->members.size() >= found->second->maxPlayers) {
    Refuse(client, message, "full", "The room is full");
  } else {
    Enter(client, *found->second, message);
  }
}

void RoomHost::Leave(Client& client, const Json&) {
  LeaveRoom(client);
  // Sent even if the client was in no room. Its request to enter may have been refused while the
  // leave was on its way, and it still waits for "lobby" to get out of Leaving.
  SendToLobby(client);
}

// Messages about a room can cross with its end on the way: without a room they mean nothing.

void RoomHost::ChangeRoom(Client& client, const Json& message) {
  if (!client.room) return;
  const RoomValues changes = ReadProperties(message.at("set"), client.room->properties);
  client.room->properties.Change(changes);
  // Also back to the sender, so that all members end with the same value when two change it at
  // once.
  TellRoomChanged(*client.room, changes.ToJson(), nullptr);
}

void RoomHost::SetOpen(Client& client, const Json& message) {
  // Anyone but the master is ignored without an error, since mastership may have changed while the
  // message was on its way.
  if (!client.room || client.room->members.front() != &client) return;
  client.room->open = message.at("open");
  TellRoomChanged(*client.room, Json::object(), &client);
}

void RoomHost::ChangePlayer(Client& client, const Json& message) {
  if (!client.room) return;
  const RoomValues changes = ReadProperties(message.at("set"), client.properties);
  client.properties.Change(changes);
  SendToRoom(*client.room,
             {{"is", "event"},
              {"code", RoomEvent::kPlayerChanged},
              {"number", client.number},
              {"set", changes.ToJson()}},
             &client);
}

void RoomHost::RaiseEvent(Client& client, const Json& message) {
  if (!client.room) return;
  const int code = message.at("code");
  // Keeps members from sending a code that the clients would take for one of the service's own.
  if (code < 0 || code > kHighestMemberEvent) throw Error("Not a code for members");
  Json event = {{"is", "event"}, {"code", code}, {"sender", client.number}};
  if (message.contains("text")) event["text"] = message.at("text").get<std::string>();
  SendToRoom(*client.room, event, &client);
}

void RoomHost::Enter(Client& client, HostedRoom& room, const Json& message) {
  const Json& player = message.at("player");
  client.name = ReadName(player.at("name"));
  client.properties = ReadProperties(player.at("properties"));
  // The last thing read from the message. What bad input can make throw has to come before the
  // client and the room are linked below.
  const int request = message.at("request");

  Json players = Json::array();
  // Collected before the newcomer joins the members, so its own entry is not among them.
  for (const Client* member : room.members) players.push_back(PlayerJson(*member));
  client.room = &room;
  client.number = ++room.lastNumber;
  room.members.push_back(&client);
  Send(client, {{"is", "entered"},
                {"request", request},
                {"room", room.name},
                {"number", client.number},
                {"master", room.members.front()->number},
                {"open", room.open},
                {"properties", room.properties.ToJson()},
                {"players", std::move(players)}});
  SendToRoom(room,
             {{"is", "event"}, {"code", RoomEvent::kPlayerEntered}, {"player", PlayerJson(client)}},
             &client);
  changedLobbies_.insert(room.lobby);
}

void RoomHost::Refuse(Client& client, const Json& message, const char* reason, const char* text) {
  Send(client, {{"is", "refused"},
                {"request", message.at("request").get<int>()},
                {"reason", reason},
                {"text", text}});
}

void RoomHost::LeaveRoom(Client& client) {
  HostedRoom* room = std::exchange(client.room, nullptr);
  if (!room) return;
  // Noted first, because the room and its lobby text are gone once the last member has left.
  changedLobbies_.insert(room->lobby);
  std::erase(room->members, &client);
  if (room->members.empty()) {
    rooms_.erase(room->name);
    return;
  }
  // The client is already out of the list, so the front is the master from now on: if 1 leaves a
  // room of 1, 2 and 3, then 2 takes over.
  SendToRoom(*room,
             {{"is", "event"},
              {"code", RoomEvent::kPlayerLeft},
              {"number", client.number},
              {"master", room->members.front()->number}},
             nullptr);
}

void RoomHost::SendToLobby(Client& client) {
  Send(client, {{"is", "lobby"}});
  Send(client, RoomList(client.lobby));
}

void RoomHost::Send(const Client& client, const Json& message) {
  send_(client.id, message.dump(-1, ' ', false, Json::error_handler_t::replace));
}

void RoomHost::SendToRoom(const HostedRoom& room, const Json& message, const Client* except) {
  for (const Client* member : room.members) {
    if (member != except) Send(*member, message);
  }
}

// Sends "open" along with every change, because the client reads both "open" and "set" from this
// event.
void RoomHost::TellRoomChanged(HostedRoom& room, const Json& changes, const Client* except) {
  SendToRoom(
      room,
      {{"is", "event"}, {"code", RoomEvent::kRoomChanged}, {"open", room.open}, {"set", changes}},
      except);
  changedLobbies_.insert(room.lobby);
}

RoomHost::Json RoomHost::RoomList(const std::string& lobby) const {
  Json rooms = Json::array();
  size_t length = 0;
  for (const auto& [name, room] : rooms_) {
    if (room->lobby != lobby) continue;
    const Json all = room->properties.ToJson();
    Json visible = Json::object();
    for (const auto& [key, value] : all.items()) {
      if (room->visible.contains(key)) visible[key] = value;
    }
    rooms.push_back({{"name", name},
                     {"players", room->members.size()},
                     {"open", room->open},
                     {"properties", std::move(visible)}});
    length += rooms.back().dump().size();
    // Cuts the list off before its entries exceed 128 KiB. If each took 8 KiB, 16 would fit
    // exactly; the 17th is taken out again and the rooms after it are not looked at.
    if (length <= kLongestMessage) continue;
    rooms.erase(rooms.size() - 1);
    break;
  }
  return {{"is", "event"}, {"code", RoomEvent::kRoomList}, {"rooms", std::move(rooms)}};
}

}  // namespace engine
