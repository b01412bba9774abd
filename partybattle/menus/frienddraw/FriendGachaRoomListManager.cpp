/*
 * Keeps a list of buttons in step with the rooms that the client reports near the player. Enabling
 * the component starts a routine that builds a new client and connects it; OnFrame then services
 * that client, adds and removes buttons and gives up when the connection is lost. roomButtons and
 * nowRooms are parallel, so a change to one must be made to the other at the same index. Creating
 * or joining a room hands the same client to the room screen, while this component goes on
 * servicing it and passes the owner's commands on to that screen.
 */
#include "partybattle/menus/frienddraw/FriendGachaRoomListManager.h"

#include <algorithm>

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Configure.h"
#include "foundation/random/Guid.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "partybattle/menus/frienddraw/Faces.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/device/LocationWrapper.h"
#include "services/dialogs/MessageBox.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

using FriendGacha::GameClient;

namespace {

constexpr float kMetresPerDegree = 111000;
constexpr float kRoomButtonStep = 120;

void ShowRoom(engine::SceneObject& button, const engine::RoomInfo& room) {
  FriendGacha::ShowFace(button, room.properties.Get<std::string>("DisplayName", ""),
                        room.properties.Get("HomeLevel", 1), room.properties.Get("VornCardId", 0));
}

}  // namespace

// --- the connection ---

void FriendGachaRoomListManager::OnAwake() {
  roomButtonBase = &parts::Child(Owner(), "FriendGachaJoinButtonBase");
  const Object panel = Object(Owner().Parent())->Parent();
  // The info button lies outside this object, below its grandparent, and is shown only if an
  // address is configured for it.
  infoButton = &parts::Child(*panel, "Container(Button)");
  infoUrl = Configure::Get("Gacha.FriendGachaInfoURL", "");
  infoButton->SetActive(!infoUrl.empty());
}

void FriendGachaRoomListManager::OnEnable() { StartRoutine(ConnectWhenReady()); }

// The wait for the user data applies to the first time only: isReady is never reset here, so a
// later enabling connects at once, with a new client.
engine::Routine FriendGachaRoomListManager::ConnectWhenReady() {
  waitingDialog->SetActive(true);
  while (!isReady && !UserData::Instance().IsReady) co_await engine::NextFrame();
  prepareClient();
  connectRoomList();
  isReady = true;
}

void FriendGachaRoomListManager::prepareClient() {
  // The old client is closed before it is replaced, as OnFrame services only the one in Client.
  if (Client) Client->Disconnect();
  const UserData& user = UserData::Instance();
  Client = std::make_shared<GameClient>(user.UserCode, user.Name);
  Client->LocalGamePlayer().SetProperty("UserName", user.Name);
  Client->AppId = Configure::Get("RoomService.AppId", "");
  // The room screen shares the client, which may therefore outlive this component, so each handler
  // tests self before using it.
  const engine::Ref<FriendGachaRoomListManager> self = this;
  Client->OnRoomEvent.push_back([self](GameClient& sender, const engine::RoomEvent& event) {
    if (self) self->OnRoomEvent(sender, event);
  });
  Client->AfterRoomEvent.push_back([self](GameClient& sender, const engine::RoomEvent& event) {
    if (self) self->AfterRoomEvent(sender, event);
  });
}

void FriendGachaRoomListManager::connectRoomList() {
  const UserData& user = UserData::Instance();
  Client->LocalPlayer().name = user.Name;
  Client->LocalPlayer().SetProperties({{"UserId", user.Id},
                                       {"UserCode", user.UserCode},
                                       {"HomeLevel", user.HouseLevel},
                                       {"VornCardId", FriendGacha::LeaderCardId()},
                                       {"DeviceId", NewGuid()}});
  if (!Client->ConnectToRegion()) engine::Log::Write("error2");
  // The dialog stays up until OnFrame sees the client in the lobby.
  waitingDialog->SetActive(true);
}

void FriendGachaRoomListManager::OnFrame() {
  if (!Client) return waitingDialog->SetActive(!isReady);
  const std::shared_ptr<GameClient> client = Client;  // its callbacks may open the list anew
  client->Service();
  if (client->State() == engine::RoomState::InLobby) {
    waitingDialog->SetActive(false);
    FollowRoomList();
  }
  adjustButtonPosition();
  // Home closes the screens first, and the message is shown afterwards. The local client pointer
  // keeps the object alive until the end of this method.
  if (!client->HasLostConnection()) return;
  view::Home().ExitFriendGachaAll();
  MessageBox::Tell({"System:CANNOT_CONNECT_SERVER", {}, "System:NETWORK_ERROR"});
}

// Hiding the list ends the connection, and with it an open room, since both use one client. The
// buttons go too, and the next lobby fills the list afresh.
void FriendGachaRoomListManager::OnDisable() {
  if (Configure::GetBool("DeferInitLocation")) LocationWrapper::Stop();
  if (Client) Client->Disconnect();
  CloseRoomList();
}

void FriendGachaRoomListManager::OnQuit() {
  if (Client) Client->Disconnect();
}

// These events change accounts and send players away, so only the owner of the room is heard.
void FriendGachaRoomListManager::OnRoomEvent(GameClient& sender, const engine::RoomEvent& event) {
  if (sender.IsFromMaster(event)) Room().TakeCommand(event);
}

