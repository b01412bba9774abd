/*
 * Drives a room client from a plain debug window. The start routine waits for the user data,
 * builds the client and connects; from then on OnFrame services it, and OnGui draws the lobby or
 * the room from whatever state the client reports. The window keeps no copy of that state: a
 * button calls the client, and the drawing code asks it again.
 */
#include "partybattle/menus/frienddraw/FriendGachaClientManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/random/Guid.h"
#include "partybattle/menus/frienddraw/Faces.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/device/LocationWrapper.h"
#include "webapi/WebApiManager.h"

using engine::Gui;

namespace {

// By RoomState.
constexpr const char* kStateNames[] = {"Disconnected", "Connecting", "InLobby",
                                       "Entering",     "InRoom",     "Leaving"};

std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }

// Draw events and unknown codes are both only logged here; no account data is touched. An event
// without text is logged with an empty payload.
void LogRoomEvent(FriendGacha::GameClient&, const engine::RoomEvent& event) {
  const std::string payload = event.text.value_or("");
  if (event.code == int(FriendGacha::PropertyKey::Draw))
    return engine::Log::Write("Draw" + payload);
  engine::Log::Write("unknown command: " + std::to_string(event.code) + " from " +
                     std::to_string(event.sender) + " " + payload);
}

}  // namespace

engine::Routine FriendGachaClientManager::OnStartRoutine() {
  while (!UserData::Instance().IsReady) co_await engine::NextFrame();
  const UserData& user = UserData::Instance();
  // Code 17 gives the name "U17". Until this line has run Client is null, which is why OnFrame,
  // OnGui and OnQuit test it.
  Client =
      std::make_shared<FriendGacha::GameClient>(user.UserCode, "U" + std::to_string(user.UserCode));
  Client->AppId = Configure::Get("RoomService.AppId", "");
  // The handler and the player's properties are set before the connection is opened, so they are
  // in place when the first event arrives.
  Client->OnRoomEvent.push_back(LogRoomEvent);
  Client->LocalPlayer().SetProperties({{"UserId", user.Id},
                                       {"UserName", user.Name},
                                       {"HomeLevel", user.HouseLevel},
                                       {"VornCardId", FriendGacha::LeaderCardId()},
                                       {"DeviceId", NewGuid()}});
  if (!Client->ConnectToRegion()) engine::Log::Write("error");
}

void FriendGachaClientManager::OnFrame() {
  if (Client) Client->Service();
}

void FriendGachaClientManager::OnQuit() {
  if (Client) Client->Disconnect();
}

void FriendGachaClientManager::OnGui() {
  if (!Client || !Configure::GetBool("brenik")) return;
  Gui::Box({0, 0, 600, 400}, "hoge");
  // The state serves as an index, so kStateNames must keep the order and the length of RoomState.
  Gui::Label(std::string("State: ") + kStateNames[size_t(Client->State())]);
  if (Client->State() == engine::RoomState::InLobby) ShowLobby();
  if (Client->CurrentRoom()) ShowRoom();
}

void FriendGachaClientManager::ShowLobby() {
  const FriendGacha::GamePlayer& me = Client->LocalGamePlayer();
  Gui::BeginRow();
  Gui::Label("Room: ");
  Gui::TextField(RoomNameToMake, 120);
  if (Gui::Button("作成")) {
    Client->CreateNewRoom(RoomNameToMake, WebApiManager::WEBAPI_URL(), LocationWrapper::Latitude(),
                          LocationWrapper::Longitude(), me.VornCardId(), me.HomeLevel());
  }
  Gui::EndRow();
  // The button above may just have taken the client out of the lobby, so the state is asked again
  // before the list is drawn.
  if (Client->State() != engine::RoomState::InLobby) return;

  Gui::Label("Rooms:");
  for (const auto& [name, room] : Client->RoomList()) {
    Gui::BeginRow();
    // A room is joined by its key in the list; the DisplayName beside the button is for reading
    // only.
    if (Gui::Button("入室")) Client->JoinRoom(name);
    Gui::Label("  " + room.properties.Get<std::string>("DisplayName", "") + ":" +
               std::to_string(room.playerCount));
    Gui::EndRow();
  }
}

void FriendGachaClientManager::ShowRoom() {
  engine::Room& room = *Client->CurrentRoom();
  Gui::Label("Room: " + room.Name());
  Gui::Label("  Locked: " + TrueOrFalse(!room.IsOpen()));
  Gui::Label("Players:");
  for (const FriendGacha::GamePlayer* player : Client->Players()) {
    Gui::Label(player->name + ": BET=" + TrueOrFalse(player->Bet()) +
               " HomeLevel=" + std::to_string(player->HomeLevel()));
  }
  FriendGacha::GamePlayer& me = Client->LocalGamePlayer();
  // The button comes first in the condition so that it is drawn in a locked room too, where a
  // press has no effect. For "Exit" below the order is reversed, so that button disappears while
  // the room is locked.
  if (Gui::Button("BET!") && room.IsOpen()) me.SetBet(!me.Bet());
  // The owner has to lock the room before "Draw!" is offered, so no bet can be changed from this
  // window between the lock and the draw.
  if (me.IsMaster() && room.IsOpen()) {
    if (Gui::Button("Lock!")) room.SetOpen(false);
  } else if (me.IsMaster()) {
    if (Gui::Button("Unlock!")) room.SetOpen(true);
    if (Gui::Button("Draw!"))
      Client->SendCommand(FriendGacha::PropertyKey::Draw, R"({"type":"draw"})");
  }
  if (room.IsOpen() && Gui::Button("Exit")) Client->LeaveRoom();
}

void FriendGachaClientManager::Register() {
  engine::Registry::Class<FriendGachaClientManager, engine::Component>("FriendGachaClientManager")
      .Fields<&FriendGachaClientManager::RoomNameToMake>();
}
