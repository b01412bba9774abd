/*
 * Lets several room clients talk through a server within the process and checks what each of them
 * sees. A client's requests go out at once, but it learns of answers and events only in its own
 * Service call, so the order of these calls decides who knows what. The later tests speak to
 * RoomHost directly, in lines of JSON, and check that it refuses lines that are malformed or too
 * large.
 */
#include <algorithm>
#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "engine/device/Devices.h"
#include "engine/device/rooms/LocalRooms.h"
#include "engine/device/rooms/RoomClient.h"
#include "engine/device/rooms/RoomHost.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what the service tells, with the number of players before and after each event.
class Member : public RoomClient {
 public:
  // Connects at once, but the member is in the lobby only after its first Service.
  explicit Member(std::string id) : RoomClient(id, "name of " + id) { Connect("app", "jp"); }

  // Empties the list, so each call gives only what was heard since the last.
  std::vector<std::string> Heard() { return std::exchange(heard_, {}); }

 protected:
  void OnEvent(const RoomEvent& event) override {
    // Counted before the base class handles the event, since that is what changes the list of
    // players.
    const size_t before = PlayerCount();
    RoomClient::OnEvent(event);
    if (event.code == RoomEvent::kRoomList) return;
    // Codes above 200 come from the service and are written as a change in number, such as "2->3".
    // Others were raised by players: "1 says 3-" is code 3 without a text, while an empty text
    // leaves nothing after the code.
    heard_.push_back(event.code > 200
                         ? std::to_string(before) + "->" + std::to_string(PlayerCount())
                         : std::to_string(event.sender) + " says " + std::to_string(event.code) +
                               event.text.value_or("-"));
  }
  void OnError(RoomError error, const std::string&) override {
    // Picked by the value of the error, so the names must keep the order of RoomError.
    constexpr const char* kNames[] = {"full", "closed", "other"};
    heard_.push_back(kNames[static_cast<int>(error)]);
  }

 private:
  size_t PlayerCount() const { return CurrentRoom() ? CurrentRoom()->Players().size() : 0; }

  std::vector<std::string> heard_;
};

class RoomClientTest : public testing::Test {
 protected:
  RoomClientTest() {
    auto local = std::make_unique<LocalRooms>();
    // Devices owns the server; this pointer serves only to stop it and is good as long as the
    // service is not replaced.
    server_ = local.get();
    Devices::Get().rooms = std::move(local);
  }
  // The members live in the test bodies and are gone by now, so none outlives the server it talks
  // to.
  ~RoomClientTest() override { Devices::Get().rooms = std::make_unique<RoomService>(); }

  // Makes a room with `owner` and lets the others in.
  static std::string Meet(Member& owner, std::initializer_list<Member*> others) {
    // The first Service brings the owner into the lobby, the one after the request into its room.
    // Without the latter CurrentRoom would still be null below.
    owner.Service();
    owner.RequestNewRoom({.maxPlayers = 3,
                          .properties = {{"Server", "a"}, {"Latitude", 35.68f}, {"Level", 2}},
                          .lobbyProperties = {"Latitude", "Server"}});
    owner.Service();
    const std::string name = owner.CurrentRoom()->Name();
    for (Member* member : others) {
      // Each guest enters fully before the next one starts, so player numbers follow the order
      // given: the owner is 1, the first guest 2. Earlier guests have not yet heard of later ones
      // when Meet returns.
      member->Service();
      member->JoinRoom(name);
      member->Service();
    }
    owner.Service();
    return name;
  }

  LocalRooms* server_;
};

TEST_F(RoomClientTest, WithoutAServerConnectingCannotStart) {
  Devices::Get().rooms = std::make_unique<RoomService>();
  RoomClient client("1", "one");
  EXPECT_FALSE(client.Connect("app", "jp"));
  EXPECT_FALSE(client.IsConnected());
  // Service must also bear a client that never connected.
  client.Service();
}

TEST_F(RoomClientTest, TheLobbyShowsRoomsOfTheSameAppWithTheirVisibleProperties) {
  Member owner("1");
  Member watcher("2");
  RoomClient stranger("3", "");
  stranger.Connect("other app", "jp");
  EXPECT_TRUE(watcher.IsConnected());
  // IsConnected is already true while the answer of the server is still to be fetched.
  EXPECT_EQ(watcher.State(), RoomState::Connecting);
  watcher.Service();
  EXPECT_EQ(watcher.State(), RoomState::InLobby);
  EXPECT_EQ(watcher.RoomList().size(), 0u);

  const std::string name = Meet(owner, {});
  watcher.Service();
  stranger.Service();
  ASSERT_EQ(watcher.RoomList().size(), 1u);
  EXPECT_EQ(stranger.RoomList().size(), 0u);
  const RoomInfo& info = watcher.RoomList().at(name);
  EXPECT_EQ(info.playerCount, 1);
  EXPECT_EQ(info.properties.Get("Latitude", 0.0f), 35.68f);
  // A value is found only under its own type; asking for the float as an int gives the default.
  EXPECT_EQ(info.properties.Get("Latitude", 7), 7);  // of another type
  // Level is not among the lobby properties, so only members of the room see it.
  EXPECT_FALSE(info.properties.Has("Level"));

  owner.LeaveRoom();
  watcher.Service();
  // The room ends with its last player.
  EXPECT_EQ(watcher.RoomList().size(), 0u);
}

