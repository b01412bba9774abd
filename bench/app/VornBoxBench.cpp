// A box of 1,000 vorns in the whole game, without drawing: the longest frame of opening it and of
// sorting it, which are to stay below 50 ms, and of scrolling through it, below 16 ms.

#include <benchmark/benchmark.h>

#include "Visitor.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/ui/ScrollView.h"
#include "home/vorns/box/MonsterManager.h"

namespace at_home {
namespace {

void BoxOfAThousandVorns(benchmark::State& state) {
  Visitor visitor(1000);
  visitor.ToHome();
  engine::Frame::Run(kFrame, 60);
  HomeManager& home = *HomeManager::Instance();
  MonsterManager& box = *home._monsterManager;
  for (auto _ : state) {
    state.counters["open_ms"] = LongestFrame(20, [&](int frame) {
      if (frame > 0) return;
      home.OpenMonsterMenu();
      box.SetListMode(true);
    });
    state.counters["sort_ms"] = LongestFrame(int(SortKey::ABILITY_UP) + 1, [&](int key) {
      UserData::Instance().GetSortOption(box.GetSortMode())->SortKey = SortKey(key);
      box.UpdateMonsterList(true);
    });
    state.counters["scroll_ms"] = LongestFrame(200, [&](int) {
      box.scrollView->MoveBy({0, 130, 0});
    });
  }
}
BENCHMARK(BoxOfAThousandVorns)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace at_home
