/*
 * Runs a real room server on this machine and lets clients meet, leave, flood it or fail to reach
 * it. Clients make progress only when Service is called, so the tests drive them through Wait,
 * while the server needs calls of Serve, from a thread or from the test itself. Tests that replace
 * the global rooms service put a plain one back at the end.
 */
#include <atomic>
#include <chrono>
#include <optional>
#include <thread>

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/Devices.h"
#include "engine/device/rooms/LineSocket.h"
#include "engine/device/rooms/NetworkRooms.h"
#include "engine/device/rooms/RoomClient.h"
#include "engine/device/rooms/RoomServer.h"

namespace engine {
namespace {

// Serves the clients about once a millisecond until the condition holds, for at most 10,000
// rounds, which is ten seconds or a little more. The result is the condition's last state, so a
// timeout returns false.
template <typename Condition>
bool Wait(std::initializer_list<RoomClient*> clients, Condition condition) {
  for (int i = 0; i < 10'000 && !condition(); ++i) {
    for (RoomClient* client : clients) client->Service();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}

// A socket to the server, or none when nobody answers there.
std::optional<int> Dial(const RoomServer& server, in_addr_t host) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(host);
  address.sin_port = htons(static_cast<uint16_t>(server.Port()));
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  if (::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0) return socket;
  ::close(socket);
  return std::nullopt;
}

// Opens a room, greets whoever comes, and is gone. The exit status of its process.
int PlayMaster() {
  RoomClient owner("1", "one");
  owner.Connect("app", "jp");
  if (!Wait({&owner}, [&] { return owner.State() == RoomState::InLobby; })) return 1;
  owner.RequestNewRoom({.maxPlayers = 4, .properties = {}, .lobbyProperties = {}});
  const auto isVisited = [&] {
    return owner.CurrentRoom() && owner.CurrentRoom()->Players().size() == 2;
  };
  if (!Wait({&owner}, isVisited)) return 2;
  const std::string large(60'000, 'x');
  // The process ends right after these 1,200,000 characters, so the master leaves with much of its
  // traffic possibly still under way.
  for (int i = 0; i < 20; ++i) owner.RaiseEvent(1, large);
  // Each failure has its own status: 1 for no lobby, 2 for no visitor, 3 for not being master.
  return owner.LocalPlayer().IsMaster() ? 0 : 3;
}

TEST(RoomServerTest, TwoProcessesMeetAndTheMasterLeaves) {
  RoomServer server(0);
  Devices::Get().rooms = std::make_unique<NetworkRooms>("127.0.0.1", server.Port());
  // The fork comes before the server's thread starts, so the child is a copy of a process without
  // that thread. The child can dial already, because the port was opened by the constructor.
  const pid_t other = ::fork();
  // Leaves without running the exit handlers and destructors that belong to the parent.
  if (other == 0) ::_exit(PlayMaster());
  std::atomic<bool> running = true;
  std::thread thread([&] {
    while (running) server.Serve(10);
  });

  RoomClient guest("2", "two");
  EXPECT_TRUE(guest.Connect("app", "jp"));
  // Without a listed room there is no first entry to read; the test then fails at the next
  // expectation.
  if (Wait({&guest}, [&] { return guest.RoomList().size() == 1; })) {
    guest.JoinRoom(guest.RoomList().begin()->first);
  }
  EXPECT_TRUE(Wait({&guest}, [&] { return guest.State() == RoomState::InRoom; }));
  // The guest joined as the second player, so it becomes master only once the owner has gone.
  EXPECT_TRUE(Wait({&guest}, [&] { return guest.LocalPlayer().IsMaster(); }));
  int status = -1;
  ::waitpid(other, &status, 0);
  EXPECT_EQ(status, 0);

  running = false;
  // The thread uses the server and the flag, so it must end before either is destroyed.
  thread.join();
  Devices::Get().rooms = std::make_unique<RoomService>();
}

TEST(RoomServerTest, LetsGoWhoeverKeepsTheOthersWaiting) {
  RoomServer server(0);
  LineSocket flood(Dial(server, INADDR_LOOPBACK).value());
  server.Serve(1000);  // takes him in
  flood.Send(R"({"do":"hello","app":"a","region":"r","user":"u"})");
  // Nothing is read between these sends, so whatever the server replies piles up.
  for (int i = 0; i < 300; ++i) flood.Send(R"({"do":"leave"})");
  server.Serve(1000);
  while (flood.Receive()) {
  }
  EXPECT_FALSE(flood.IsOpen());
}

// This machine answers to all of 127.x.x.x, so a second address needs no network.
TEST(RoomServerTest, ListensOnOtherAddressesOnlyWhenItIsToldTo) {
  const auto isReached = [](const RoomServer& server) {
    const std::optional<int> socket = Dial(server, INADDR_LOOPBACK + 1);
    if (socket) ::close(*socket);
    return socket.has_value();
  };
  EXPECT_FALSE(isReached(RoomServer(0)));
  EXPECT_TRUE(isReached(RoomServer(0, RoomServer::Reach::Everybody)));
}

TEST(RoomServerTest, AnUnreachableServerBreaksTheConnection) {
  Devices::Get().rooms = std::make_unique<NetworkRooms>("127.0.0.1", 1);
  RoomClient client("1", "one");
  EXPECT_TRUE(client.Connect("app", "jp"));
  // Connect returns before the dialling has failed, so the client counts as connected until
  // Service learns of it.
  EXPECT_TRUE(client.IsConnected());
  EXPECT_TRUE(Wait({&client}, [&] { return !client.IsConnected(); }));
  client.Connect("app", "jp");  // dropped while it dials
  Devices::Get().rooms = std::make_unique<RoomService>();
}

}  // namespace
}  // namespace engine
