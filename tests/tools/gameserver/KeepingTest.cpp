// What is confirmed is kept, once, whatever happens to the server.

#include <chrono>
#include <csignal>

#include <sys/wait.h>
#include <unistd.h>

#include "tests/tools/gameserver/ServerTest.h"
#include "tools/gameserver/store/Database.h"

namespace {

class Keeping : public ServerTest {
 protected:
  // A draw pays from the profile and adds to the vorns: half of one would show.
  static Json DrawBody(const std::string& uuid) {
    return {{"kind", "NORMAL"}, {"num", 1}, {"transaction_uuid", uuid}};
  }
  void GiveScale() {
    server.Change([](Account& me) { me.Scale = kScale; });
  }
  int32_t WholeDraws() {
    const Json all = Caller(server).All();
    const auto drawn = int32_t(all["vorns"].size()) - 5;
    EXPECT_EQ(all["scale"], kScale - 20 * drawn);
    return drawn;
  }

  // A process with a server of its own, which ends with the number that `work` returns.
  pid_t Fork(const std::function<int(Caller&)>& work) {
    server.Restart();  // an open database must not be inherited
    const pid_t child = fork();
    if (child != 0) return child;
    Caller own(server);
    _exit(work(own));
  }

  static constexpr int32_t kScale = 1'000'000;
};

TEST_F(Keeping, ARepeatedCallGetsItsFirstAnswerAndPaysOnce) {
  GiveScale();
  const Json first = game("lot/draw", DrawBody("a"));
  game("lot/draw", DrawBody("b"));
  server.Restart();
  EXPECT_EQ(game.Call("lot/draw", DrawBody("a"))["error"], "require_relogin");
  game.Login();
  EXPECT_EQ(game("lot/draw", DrawBody("a")), first);
  EXPECT_EQ(WholeDraws(), 2);

  // It is nobody else's answer.
  EXPECT_EQ(Caller::Objection(Caller(server, "other").Call("lot/draw", DrawBody("a"))),
            "refused_no_scale");
}

TEST_F(Keeping, AKilledServerHasEveryConfirmedCallAndNoHalfOne) {
  GiveScale();
  int32_t draws = 0;
  for (const int microseconds : {0, 700, 1900, 4300}) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = Fork([&](Caller& own) {
      for (int32_t i = draws;; ++i) {
        if (own.Call("lot/draw", DrawBody(std::to_string(i))).contains("error")) return 1;
        if (write(ends[1], "+", 1) != 1) return 1;
      }
    });
    close(ends[1]);
    char sign = 0;
    ASSERT_EQ(read(ends[0], &sign, 1), 1);
    usleep(useconds_t(microseconds));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    int32_t confirmed = draws + 1;
    while (read(ends[0], &sign, 1) == 1) ++confirmed;
    close(ends[0]);

    // The game asks again for the one that it has not heard of, which may or may not have been
    // done.
    EXPECT_GE(WholeDraws(), confirmed);
    Caller{server}("lot/draw", DrawBody(std::to_string(confirmed)));
    draws = WholeDraws();
    EXPECT_EQ(draws, confirmed + 1);
  }
}

// Its log would be read again with a backup that is copied over the file.
TEST_F(Keeping, TheAccountsAreWholeInTheirOneFile) {
  GiveScale();
  game("lot/draw", DrawBody("a"));
  EXPECT_EQ(engine::Files::Size(TestServer::Folder() / "accounts.sqlite-wal"), 0);
}

