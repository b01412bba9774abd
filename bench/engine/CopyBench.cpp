#include <benchmark/benchmark.h>

#include "engine/layout/Copy.h"
#include "engine/layout/Layout.h"
#include "engine/motion/Motion.h"
#include "engine/object/BaseClasses.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

// A row of a list as screens have them: 50 objects with a widget each, ten of them with a tween
// that tells a neighbour of its end. Copying it: under 50 µs.
void CopyTemplate(benchmark::State& state) {
  RegisterBaseClasses();
  RegisterMotion();
  if (!Registry::Find("Sprite")) RegisterWidgets();
  std::string text = "object Row\n  object Atlas\n    Atlas\n";
  for (int i = 0; i < 48; ++i) {
    text += "  object Sprite(" + std::to_string(i) +
            ")\n    Sprite\n      spriteName: frame\n      atlas: Atlas\n      depth: 3\n";
    if (i % 5 == 0) {
      text += "    AlphaTween\n      finished -> Restart on Sprite(0)\n";
    }
  }
  SceneObject* row = Layout::Read(text, "row", nullptr)[0];
  SceneObject* list = SceneObject::Create("List", nullptr, state.range(0));
  while (state.KeepRunningBatch(100)) {
    for (int i = 0; i < 100; ++i) Copy(*row, list);
    state.PauseTiming();
    list->DestroyNow();
    Scenes::Clear();
    list = SceneObject::Create("List", nullptr, state.range(0));
    state.ResumeTiming();
  }
  Scenes::Clear();
  row->DestroyNow();
}
BENCHMARK(CopyTemplate)->ArgName("shown")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
