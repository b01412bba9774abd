/*
 * Shows a count as a row of lit cells, and sounds when it rises. OnStart copies the template cell
 * twelve times and then hides it; before that SetGauge returns without doing anything. The lit
 * cells share the style of the whole count, so the row changes its look together when a step is
 * reached.
 */
#include "partybattle/scene/tower/AssistGaugeManager.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// From so many cells on: the number of the style, and the sound of getting there.
struct GaugeStep {
  int cells;
  int style;
  std::string_view sound;
};
// Must run from high to low, because ShowStyle takes the first step that fits: 6 misses 8, meets 5
// and gives style 4. A count of 0 meets none.
constexpr GaugeStep kGaugeSteps[] = {
    {8, 5, "combo5"}, {5, 4, "combo3"}, {3, 3, "combo1"}, {1, 2, ""}};

constexpr float kCellPitch = 40;

}  // namespace

void AssistGaugeManager::OnStart() {
  if (!objGaugeBase) return;
  for (int i = 0; i < kCells; ++i) {
    objGauge.emplace_back(&parts::Place(*objGaugeBase, Owner(), {kCellPitch * float(i), 0, 0}));
  }
  objGaugeBase->SetActive(false);
}

void AssistGaugeManager::ShowStyle(const engine::SceneObject& cell, int point) {
  const auto* reached =
      std::ranges::find_if(kGaugeSteps, [&](const GaugeStep& step) { return point >= step.cells; });
  for (const GaugeStep& step : kGaugeSteps) {
    engine::SceneObject* style = cell.Find("Sprite(On):" + std::to_string(step.style));
    // When no step is reached, `reached` is the end of the table and equals none of the addresses,
    // so the styles all go dark.
    if (style) style->SetActive(&step == reached);
  }
}

void AssistGaugeManager::SetGauge(int point, bool silent) {
  if (objGauge.empty() || point == gauge_point) return;
  // The stored count starts at -1, so the first call passes even with 0, and counts as a rise.
  const bool hasRisen = point > std::exchange(gauge_point, point);
  if (hasRisen && !silent) {
    SoundManager::PlaySE("dropVorn");
    for (const GaugeStep& step : kGaugeSteps) {
      // Sounds when the count lands on a step exactly; a leap from 4 to 6 passes 5 without its
      // sound.
      if (step.cells == point && !step.sound.empty()) SoundManager::PlaySE(step.sound);
    }
  }
  for (int i = 0; i < kCells; ++i) {
    const engine::SceneObject& cell = *objGauge[size_t(i)];
    ShowStyle(cell, i < point ? point : 0);
    auto* pop = cell.Get<engine::ScaleTween>();
    // Only the topmost lit cell pops: from 2 to 4 that is the one at index 3.
    if (pop && hasRisen && i + 1 == point) pop->Restart();
  }
}

void AssistGaugeManager::Register() {
  using C = AssistGaugeManager;
  engine::Registry::Class<C, engine::Component>("AssistGaugeManager")
      .Fields<&C::objGaugeBase, &C::gagugeNum>()
      .Operations<&C::SetGauge>();
}
