/*
 * Gives a road its fellow players, through Lua functions that OfferTo adds to the road's state.
 * Rooms, strangers and hosts live in this process and move only when Serve is called, once a frame
 * or from a waiting loop. The second game is the same test program started anew with the same road
 * as its filter; code goes to it over a socket pair, one JSON line each way. Order sends and waits
 * in the first process, Obey runs and answers in the second. An environment variable tells the two
 * processes apart.
 */
#include "tests/roads/Company.h"

#include <cstdlib>

#include <fcntl.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/rooms/RoomServer.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/script/LuaState.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonValue.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomListManager.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/device/DesktopMeeting.h"
#include "services/device/LocationWrapper.h"
#include "tests/tools/gameserver/TestServer.h"

namespace {

constexpr const char* kIntroduction = "TAVROLIN_SECOND_GAME";  // what the first tells it, as JSON

// Valid only where IsSecondGame() holds, as the variable is absent otherwise.
Json Introduction() { return Json::parse(std::getenv(kIntroduction)); }

void FindRoomsAt(int port) {
  UseDesktopMeeting();
  Configure::Parse("RoomService.Address=127.0.0.1:" + std::to_string(port));
}

}  // namespace

Company::Company() {
  if (!IsSecondGame()) return;
  // The link can be made only while nothing stands at that path yet. Through it both games read
  // and write one set of accounts.
  std::filesystem::create_directory_symlink(Introduction().at("accounts").get<std::string>(),
                                            TestServer::Folder());
}

// The second game ends when its orders do.
Company::~Company() {
  isKept_ = false;
  // Letting go of the socket is what makes Obey leave its loop. Were waitpid called first, each
  // process would wait for the other.
  orders_.reset();
  if (second_ <= 0) return;
  int status = 0;
  waitpid(second_, &status, 0);
  EXPECT_EQ(status, 0) << "the second game has failed";
}

bool Company::IsSecondGame() { return std::getenv(kIntroduction); }

void Company::OfferTo(engine::LuaState& lua) {
  using Text = const std::string&;
  // std::function(action) deduces the signature of the lambda, which tells the binding what
  // arguments to take from Lua.
  const auto offer = [&](const char* name, auto action) {
    engine::LuaState::Call(lua.Find("Offer"), name, std::function(action));
  };
  offer("OpenRooms", [this] { OpenRooms(); });
  offer("CloseRooms", [this] { strangers_.clear(), rooms_.reset(); });
  offer("AddStranger", [this](Text name) { AddStranger(name); });
  offer("AddHost", [this](Text name, Text server) { AddHost(name, server); });
  offer("Other", [this](Text code) { return Order(code); });
  offer("RaiseInRoom", [](int code, Text text) {
    engine::Scenes::FindFirst<FriendGachaRoomListManager>()->Client->RaiseEvent(code, text);
  });
}

void Company::OpenRooms() {
  rooms_ = std::make_unique<engine::RoomServer>(0);
  FindRoomsAt(rooms_->Port());
  // The step is added once in a process, even when rooms are closed and opened again: Serve looks
  // at rooms_ anew each time.
  if (!std::exchange(isKept_, true)) {
    engine::Frame::Add(engine::Frame::Step::Results, [this] { Serve(0); });
  }
}

void Company::Serve(int milliseconds) {
  if (rooms_) rooms_->Serve(milliseconds);
  for (const auto& stranger : strangers_) {
    stranger->Service();
    // A stranger has to wait for the lobby and for a first entry in its room list, so joining
    // usually takes several rounds.
    if (stranger->State() == engine::RoomState::InLobby && !stranger->RoomList().empty()) {
      stranger->JoinRoom(stranger->RoomList().begin()->first);
    }
  }
}

// Takes a seat in the first room, and has no account.
void Company::AddStranger(const std::string& name) {
  auto& stranger = *strangers_.emplace_back(std::make_unique<engine::RoomClient>(name, name));
  stranger.LocalPlayer().SetProperties({{"UserName", name}, {"DeviceId", name}});
  stranger.Connect(Configure::Get("RoomService.AppId", ""), "jp");
}

// Opens a room where the player stands, as a game of that server would.
void Company::AddHost(const std::string& name, const std::string& server) {
  auto host = std::make_unique<FriendGacha::GameClient>(0, name);
  host->ConnectToRegion();
  // The host is not among strangers_ yet, so Serve does not move it and it needs its own Service
  // here. Server and client take turns on one thread until the connection is made.
  while (host->State() == engine::RoomState::Connecting) {
    Serve(1);
    host->Service();
  }
  host->CreateNewRoom(name, server, LocationWrapper::Latitude(), LocationWrapper::Longitude(),
                      11001, 3);
  strangers_.push_back(std::move(host));
}

// --- the second game ---

void Company::StartSecondGame() {
  int ends[2];
  if (!rooms_ || socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw engine::Error("no rooms");
  // Without this flag the second game would inherit the first one's end too, and would never see
  // the connection close.
  fcntl(ends[0], F_SETFD, FD_CLOEXEC);
  const testing::TestInfo& road = *testing::UnitTest::GetInstance()->current_test_info();
  const std::string filter =
      std::string("--gtest_filter=") + road.test_suite_name() + "." + road.name();
  const std::string program = std::filesystem::read_symlink("/proc/self/exe");
  const Json introduction = {
      {"accounts", TestServer::Folder()}, {"rooms", rooms_->Port()}, {"orders", ends[1]}};
  // Set before the fork so that the child inherits it, and removed afterwards, or IsSecondGame()
  // would turn true in the first game as well.
  setenv(kIntroduction, introduction.dump().c_str(), 1);
  second_ = fork();
  if (second_ == 0) {
    unsetenv("GTEST_TOTAL_SHARDS");  // it plays this road, whatever share of them the first has
    execl(program.c_str(), program.c_str(), filter.c_str(), "--gtest_brief=1", nullptr);
    // Reached only if the program could not be started. The status 1 then fails the road when
    // Company is destroyed.
    _exit(1);
  }
  unsetenv(kIntroduction);
  // The second game must be the sole holder of this end. With a copy left open here, its death
  // would go unnoticed and Order would wait without end.
  close(ends[1]);
  orders_ = std::make_unique<engine::LineSocket>(ends[0]);
}

// Starts the second game on the first order. As JSON the code stays on one line whatever breaks it
// contains. Rooms are served while waiting, since the order may need them to answer.
Json Company::Order(const std::string& code) {
  if (!orders_) StartSecondGame();
  orders_->Send(Json(code).dump());
  while (orders_->IsOpen()) {
    if (const auto answer = orders_->Receive()) return Json::parse(*answer);
    Serve(1);
  }
  throw engine::Error("the second game has ended at: " + code);
}

void Company::Obey(engine::LuaState& lua) {
  isKept_ = true;
  FindRoomsAt(Introduction().at("rooms"));
  engine::LineSocket orders(Introduction().at("orders").get<int>());
  while (orders.IsOpen()) {
    pollfd waiting = {orders.Number(), POLLIN, 0};
    // Blocks without limit, so no frame passes in the second game between orders.
    poll(&waiting, 1, -1);
    const auto code = orders.Receive();
    if (!code) continue;
    // The line break before "end" keeps a Lua comment at the close of the order from swallowing
    // it.
    lua.Run("function Ordered() " + Json::parse(*code).get<std::string>() + "\nend", "order");
    const engine::Value answer = engine::LuaState::Call(lua.Find("Ordered"));
    // An order that returns nothing is still answered, with null, because the first game waits for
    // one line per order.
    orders.Send((answer.IsNone() ? Json() : answer.To<Json>()).dump());
  }
}
