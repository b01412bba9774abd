#include <benchmark/benchmark.h>

#include "engine/frame/Frame.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

class Busy : public Component {
 public:
  int value = 1;
  void OnFrame() override {}
};

// 5,000 shown objects with one empty frame step each: under 0.3 ms.
void FrameOf5000Objects(benchmark::State& state) {
  SceneObject* root = SceneObject::Create("Root");
  for (int i = 0; i < 5000; ++i) SceneObject::Create("Object", root)->Add<Busy>();
  for (auto _ : state) Frame::Run(0.016);
  Scenes::Clear();
}
BENCHMARK(FrameOf5000Objects)->Unit(benchmark::kMillisecond);

// Testing a handle and reading through it: at most twice the time of a raw pointer.
template <class Pointer>
void ReadThrough(benchmark::State& state) {
  SceneObject* root = SceneObject::Create("Root");
  std::vector<Pointer> pointers;
  for (int i = 0; i < 1000; ++i) pointers.push_back(&root->Add<Busy>());
  for (auto _ : state) {
    int sum = 0;
    for (Pointer& pointer : pointers) {
      if (pointer) sum += pointer->value;
    }
    benchmark::DoNotOptimize(sum);
  }
  state.SetItemsProcessed(state.iterations() * 1000);
  Scenes::Clear();
}
BENCHMARK(ReadThrough<Busy*>);
BENCHMARK(ReadThrough<Ref<Busy>>);

}  // namespace