TEST_F(RoomClientTest, PropertiesReachEveryMember) {
  Member owner("1");
  Member guest("2");
  // Set before joining, these go along into the room. A property named UserId is apart from the id
  // of the player, as the checks below show.
  guest.LocalPlayer().SetProperties({{"Bet", true}, {"UserId", -5}, {"DeviceId", "d\n\u3042"}});
  Meet(owner, {&guest});
  const RoomPlayer& seen = *owner.CurrentRoom()->Players().at(2);
  EXPECT_EQ(seen.name, "name of 2");
  EXPECT_EQ(seen.UserId(), "2");
  EXPECT_EQ(seen.Properties().Get<std::string>("DeviceId", ""), "d\n\u3042");
  EXPECT_EQ(seen.Properties().Get("UserId", 0), -5);

  // The guest sees its own change at once, the owner only after its next Service. The player
  // object stays the same and is updated in place.
  guest.LocalPlayer().SetProperties({{"Bet", false}});
  EXPECT_FALSE(guest.LocalPlayer().Properties().Get("Bet", true));
  EXPECT_TRUE(seen.Properties().Get("Bet", false));
  owner.Service();
  EXPECT_FALSE(seen.Properties().Get("Bet", true));

  // Both change one property at once: both end with the same value.
  owner.CurrentRoom()->SetProperties({{"Level", 3}});
  // Sent after the owner's 3, so 4 stays. The owner gives up its own value for it, and the guest
  // must not fall back to 3.
  guest.CurrentRoom()->SetProperties({{"Level", 4}});
  owner.Service();
  guest.Service();
  EXPECT_EQ(owner.CurrentRoom()->Properties().Get("Level", 0), 4);
  EXPECT_EQ(guest.CurrentRoom()->Properties().Get("Level", 0), 4);
}

TEST_F(RoomClientTest, EventsGoToTheOthersInOrder) {
  Member owner("1");
  Member guest("2");
  Member third("3");
  Meet(owner, {&guest, &third});
  // Drops what the owner heard while the others came in.
  owner.Heard();
  guest.Service();
  // The guest hears of the third player, but its own entry is not written down.
  EXPECT_THAT(guest.Heard(), ElementsAre("2->3"));
  owner.RaiseEvent(3, std::nullopt);
  owner.RaiseEvent(2, "{\"a\": 1}");
  guest.RaiseEvent(1, "");
  for (Member* member : {&owner, &guest, &third}) member->Service();
  EXPECT_THAT(owner.Heard(), ElementsAre("2 says 1"));
  EXPECT_THAT(guest.Heard(), ElementsAre("1 says 3-", "1 says 2{\"a\": 1}"));
  // The third player hears both senders in the order in which the events were raised; senders do
  // not hear their own.
  EXPECT_THAT(third.Heard(), ElementsAre("1 says 3-", "1 says 2{\"a\": 1}", "2 says 1"));
}

TEST_F(RoomClientTest, WhenTheMasterLeavesAnotherIsElected) {
  Member owner("1");
  Member guest("2");
  Meet(owner, {&guest});
  EXPECT_TRUE(owner.LocalPlayer().IsMaster());
  guest.CurrentRoom()->SetOpen(false);  // not the guest's to decide
  // Only the master can close the room, and the attempt of another leaves even its own view
  // unchanged.
  EXPECT_TRUE(guest.CurrentRoom()->IsOpen());
  owner.LeaveRoom();
  EXPECT_EQ(owner.CurrentRoom(), nullptr);
  guest.Service();
  EXPECT_TRUE(guest.LocalPlayer().IsMaster());
  EXPECT_THAT(guest.Heard(), ElementsAre("2->1"));
  guest.CurrentRoom()->SetOpen(false);
  owner.Service();
  // Having left, the owner is back in the lobby and sees there that the new master's change was
  // taken.
  EXPECT_FALSE(owner.RoomList().at(guest.CurrentRoom()->Name()).isOpen);
}

TEST_F(RoomClientTest, RefusalsTellFullClosedAndOtherApart) {
  Member owner("1");
  Member second("2");
  Member third("3");
  Member late("4");
  // Three players fill the room, whose maximum is 3.
  const std::string name = Meet(owner, {&second, &third});
  const auto tryToJoin = [&](const std::string& room) {
    late.Service();
    late.JoinRoom(room);
    late.Service();
    // A refusal leads back to the lobby, so the same member can try again.
    EXPECT_EQ(late.State(), RoomState::InLobby);
    return late.Heard();
  };
  EXPECT_THAT(tryToJoin(name), ElementsAre("full"));
  // Frees a place, so that the next refusal can only come from the closed room.
  third.Disconnect();
  owner.CurrentRoom()->SetOpen(false);
  EXPECT_THAT(tryToJoin(name), ElementsAre("closed"));
  EXPECT_THAT(tryToJoin("no such room"), ElementsAre("other"));
  server_->Stop();
  late.Service();
  // The loss of the server is told as an error too, and ends the connection.
  EXPECT_THAT(late.Heard(), ElementsAre("other"));
  EXPECT_FALSE(late.IsConnected());
}

