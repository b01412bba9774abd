/*
 * Mirrors the lobby, the room and its players from the JSON lines that the room server sends.
 * Service takes the lines from the link and passes them to Handle, which moves the state on or
 * calls OnEvent to update the mirror. Requests go out through Send, and the state changes before
 * the answer is there: a request to enter leads to Entering, and its answer to InRoom or back to
 * InLobby. Each attempt to enter has its own number, by which late answers to earlier attempts are
 * told apart.
 */
#include "engine/device/rooms/RoomClient.h"

#include <algorithm>
#include <utility>

#include <nlohmann/json.hpp>

#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/system/JsonTree.h"

namespace engine {
namespace {

using Json = nlohmann::ordered_json;

std::optional<std::string> OptionalText(const Json& message, const char* key) {
  const auto found = message.find(key);
  if (found == message.end() || !found->is_string()) return std::nullopt;
  return found->get<std::string>();
}

// Reasons without a value of their own become Other, such as the host's "missing".
RoomError ErrorOf(const std::string& reason) {
  if (reason == "full") return RoomError::RoomFull;
  if (reason == "closed") return RoomError::RoomClosed;
  return RoomError::Other;
}

}  // namespace

void RoomPlayer::SetProperties(const RoomValues& changes) {
  // Only the local player has a client, so for the others this does nothing.
  if (!client_) return;
  properties_.Change(changes);
  // The request to enter has gone out with the old values.
  if (client_->CurrentRoom() || client_->State() == RoomState::Entering) {
    client_->Send({{"do", "player"}, {"set", changes.ToJson()}});
  }
}

void Room::SetProperties(const RoomValues& changes) {
  // Changed here without waiting. The host sends the change back to this client too, which settles
  // the value when two members change it at once.
  properties_.Change(changes);
  client_->Send({{"do", "room"}, {"set", changes.ToJson()}});
}

void Room::SetOpen(bool open) {
  if (!client_->LocalPlayer().IsMaster() || open == isOpen_) return;
  // Must be set here, because the host tells the other members but not the sender.
  isOpen_ = open;
  client_->Send({{"do", "open"}, {"open", open}});
}

RoomClient::RoomClient(std::string userId, std::string name)
    : userId_(std::move(userId)), name_(std::move(name)) {}

RoomClient::~RoomClient() = default;

bool RoomClient::Connect(std::string_view applicationId, std::string_view region) {
  Disconnect();
  link_ = Devices::Get().rooms->Connect(region);
  if (!link_) return false;
  state_ = RoomState::Connecting;
  // Has to be the first message: until it has come, the host refuses a client's other commands.
  Send({{"do", "hello"}, {"app", applicationId}, {"region", region}, {"user", userId_}});
  return true;
}

void RoomClient::Disconnect() {
  ForgetRoom();
  roomList_.clear();
  link_.reset();
  state_ = RoomState::Disconnected;
}

void RoomClient::Service() {
  // A callback may disconnect, or connect anew.
  while (link_) {
    const std::optional<std::string> line = link_->Receive();
    if (!line) break;
    Guarded("room service", nullptr, [&] { Handle(*line); });
  }
  // Looked at only when no more lines come, so that what arrived before the break is still
  // handled.
  if (!link_ || link_->IsOpen()) return;
  // Done before the callbacks, so that they find the client disconnected and may call Connect
  // again.
  Disconnect();
  Guarded("room service", nullptr, [&] {
    OnStatusChanged(state_);
    OnError(RoomError::Other, "The connection to the room service is lost");
  });
}

void RoomClient::RequestNewRoom(const RoomOptions& options) {
  if (!StartEntering()) return;
  Send({{"do", "create"},
        {"request", request_},
        {"max", options.maxPlayers},
        {"properties", options.properties.ToJson()},
        {"visible", options.lobbyProperties},
        {"player", LocalPlayerJson()}});
}

void RoomClient::JoinRoom(std::string_view name) {
  if (!StartEntering()) return;
  Send({{"do", "join"}, {"request", request_}, {"room", name}, {"player", LocalPlayerJson()}});
}

// Also works while the request to enter is under way. The host handles the lines in order, so the
// leave takes the player out of a room it has just entered, and Handle drops the late "entered"
// answer.
void RoomClient::LeaveRoom() {
  if (state_ != RoomState::InRoom && state_ != RoomState::Entering) return;
  ForgetRoom();
  SetState(RoomState::Leaving);
  Send({{"do", "leave"}});
}

RoomPlayer& RoomClient::LocalPlayer() {
  // Made at the first use and not in the constructor, where a virtual call would not reach the
  // CreatePlayer of a derived class.
  if (!localPlayer_) {
    localPlayer_ = CreatePlayer(userId_, name_);
    localPlayer_->client_ = this;
  }
  return *localPlayer_;
}

void RoomClient::RaiseEvent(int code, const std::optional<std::string>& text) {
  if (!room_) return;
  Json message = {{"do", "event"}, {"code", code}};
  if (text) message["text"] = *text;
  Send(message);
}

void RoomClient::OnEvent(const RoomEvent& event) {
  // Events of members carry no data and change nothing here; they are for overrides.
  if (!event.data) return;
  const Json& data = *event.data;
  // The list also matters outside a room, while the other codes need one.
  if (event.code == RoomEvent::kRoomList) ReadRoomList(data.at("rooms"));
  if (!room_) return;
  switch (event.code) {
    case RoomEvent::kPlayerEntered:
      AddPlayer(data.at("player"));
      break;
    case RoomEvent::kPlayerLeft:
      RemovePlayer(data.at("number"));
      SetMaster(data.at("master"));
      break;
    case RoomEvent::kRoomChanged:
      room_->properties_.Change(RoomValues(data.at("set")));
      room_->isOpen_ = data.at("open");
      break;
    case RoomEvent::kPlayerChanged:
      if (const auto player = room_->players_.find(data.at("number"));
          player != room_->players_.end()) {
        player->second->properties_.Change(RoomValues(data.at("set")));
      }
      break;
  }
}

void RoomClient::Send(const Json& message) {
  // The dump has no line breaks, as those inside strings are escaped, so one message is one line.
  // Invalid UTF-8 is replaced instead of throwing.
  if (link_) link_->Send(message.dump(-1, ' ', false, Json::error_handler_t::replace));
}

void RoomClient::Handle(const std::string& line) {
  const Json message = ReadJsonTree(line);
  const std::string kind = message.at("is");
  if (kind == "event") {
    const int code = message.at("code");
    const bool fromService = code > 200;
    // What was on its way when the player left a room no longer concerns it.
    if (!room_ && code != RoomEvent::kRoomList) return;
    OnEvent({.code = code,
             .sender = message.value("sender", 0),
             .text = OptionalText(message, "text"),
             .data = fromService ? &message : nullptr});
  } else if (kind == "lobby") {
    // Whoever leaves a room and joins another at once is already Entering when the "lobby" answer
    // to the leave comes. It must not end the new attempt.
    if (state_ != RoomState::Entering) SetState(RoomState::InLobby);
  } else if (state_ != RoomState::Entering || message.at("request") != request_) {
    return;  // the answer for a room that was left before it came
  } else if (kind == "entered") {
    HandleEntered(message);
  } else if (kind == "refused") {
    SetState(RoomState::InLobby);
    OnError(ErrorOf(message.at("reason")), message.at("text"));
  }
}

void RoomClient::HandleEntered(const Json& message) {
  room_ = CreateRoom();
  room_->client_ = this;
  room_->name_ = message.at("room");
  room_->isOpen_ = message.at("open");
  room_->properties_ = RoomValues(message.at("properties"));
  const int number = message.at("number");
  LocalPlayer().number_ = number;
  // The host's list holds those who were there before, so the local player is added separately.
  room_->players_[number] = &LocalPlayer();
  for (const Json& player : message.at("players")) AddPlayer(player);
  SetMaster(message.at("master"));
  // Comes last, so that OnStatusChanged finds the room with all its players and the master.
  SetState(RoomState::InRoom);
}

void RoomClient::ReadRoomList(const Json& rooms) {
  roomList_.clear();
  for (const Json& room : rooms) {
    roomList_[room.at("name")] = {.properties = RoomValues(room.at("properties")),
                                  .playerCount = room.at("players"),
                                  .isOpen = room.at("open")};
  }
}

void RoomClient::AddPlayer(const Json& data) {
  const int number = data.at("number");
  // A number that is already there keeps its player object, and with it the pointers others may
  // hold.
  if (room_->players_.contains(number)) return;
  std::unique_ptr<RoomPlayer> player = CreatePlayer(data.at("user"), data.at("name"));
  player->number_ = number;
  player->properties_ = RoomValues(data.at("properties"));
  room_->players_[number] = player.get();
  room_->others_.push_back(std::move(player));
}

void RoomClient::RemovePlayer(int number) {
  // The map only points to the players that others_ owns, so the entry goes before the object.
  room_->players_.erase(number);
  std::erase_if(room_->others_, [=](const auto& player) { return player->Number() == number; });
}

void RoomClient::SetMaster(int number) {
  // Goes over all players, so the former master loses the flag in the same step.
  for (const auto& [key, player] : room_->players_) player->isMaster_ = key == number;
}

void RoomClient::SetState(RoomState state) {
  if (state_ == state) return;
  state_ = state;
  OnStatusChanged(state);
}

bool RoomClient::StartEntering() {
  // Leaving is enough, since the host handles the leave before the request that follows it.
  if (state_ != RoomState::InLobby && state_ != RoomState::Leaving) return false;
  ++request_;
  SetState(RoomState::Entering);
  return true;
}

void RoomClient::ForgetRoom() {
  room_.reset();
  // The local player outlives the room and keeps its properties for the next one; only number and
  // mastership end here. The other players go with the room that owns them.
  if (!localPlayer_) return;
  localPlayer_->number_ = 0;
  localPlayer_->isMaster_ = false;
}

Json RoomClient::LocalPlayerJson() {
  return {{"name", LocalPlayer().name}, {"properties", LocalPlayer().Properties().ToJson()}};
}

}  // namespace engine
