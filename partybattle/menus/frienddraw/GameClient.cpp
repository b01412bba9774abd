/*
 * Adapts the general room service to the draw: it opens and filters rooms, carries the draw's
 * commands, and turns errors into messages for the player. Incoming events pass through the
 * handlers before and after the base class takes them in, while a command sent from here also runs
 * the sender's own first handlers. Errors travel as text from OnError to the static DebugReturn,
 * which recognises a refused entry by a marker in that text and otherwise closes all screens of
 * the draw.
 */
#include "partybattle/menus/frienddraw/GameClient.h"

#include <cmath>
#include <limits>

#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "home/controller/HomeManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "webapi/WebApiManager.h"

namespace FriendGacha {
namespace {

// The refusals after which the player may try another room.
struct Refusal {
  engine::RoomError error;
  // The marker that OnError puts into the report and DebugReturn searches for, so both take it
  // from this table.
  const char* returnCode;
  const char* messageCode;
};
constexpr Refusal kRefusals[] = {
    {engine::RoomError::RoomFull, "ReturnCode: 32765", "System:FRIEND_GACHA_OVER_JOIN"},
    {engine::RoomError::RoomClosed, "ReturnCode: 32764", "System:FRIEND_GACHA_ROOM_LOCKED"},
};

void LogReport(GameClient::DebugLevel level, const std::string& message) {
  // Indexed by the level's value. The empty name fills the place of 4, which the enumeration
  // leaves out, so that All, at 5, finds its own.
  constexpr const char* kNames[] = {"OFF", "ERROR", "WARNING", "INFO", "", "ALL"};
  Configure::Log("Dev", std::string("DebugReturn:") + kNames[size_t(level)] + ":" + message);
}

}  // namespace

GameClient::GameClient(int32_t userCode, std::string name)
    : RoomClient(std::to_string(userCode), std::move(name)) {}

bool GameClient::ConnectToRegion() {
  // An attempt that cannot start counts as a lost connection, until a change of state sets the
  // flag again.
  isLost_ = !Connect(AppId, Configure::Get("RoomService.Region", "jp"));
  return !isLost_;
}

std::vector<GamePlayer*> GameClient::Players() const {
  std::vector<GamePlayer*> players;
  if (!CurrentRoom()) return players;
  for (const auto& [number, player] : CurrentRoom()->Players()) {
    // The cast holds because CreatePlayer makes every player of this client a GamePlayer.
    players.push_back(static_cast<GamePlayer*>(player));
  }
  return players;
}

void GameClient::CreateNewRoom(const std::string& displayName, const std::string& server,
                               float latitude, float longitude, int32_t vornCardId,
                               int32_t homeLevel) {
  // FilterRooms reads the server and the position from the list of rooms, so these must stay among
  // the lobby properties.
  RequestNewRoom({.maxPlayers = kMostPlayers,
                  .properties = {{"Server", server},
                                 {"DisplayName", displayName},
                                 {"Level", 0},
                                 {"Latitude", latitude},
                                 {"Longitude", longitude},
                                 {"VornCardId", vornCardId},
                                 {"HomeLevel", homeLevel}},
                  .lobbyProperties = {"DisplayName", "Latitude", "Longitude", "VornCardId",
                                      "HomeLevel", "Server"}});
}

std::vector<std::string> GameClient::FilterRooms(float latitude, float longitude,
                                                 float limit) const {
  // A room without a coordinate ends up infinitely far away and fails the test against any finite
  // limit.
  constexpr float kNowhere = std::numeric_limits<float>::infinity();
  std::vector<std::string> names;
  for (const auto& [name, room] : RoomList()) {
    const float north = room.properties.Get("Latitude", kNowhere) - latitude;
    const float east = room.properties.Get("Longitude", kNowhere) - longitude;
    if (room.properties.Get<std::string>("Server", "") == WebApiManager::WEBAPI_URL() &&
        std::sqrt(north * north + east * east) <= limit && room.playerCount > 0) {
      names.push_back(name);
    }
  }
  return names;
}

void GameClient::SendCommand(PropertyKey code, const std::optional<std::string>& text) {
  RaiseEvent(int(code), text);
  // The event is made up with the own number as sender, so IsFromMaster judges it like one
  // received. The AfterRoomEvent handlers do not hear it.
  Tell(OnRoomEvent, {.code = int(code), .sender = LocalPlayer().Number(), .text = text});
}

bool GameClient::IsFromMaster(const engine::RoomEvent& event) const {
  if (!CurrentRoom()) return false;
  // Judged by the room as it is now: a sender who has left is not found and gives false.
  const auto sender = CurrentRoom()->Players().find(event.sender);
  return sender != CurrentRoom()->Players().end() && sender->second->IsMaster();
}

// The list is taken by value, so a handler may change the client's own list, for instance on
// leaving the room, without upsetting this loop.
void GameClient::Tell(std::vector<RoomEventHandler> handlers, const engine::RoomEvent& event) {
  for (const RoomEventHandler& handler : handlers) {
    if (handler) handler(*this, event);
  }
}

void GameClient::OnEvent(const engine::RoomEvent& event) {
  // These handlers still find the room as it was before the event; those below find it as it is
  // after.
  Tell(OnRoomEvent, event);
  RoomClient::OnEvent(event);
  Tell(AfterRoomEvent, event);
}

void GameClient::OnStatusChanged(engine::RoomState state) {
  isLost_ = state == engine::RoomState::Disconnected;
}

void GameClient::OnError(engine::RoomError error, const std::string& text) {
  std::string report = text;
  for (const Refusal& refusal : kRefusals) {
    // The marker goes in front of the service's own text, so "full" for a full room becomes
    // "ReturnCode: 32765 (full)".
    if (refusal.error == error) report = refusal.returnCode + (" (" + text + ")");
  }
  engine::Log::Write("OnOperationResponse:" + report);
  DebugReturn(DebugLevel::Error, report);
}

void GameClient::DebugReturn(DebugLevel level, const std::string& message) {
  // Warnings and lesser reports are just logged; what follows reaches the player.
  if (level >= DebugLevel::Warning) return LogReport(level, message);
  // An error may come while there is no home screen. The message is shown even then, and only the
  // closing is left out.
  HomeManager* home = HomeManager::HasInstance() ? HomeManager::Instance() : nullptr;
  for (const Refusal& refusal : kRefusals) {
    if (message.find(refusal.returnCode) == std::string::npos) continue;
    MessageBox::Tell({refusal.messageCode, {}, "System:FRIEND_GACHA_CANNOT_JOIN_TITLE"});
    // A refusal closes just the room, so the player can choose another from the list.
    if (home) home->ExitFriendGachaRoom();
    return;
  }
  LogReport(level, message);
  if (home) home->ExitFriendGachaAll();  // first, or it would take the back key from the dialog
  // The technical text is added only when the Dev setting is on.
  const std::string details = Configure::GetBool("Dev") ? "\n\n" + message : "";
  MessageBox::Tell(MessageBox::Ready(StringManager::T("System:ERROR"),
                                     StringManager::T("System:CANNOT_CONNECT_SERVER") + details));
}

// The casts in CurrentGameRoom, LocalGamePlayer and Players depend on these two factories making
// the game's own types.
std::unique_ptr<engine::Room> GameClient::CreateRoom() { return std::make_unique<GameRoom>(); }

std::unique_ptr<engine::RoomPlayer> GameClient::CreatePlayer(std::string userId, std::string name) {
  return std::make_unique<GamePlayer>(std::move(userId), std::move(name));
}

}  // namespace FriendGacha
