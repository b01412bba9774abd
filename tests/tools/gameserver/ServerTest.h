/*
 * Lets tests talk to a game server in their own process, either in JSON or straight through its
 * accounts. A web call goes through Caller, which adds the login cookie and a transaction id,
 * passes the request to TestServer::Answer and parses the body that comes back. The helpers of
 * ServerTest instead change or read the account through TestServer, without a request. Both ways
 * meet in the account of the same default device, so what a helper gives shows in the next call.
 */
#pragma once

// Calls to the server as plain JSON, without the game's client in between.

#include <gmock/gmock.h>

#include "account/RegisterAccount.h"
#include "engine/system/GeneralRandom.h"
#include "foundation/random/Guid.h"
#include "tests/services/screens/GameServices.h"
#include "tests/tools/gameserver/TestServer.h"
#include "webapi/RegisterWebApi.h"

// The game of one device.
class Caller {
 public:
  explicit Caller(TestServer& server, std::string device = TestServer::kDevice)
      : server_(server), device_(std::move(device)) {}

  Json Login() { return Call("login", {{"device_id", device_}}); }

  // It logs in when it has not yet.
  Json Call(const std::string& name, Json body = Json::object()) {
    // The name is checked because Login comes back through here with no cookie yet; without that
    // it would call itself forever.
    if (cookie_.empty() && name != "login") Login();
    // An id given by the test stays, so it can repeat a transaction on purpose; otherwise each
    // call is a transaction of its own.
    if (!body.contains("transaction_uuid")) body["transaction_uuid"] = NewGuid();
    const engine::WebAnswer answer = server_.Answer(
        {"POST", TestServer::kAddress + ("api/" + name), {{"Cookie", cookie_}}, body.dump()});
    for (const auto& [header, value] : answer.headers) {
      // The name must match in capitals. An answer without this header leaves the cookie as it
      // was, so one login serves the later calls.
      if (header == "SET-COOKIE") cookie_ = value;
    }
    return ReadJson(answer.body);
  }

  // For a call that must succeed.
  Json operator()(const std::string& name, Json body = Json::object()) {
    Json answer = Call(name, std::move(body));
    // A refusal marks the test as failed but does not end it; the answer still goes back to the
    // test.
    EXPECT_EQ(Objection(answer), "") << name;
    return answer;
  }
  Json All() { return (*this)("user/get_all"); }

  // "refused_no_gold", "too_long" and the like; empty after a success.
  static std::string Objection(const Json& answer) {
    if (answer.contains("error")) return answer["message"];
    // An answer without a result counts as a success, as plain data has none; {"result":
    // "refused_in_use"} gives "refused_in_use".
    const std::string result = answer.value("result", "success");
    return result == "success" || result == "create" || result == "login" ? "" : result;
  }

 private:
  // Not owned: the server must outlive its callers.
  TestServer& server_;
  std::string device_;
  std::string cookie_;
};

inline void RegisterForServer() {
  RegisterServicesOnce();
  // The fixture comes here for each test, but the classes stay registered for the whole process.
  if (engine::Registry::Find("UserData")) return;
  RegisterWebApi();
  RegisterAccount();
}

class ServerTest : public testing::Test {
 protected:
  using Account = gameserver::Account;

  ServerTest() {
    RegisterForServer();
    Configure::Parse("merge_plus_cost=100\nMergeLuckCost=500");
    // A fixed seed makes the draws of a test the same on each run.
    engine::GeneralRandom::SetSeed(7);
    // The member was built before this body ran, so it is started again with the classes and
    // settings above in place.
    server.Restart();
  }

  // These return the new id.
  int64_t GiveVorn(int32_t card, int32_t level = 1) {
    int64_t id = 0;
    // The change has to run before Change returns, as the id is read right after it.
    server.Change([&](Account& me) { id = me.Adopt(gameserver::MakeVorn(card, level))->Id; });
    return id;
  }
  int64_t GiveArm(int32_t kind) {
    int64_t id = 0;
    server.Change([&](Account& me) { id = me.Adopt(gameserver::MakeArmament(kind))->Id; });
    return id;
  }
  int32_t Items(int32_t id) {
    return gameserver::CountOf(server.Profile().Items, std::to_string(id));
  }

  std::string Get(const std::string& path, const std::string& agent = "") {
    const engine::WebAnswer answer =
        server.Answer({"GET", TestServer::kAddress + path, {{"User-Agent", agent}}, {}});
    // A page that is not served gives its error text instead of a body, so a test can compare
    // either with one call.
    return answer.status == 200 ? answer.body : answer.error;
  }

  // As the game sends it after a run that began with this answer.
  static Json ResultOf(int32_t dungeon, const Json& start, const Json& more = Json::object()) {
    Json body = {{"dungeon_id", dungeon}, {"dungeon_start_uuid", start["dungeon_start_uuid"]}};
    // Fields in more replace those of the same name, so a test can also report a wrong dungeon or
    // start.
    body.update(more);
    return body;
  }
  Json Clear(int32_t dungeon, const Json& more = Json::object()) {
    // The start is an argument of the result, so it is finished before the result is sent.
    return game("game/result",
                ResultOf(dungeon, game("game/start", {{"dungeon_id", dungeon}}), more));
  }

  // Declared before the caller, which keeps a reference to it.
  TestServer server;
  Caller game{server};
};
