#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/scene/Scenes.h"
#include "foundation/ports/ScriptHooks.h"
#include "scripting/host/RegisterScripting.h"
#include "scripting/host/ScriptMachine.h"

namespace {

const bool registered = (engine::RegisterEngine(), RegisterScripting(), true);

// What the game pays at its fixed points, of which a turn has hundreds: mostly nobody is there.
void CallHook(benchmark::State& state, const char* name) {
  auto& host = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
  host.DoExecute("Hooks = {} function Hooks.OnTurn(enemy, turn) return turn end", "bench.lua");
  host.IsUpdateReady = true;
  ScriptHooks& hooks = Port<ScriptHooks>::Get();
  for (auto _ : state) benchmark::DoNotOptimize(hooks.ExecuteSafe(name, {&host, 5}));
  engine::Scenes::Clear();
}
BENCHMARK_CAPTURE(CallHook, Present, "Hooks.OnTurn");
BENCHMARK_CAPTURE(CallHook, Missing, "Hooks.OnMove");

}  // namespace
