// Calls of a player with 1,000 vorns, from the request's text to the answer's. The disk is what the
// time has beyond the processor's.

#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

#include "foundation/random/Guid.h"
#include "tools/gameserver/LocalServer.h"
#include "tools/gameserver/world/Account.h"

namespace {

// Fills an account directly in the server, then logs in as its device, so that later calls go
// through the same door as a player's.
class Collector {
 public:
  Collector() {
    server_.WithAccount("bench", [](gameserver::Account& me) {
      me.Scale = 900'000'000;
      // The pairs repeat after 20: i = 23 makes 11004 with 4, as i = 3 does.
      for (int i = 0; i < 995; ++i) me.Adopt(gameserver::MakeVorn(11001 + i % 10, 1 + i % 20));
    });
    // cookie_ is still empty during this call. The session is taken from the last header of the
    // answer, so that header must stay last.
    cookie_ = Call("login", {{"device_id", "bench"}}).headers.back().second;
  }
  ~Collector() { std::filesystem::remove_all(folder_); }

  engine::WebAnswer Call(const std::string& name, Json body) {
    // A fresh id for each call, since the benchmarks send the same body again and again.
    body["transaction_uuid"] = NewGuid();
    return server_.Answer({"POST", "https://game/api/" + name, {{"Cookie", cookie_}}, body.dump()});
  }

 private:
  // Must stay above server_, which is built with it. The process id keeps simultaneous runs apart.
  engine::Path folder_ =
      std::filesystem::temp_directory_path() / ("tavrolin-bench-" + std::to_string(getpid()));
  LocalServer server_{"https://game/", engine::Files::ProgramFolder() / "store", folder_};
  std::string cookie_;
};

void Answer(benchmark::State& state, const char* name, const char* bodyText) {
  Collector player;
  const Json body = ReadJson(bodyText);
  for (auto _ : state) {
    if (player.Call(name, body).body.starts_with("{\"error\"")) state.SkipWithError("refused");
  }
}

BENCHMARK_CAPTURE(Answer, GetAll, "user/get_all", "{}")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Answer, UpdateAll, "user/update_all", "{}")->Unit(benchmark::kMillisecond);
// A fixed count gives each run the same number of calls on one player, however fast the machine
// is.
BENCHMARK_CAPTURE(Answer, StartRun, "game/start", R"({"dungeon_id": 6})")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(200);
BENCHMARK_CAPTURE(Answer, DrawTen, "lot/draw", R"({"kind": "NORMAL", "num": 10})")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(200);

}  // namespace