void FriendGachaRoomListManager::AfterRoomEvent(GameClient&, const engine::RoomEvent& event) {
  if (event.code == engine::RoomEvent::kRoomList) RefreshRoomInfo();
}

// --- the buttons ---

void FriendGachaRoomListManager::FollowRoomList() {
  if (LocationWrapper::Status() == engine::LocationStatus::Running) {
    // Metres become degrees here: the default of 200 gives 200 / 111000, about 0.0018.
    const float limit = Configure::FloatOr("FriendGachaRange", 200) / kMetresPerDegree;
    for (const std::string& name :
         Client->FilterRooms(LocationWrapper::Latitude(), LocationWrapper::Longitude(), limit)) {
      if (std::ranges::count(nowRooms, name) == 0)
        makeRoomButton(name, Client->RoomList().at(name));
    }
  }
  // Runs backwards so that erasing an entry does not shift those still to be visited. The index is
  // signed, as it has to reach -1 to end the loop, also for an empty list.
  for (auto i = std::ssize(nowRooms) - 1; i >= 0; --i) {
    if (Client->RoomList().contains(nowRooms[size_t(i)])) continue;
    if (const Object& button = roomButtons[size_t(i)]) button->DestroyNow();
    roomButtons.erase(roomButtons.begin() + i);
    nowRooms.erase(nowRooms.begin() + i);
  }
}

void FriendGachaRoomListManager::makeRoomButton(const std::string& name,
                                                const engine::RoomInfo& room) {
  engine::SceneObject& button = parts::Place(*roomButtonBase, Owner());
  // JoinRoom reads this name back from the pressed button, so it must be the room's key and not
  // its display name.
  button.name = name;
  roomButtons.push_back(&button);
  nowRooms.push_back(name);
  ShowRoom(button, room);
}

void FriendGachaRoomListManager::adjustButtonPosition() {
  for (size_t i = 0; i < roomButtons.size(); ++i) {
    // The first button lies at y = 120, the second at 0, the third at -120.
    roomButtons[i]->SetLocalPosition({0, kRoomButtonStep * (1 - float(i)), 0});
  }
  auto* list = Owner().GetInParents<engine::ScrollView>();
  // The exchange comes first in the condition so that the count is stored even without a scroll
  // view. ContentChanged is called only when the number of buttons differs from that of the last
  // frame.
  if (std::exchange(placedRooms, roomButtons.size()) != roomButtons.size() && list) {
    list->ContentChanged();
  }
  // While the waiting dialog is up an empty list means nothing yet, so the hint stays hidden.
  if (noRooms) noRooms->SetActive(roomButtons.empty() && !waitingDialog->IsActive());
}

void FriendGachaRoomListManager::RefreshRoomInfo() {
  for (size_t i = 0; i < nowRooms.size(); ++i) {
    const auto room = Client->RoomList().find(nowRooms[i]);
    // A room may have gone from the client's list while its button is still there; it is skipped
    // here, and FollowRoomList removes the button.
    if (room != Client->RoomList().end()) ShowRoom(*roomButtons[i], room->second);
  }
}

void FriendGachaRoomListManager::CloseRoomList() {
  // The exchange empties the member first, so no entry is left that points to a button being
  // destroyed.
  for (const Object& button : std::exchange(roomButtons, {})) {
    if (button) button->Destroy();
  }
  nowRooms.clear();
}

// --- into a room ---

FriendGachaRoomManager& FriendGachaRoomListManager::Room() const {
  return *engine::Ref(friendGachaRoom->Get<FriendGachaRoomManager>());
}

// The state Entering tells that the client took up the request to create or join. In any other
// state the list stays as it is, and a second press does not open a room that is already shown.
void FriendGachaRoomListManager::OpenRoomIfEntering() {
  if (Client->State() != engine::RoomState::Entering || friendGachaRoom->IsActive()) return;
  Room().OpenRoom(Client);
}

void FriendGachaRoomListManager::CreateRoom() {
  if (!Client) return;
  const UserData& user = UserData::Instance();
  // The room starts with the player's own name, position, first vorn and home level, which others
  // use to find it and to draw its button.
  Client->CreateNewRoom(user.Name, WebApiManager::WEBAPI_URL(), LocationWrapper::Latitude(),
                        LocationWrapper::Longitude(), FriendGacha::LeaderCardId(), user.HouseLevel);
  OpenRoomIfEntering();
}

void FriendGachaRoomListManager::JoinRoom() {
  if (!Client) return;
  Client->JoinRoom(engine::Button::Pressed().Owner().name);
  OpenRoomIfEntering();
}

void FriendGachaRoomListManager::OnInfoButton() {
  if (!infoUrl.empty()) view::Home().OpenWebView(infoUrl, "");
}

void FriendGachaRoomListManager::Register() {
  using List = FriendGachaRoomListManager;
  engine::Registry::Class<List, engine::Component>("FriendGachaRoomListManager")
      .Fields<&List::friendGachaRoom, &List::waitingDialog, &List::noRooms>()
      .Operations<&List::CreateRoom, &List::JoinRoom, &List::OnInfoButton, &List::CloseRoomList,
                  &List::RefreshRoomInfo>();
}
