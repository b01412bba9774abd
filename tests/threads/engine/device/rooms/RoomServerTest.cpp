#include <atomic>
#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "engine/device/Devices.h"
#include "engine/device/rooms/NetworkRooms.h"
#include "engine/device/rooms/RoomClient.h"
#include "engine/device/rooms/RoomServer.h"

namespace engine {
namespace {

template <typename Condition>
bool Wait(std::initializer_list<RoomClient*> clients, Condition condition) {
  for (int i = 0; i < 10'000 && !condition(); ++i) {
    for (RoomClient* client : clients) client->Service();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}

TEST(RoomServerTest, ClientsMeetOverTheNetworkAndTheMasterLeaves) {
  RoomServer server(0);
  std::atomic<bool> running = true;
  std::thread thread([&] {
    while (running) server.Serve(10);
  });
  Devices::Get().rooms = std::make_unique<NetworkRooms>("127.0.0.1", server.Port());

  RoomClient owner("1", "one");
  RoomClient guest("2", "two");
  ASSERT_TRUE(owner.Connect("app", "jp"));
  ASSERT_TRUE(guest.Connect("app", "jp"));
  ASSERT_TRUE(Wait({&owner}, [&] { return owner.State() == RoomState::InLobby; }));
  const std::string large(60'000, 'x');
  owner.CreateRoom({.maxPlayers = 4, .properties = {}, .lobbyProperties = {}});
  ASSERT_TRUE(Wait({&owner, &guest}, [&] { return guest.RoomList().size() == 1; }));
  guest.JoinRoom(guest.RoomList().begin()->first);
  ASSERT_TRUE(Wait({&owner, &guest}, [&] {
    return guest.CurrentRoom() && owner.CurrentRoom()->Players().size() == 2;
  }));
  EXPECT_FALSE(guest.LocalPlayer().IsMaster());
  for (int i = 0; i < 20; ++i) owner.RaiseEvent(1, large);
  owner.Disconnect();
  EXPECT_TRUE(Wait({&guest}, [&] { return guest.LocalPlayer().IsMaster(); }));

  running = false;
  thread.join();
  Devices::Get().rooms = std::make_unique<RoomService>();
}

TEST(RoomServerTest, AnUnreachableServerBreaksTheConnection) {
  Devices::Get().rooms = std::make_unique<NetworkRooms>("127.0.0.1", 1);
  RoomClient client("1", "one");
  EXPECT_TRUE(client.Connect("app", "jp"));
  EXPECT_TRUE(client.IsConnected());
  EXPECT_TRUE(Wait({&client}, [&] { return !client.IsConnected(); }));
  client.Connect("app", "jp");  // dropped while it dials
  Devices::Get().rooms = std::make_unique<RoomService>();
}

}  // namespace
}  // namespace engine