TEST_F(RoomClientTest, LeavingBeforeTheAnswerAndEnteringAnotherRoomWorks) {
  Member first("1");
  Member second("2");
  Member restless("3");
  const std::string one = Meet(first, {});
  const std::string two = Meet(second, {});
  restless.Service();
  restless.JoinRoom(one);
  // Leaves before the answer to the first join was fetched. That answer must not put the member
  // into room one when Service finds it ahead of the second.
  restless.LeaveRoom();
  restless.JoinRoom(two);
  restless.Service();
  ASSERT_EQ(restless.State(), RoomState::InRoom);
  EXPECT_EQ(restless.CurrentRoom()->Name(), two);
  EXPECT_EQ(restless.CurrentRoom()->Players().size(), 2u);
}

TEST(RoomHostTest, LetsGoWhoeverBreaksTheRules) {
  const std::string hello = R"({"do":"hello","app":"a","region":"r","user":"u"})";
  const std::string create =
      R"({"do":"create","request":1,"max":4,"properties":{},"visible":[],"player":{"name":"","properties":{}}})";
  // Broken JSON and wrong types come first, then a second greeting and a second room, then missing
  // or wrong fields. The last ones are too much in size or depth: 100,000 open brackets could
  // exhaust the stack of a parser that calls itself for each level.
  const std::string lines[] = {
      "",
      "{",
      "[]",
      "{\"do\":\"dance\"}",
      "{\"do\":7}",
      hello,
      create,
      R"({"do":"create"})",
      R"({"do":"event","code":229})",
      R"({"do":"event","code":1,"text":[]})",
      R"({"do":"join","room":{}})",
      R"({"do":"room","set":{"a":")" + std::string(20'000, 'x') + "\"}}",
      std::string(100'000, '['),
      R"({"do":"event","code":1,"text":")" + std::string(250'000, 'x') + "\"}",
  };
  for (const std::string& line : lines) {
    // A new host for every line, with a client that has greeted and made a room, so that the line
    // under test alone is the reason for the refusal.
    RoomHost host([](int, const std::string&) {});
    const int client = host.AddClient();
    ASSERT_TRUE(host.Receive(client, hello));
    ASSERT_TRUE(host.Receive(client, create));
    EXPECT_FALSE(host.Receive(client, line)) << line.substr(0, 100);
    host.RemoveClient(client);
    // A removed client is unknown, so even a correct greeting is refused.
    EXPECT_FALSE(host.Receive(client, hello));
  }
}

TEST(RoomHostTest, TakesNoLongName) {
  const std::string longName(200'000, 'x');
  const auto hello = [](const std::string& user) {
    return R"({"do":"hello","app":"a","region":"r","user":")" + user + "\"}";
  };
  // The name of the player is checked apart from the name in the greeting: the second client
  // greets correctly and fails only when it makes a room.
  const std::string player = R"("player":{"properties":{},"name":")" + longName + "\"}";
  RoomHost host([](int, const std::string&) {});
  EXPECT_FALSE(host.Receive(host.AddClient(), hello(longName)));
  const int client = host.AddClient();
  ASSERT_TRUE(host.Receive(client, hello("u")));
  EXPECT_FALSE(host.Receive(
      client,
      R"({"do":"create","request":1,"max":4,"properties":{},"visible":[],)" + player + "}"));
}

TEST(RoomHostTest, TakesNoRealsAndKeepsItsListOfRoomsWithinALine) {
  size_t longest = 0;
  // Keeps the length of the longest line sent to any client.
  RoomHost host([&](int, const std::string& line) { longest = std::max(longest, line.size()); });
  const auto greet = [&] {
    const int client = host.AddClient();
    EXPECT_TRUE(host.Receive(client, R"({"do":"hello","app":"a","region":"r","user":"u"})"));
    return client;
  };
  // The number 1e300 fits no integer, so the request is refused rather than converted.
  EXPECT_FALSE(host.Receive(greet(), R"({"do":"join","room":"none","request":1e300})"));

  const std::string create =
      R"({"do":"create","request":1,"max":4,"player":{"name":"","properties":{}},)"
      R"("visible":["a"],"properties":{"a":")" +
      std::string(7'500, 'x') + "\"}}";
  // Forty rooms with 7,500 visible characters each make 300,000, more than the 262,144 a line may
  // have. The host therefore cannot put them all into one line.
  std::vector<int> owners(40);
  std::ranges::generate(owners, greet);
  for (const int owner : owners) ASSERT_TRUE(host.Receive(owner, create));
  host.SendRoomLists();
  // One more client greets, so that whatever a newcomer is sent is measured as well.
  greet();
  // The lower bound shows that a long list was really sent and the limit was not kept by sending
  // next to nothing.
  EXPECT_GT(longest, 100'000u);
  EXPECT_LT(longest, 256 * 1024u);
}

}  // namespace
}  // namespace engine
