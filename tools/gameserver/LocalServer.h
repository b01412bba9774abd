#pragma once

// The game server of one machine: the list of servers, the content, the pages, and an answer to
// every call of the game. It keeps all that a player has earned, and trusts the game only with what
// happened in a dungeon or a battle.
//
//   Api.h, calls/   the way of a call, and a file of handlers for each subject
//   world/          what handlers work with: accounts, rewards, quests, friends, days and dice
//   store/          what is kept, in SQLite
//   rules/          the game's tables, and the server's own from content/server/
//
// It needs no network itself (HttpFront.h gives it one), takes the time from engine::Clock and the
// seed of its dice from engine::GeneralRandom. Tests of screens play against it in their own
// process with tests/tools/gameserver/TestServer.h:
//
//   TestServer server;                          // from now on it answers the game's web requests
//   server.PrepareVeteran(40);                  // tutorial done, named, rich, 40 more vorns
//   server.Change([](gameserver::Account& me) { me.Emerald = 0; });
//   ... start the game, or log it in ...
//   server.PassTime(DateTime::kTicksPerDay);    // for the game and the server alike
//   EXPECT_EQ(server.Profile().Gold, ...);
//
// Whoever runs it registers the classes up to those of the account, for the script of the
// armaments. One thread at a time. While it answers, the game's tables are its own
// (rules/GameTables.h), so a game in the same process must not load them on other threads.

#include <functional>
#include <memory>
#include <string>

#include "engine/system/Files.h"
#include "engine/web/WebRequest.h"

namespace gameserver {
class Account;
class Api;
class Realm;
}  // namespace gameserver

class LocalServer {
 public:
  // `address` is where the game finds it and ends in '/'. Its rules are in the folder "server"
  // beside the packed store.
  LocalServer(std::string address, engine::Path packedStore, engine::Path accounts);
  ~LocalServer();

  // The settings that point a game to a server.
  static std::string SettingsOfGame(const std::string& address);
  std::string SettingsOfGame() const;

  engine::WebAnswer Answer(const engine::WebCall& call);

  // Works on the account of a device, which is made when there is none, and keeps the changes.
  void WithAccount(std::string_view device, const std::function<void(gameserver::Account&)>& work);

 private:
  engine::WebAnswer Get(std::string_view path, const engine::WebCall& call, bool inJapanese);
  engine::WebAnswer GetPage(std::string_view path, const engine::WebCall& call, bool inJapanese);
  std::string ServerList() const;

  std::unique_ptr<gameserver::Realm> realm_;
  std::unique_ptr<gameserver::Api> api_;
};
