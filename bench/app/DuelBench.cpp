// A duel of five against five on screen, in the whole game.

#include <algorithm>

#include <benchmark/benchmark.h>

#include "Visitor.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/draw/ImageRenderer.h"
#include "engine/screen/Canvas.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"

namespace in_a_duel {

using at_home::Duration;
using at_home::Stopwatch;

PVPManager& Scene() { return *engine::Ref(PVPManager::GetPVPInstance()); }

void EnterDuel(at_home::Visitor& visitor) {
  Records<MonsterVorn> fighters = UserData::Instance().Vorns;
  std::erase_if(fighters,
                [](const auto& vorn) { return !vorn->PvpSkill || vorn->Template->Unuse; });
  const auto duel = std::make_shared<PvpHistory>();
  duel->Data = {.StageId = 9101, .MaxTurn = 30, .Seed = "7"};
  for (const auto first : {fighters.begin(), fighters.begin() + 5}) {
    duel->Data.Users.push_back({.Name = "Rival", .Vorns = {first, first + 5}});
  }
  PVPManagerParam::Instance().StartDuel(PVPManagerParamMode::PVPreplay, duel);
  SceneChanger::Instance()->ChangeScene(scenes::kBattle).Subscribe();
  visitor.Play([] { return at_home::StandsIn(scenes::kBattle) && Scene().is_play_game; });
}

// Under 2 ms before drawing, under 10 ms more to paint it without a graphics card, and none over
// 50 ms. The frames are those of a battle's first 40 seconds.
void FrameOfADuel(benchmark::State& state) {
  at_home::Visitor visitor;
  EnterDuel(visitor);
  engine::DrawList drawn;
  engine::ImageRenderer renderer;
  Duration painting{}, longest{};
  for (auto _ : state) {
    const auto start = Stopwatch::now();
    engine::Frame::Run(at_home::kFrame);
    engine::Canvas::Update();
    engine::Canvas::Draw(drawn);
    const auto listed = Stopwatch::now();
    renderer.Draw(drawn, {0, 0, 0, 255});
    painting += Stopwatch::now() - listed;
    longest = std::max<Duration>(longest, listed - start);
    state.SetIterationTime(Duration(listed - start).count());
  }
  state.counters["painting_ms"] = 1000 * painting.count() / double(state.iterations());
  state.counters["longest_ms"] = 1000 * longest.count();
}
BENCHMARK(FrameOfADuel)->UseManualTime()->Iterations(1200)->Unit(benchmark::kMillisecond);

// Set-up and all turns, unseen. It happens within one frame behind the cover: under 16 ms.
void TheBattleAhead(benchmark::State& state) {
  at_home::Visitor visitor;
  EnterDuel(visitor);
  for (auto _ : state) Scene().FightAhead();
  state.counters["turns"] = Scene().outcome.turn + 1;
}
BENCHMARK(TheBattleAhead)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace in_a_duel
