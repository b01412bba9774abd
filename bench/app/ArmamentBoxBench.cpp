// A box of 1,000 armaments in the whole game, without drawing: the longest frame of opening it, of
// sorting it, of scrolling through it, and of opening the materials for a power-up.

#include <benchmark/benchmark.h>

#include "Visitor.h"
#include "account/Armament.h"
#include "account/UserData.h"
#include "home/armaments/box/ArmamentListManager.h"

namespace at_home {
namespace {

void FillArmamentBox(size_t count) {
  const auto& templates = Master::ArmamentTemplate::Dict.All();
  auto& owned = UserData::Instance().Armaments;
  for (size_t i = owned.size(); i < count; ++i) {
    Armament& arm = *owned.emplace_back(std::make_shared<Armament>());
    arm.Id = int64_t(i) + 1000;
    arm.ArmId = templates.nth(i * 7 % templates.size())->first;
    arm.Level = int32_t(i % 10);
  }
}

double LongestFrameOfOpening(const std::string& url) {
  return LongestFrame(20, [&](int frame) {
    if (frame == 0) WindowManager::PushFrame(url);
  });
}

void BoxOfAThousandArmaments(benchmark::State& state) {
  Visitor visitor;
  visitor.ToHome();
  engine::Frame::Run(kFrame, 60);
  FillArmamentBox(1000);
  HomeManager::Instance()->OpenArmamentMenu();
  engine::Frame::Run(kFrame, 20);
  for (auto _ : state) {
    state.counters["open_ms"] = LongestFrameOfOpening("ArmamentList?mode=view");
    const engine::Ref list = engine::Scenes::FindFirst<ArmamentListManager>();
    state.counters["sort_ms"] = LongestFrame(
        8, [&](int key) { list->SetSortOption({.SortKey = ArmamentSortKey(key)}, false); });
    state.counters["scroll_ms"] = LongestFrame(200, [&](int) {
      list->scrollView->MoveBy({0, 130, 0});
    });
    state.counters["materials_ms"] = LongestFrameOfOpening("ArmamentMergeList?baseid=1");
  }
}
BENCHMARK(BoxOfAThousandArmaments)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace at_home