TEST_F(Keeping, NoCallWaitsForSomebodyWhoReads) {
  GiveScale();
  gameserver::Database backup(TestServer::Folder() / "accounts.sqlite");
  backup.Run("BEGIN");
  backup.Run("SELECT id FROM accounts");
  const auto start = std::chrono::steady_clock::now();
  game("lot/draw", DrawBody("a"));
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

TEST_F(Keeping, TwoGamesAtOnceLoseNothing) {
  constexpr int kCalls = 30;
  // Both also make the database and the account.
  const auto play = [](Caller& own) {
    // Forked processes would draw the same ids, and their calls would count as repetitions.
    const std::string name = std::to_string(getpid()) + "-";
    int failures = own.Login().contains("error");
    for (int i = 0; i < kCalls; ++i)
      failures +=
          own.Call("user/add", {{"gold", 1}, {"transaction_uuid", name + std::to_string(i)}})
              .contains("error");
    return failures;
  };
  for (const pid_t child : {Fork(play), Fork(play)}) {
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
  }
  EXPECT_EQ(game.All()["gold"], 3000 + 2 * kCalls);
}

TEST_F(Keeping, LeavesAloneWhatItCannotRead) {
  game.Login();
  gameserver::Database database(TestServer::Folder() / "accounts.sqlite");
  database.Run("UPDATE accounts SET profile = '{'");
  EXPECT_EQ(game.Login()["error"], "consistency");
  EXPECT_EQ(database.Text("SELECT profile FROM accounts"), "{");

  database.Run("PRAGMA user_version = 99");
  server.Restart();
  EXPECT_THAT(game.Login()["message"], testing::HasSubstr("newer game server"));
}

// A card that leaves the tables may come back.
TEST_F(Keeping, AVornWithoutItsCardStaysWhatItWas) {
  const int64_t vorn = GiveVorn(16061, 70);
  const auto record = [&] {
    Json found;
    server.Change([&](Account& me) { found = me.vorns.AsJson(vorn - 1).at(0); });
    return found;
  };
  Json before = record();
  server.Change([&](Account& me) {
    auto& cards = Master::VornTemplate::Dict;
    auto rows = cards.All();
    rows.erase(16061);
    cards = Master::RowDict<int32_t, Master::VornTemplate>(std::move(rows));
    gameserver::GiveExp(*me.OwnVorn(vorn), 1000);
    me.Grant(gameserver::Reward().AddCard(16061));  // which nobody can have now
    me.Run = gameserver::DungeonRun{.DungeonId = 1, .Uuid = "run", .Drops = {{16061, 1}}};
  });
  const Json drops = {{{"enemy_id", 16061}, {"level", 1}}};
  const Json report = {{"dungeon_id", 1}, {"dungeon_start_uuid", "run"}, {"drop_vorns", drops}};
  EXPECT_EQ(game("game/result", report)["vorns"], Json::array());
  game("vorns/protect", {{"id", vorn}, {"value", true}});
  before["protected"] = true;
  EXPECT_EQ(record(), before);
  EXPECT_EQ(server.Profile().LastVornId, vorn);
}

TEST_F(Keeping, AnAccountMovesOnceWithinADay) {
  server.PrepareVeteran();
  Caller tablet(server, "tablet");
  const Json former = tablet.Login()["id"];
  const Json late = game("user_moving/create")["moving_code"];
  server.PassTime(DateTime::kTicksPerDay);
  EXPECT_EQ(tablet.Call("user_moving/execute", {{"moving_code", late}})["result"], "unknown");

  const Json code = game("user_moving/create")["moving_code"];
  const Json move = {{"moving_code", code}, {"transaction_uuid", "move"}};
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(tablet("user_moving/execute", move)["tutorial_status"]["tutorial_no"], 99);
  }
  // Both games show an account that is no longer their device's.
  for (Caller* stale : {&game, &tablet})
    EXPECT_EQ(stale->Call("user/get_all")["error"], "require_relogin");
  tablet.Login();
  EXPECT_EQ(tablet.All()["name"], "Mira");
  EXPECT_EQ(game.Login()["result"], "create");
  EXPECT_EQ(game.Call("user_moving/execute", {{"moving_code", code}})["result"], "unknown");
  server.Change([&](Account& me) { EXPECT_TRUE(me.world.Find(former)); });
}

}  // namespace
