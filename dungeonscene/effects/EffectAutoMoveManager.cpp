/*
 * Shows the way ahead as a row of markers that fade one after another. The manager keeps the
 * markers in a pool and hands out those that are inactive; each EffectAutoMove fades by the clock
 * and deactivates its own object, which is what returns it to the pool. Add clears the last way
 * before it lays out a new one.
 */
#include "dungeonscene/effects/EffectAutoMoveManager.h"

#include <algorithm>

#include "dungeonscene/map/MapUnits.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widget.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kFirstMarkers = 10;
constexpr float kMarkerAlpha = 0.3f;

}  // namespace

EffectAutoMoveManager* EffectAutoMoveManager::Instance() {
  return engine::Scenes::FindFirst<EffectAutoMoveManager>();
}

void EffectAutoMoveManager::OnStart() { CreatePoolList(); }

void EffectAutoMoveManager::CreatePoolList() {
  // Destroyed markers leave empty references behind. They must go before the pool is walked, since
  // GetNewObject and AllDisable use each entry without a test.
  std::erase_if(poolObject, [](const auto& marker) { return !marker; });
  while (poolObject.size() < kFirstMarkers) AddMarker();
}

engine::SceneObject& EffectAutoMoveManager::AddMarker() {
  engine::SceneObject& marker =
      parts::Place(*effectPrefab, *showPanelObject, {}, parts::kPlainSize);
  marker.SetActive(false);
  poolObject.push_back(&marker);
  return marker;
}

// The pool has no upper limit: when all markers are in use, a way of 14 cells makes it grow from
// 10 to 14.
engine::SceneObject& EffectAutoMoveManager::GetNewObject() {
  for (const auto& marker : poolObject) {
    if (!marker->IsActive()) return *marker;
  }
  return AddMarker();
}

void EffectAutoMoveManager::AllDisable() {
  CreatePoolList();
  for (const auto& marker : poolObject) marker->SetActive(false);
}

void EffectAutoMoveManager::Add(const std::vector<RogueLib::POINT>& poslist) {
  AllDisable();
  float delay = 0;
  for (const RogueLib::POINT& cell : poslist) {
    engine::SceneObject& marker = GetNewObject();
    marker.SetLocalPosition(PlaceOfCell(cell));
    // Play activates the marker at once, so the next GetNewObject cannot return it again. The
    // delays run 0, 0.2, 0.4 and so on, one TIMECOUNT per cell.
    marker.GetOrAdd<EffectAutoMove>().Play(delay);
    delay += EffectAutoMove::TIMECOUNT;
  }
}

void EffectAutoMove::Play(float seconds) {
  fadeStartTime_ = engine::Clock::Time() + seconds;
  Owner().SetActive(true);
  // A reused marker still has the zero alpha of its last fade; this sets the right one without
  // waiting for a frame.
  OnFrame();
}

void EffectAutoMove::OnFrame() {
  // Before the start time this is above 1 and is clamped to full strength. Halfway through the
  // fade, at 0.1 second, it is 0.5 and the alpha 0.15.
  const float left = 1 - (engine::Clock::Time() - fadeStartTime_) / TIMECOUNT;
  Owner().GetOrAdd<engine::Widget>().SetAlpha(kMarkerAlpha * std::clamp(left, 0.0f, 1.0f));
  if (left <= 0) Owner().SetActive(false);
}

void EffectAutoMoveManager::Register() {
  engine::Registry::Class<EffectAutoMove, engine::Component>("EffectAutoMove");
  engine::Registry::Class<EffectAutoMoveManager, engine::Component>("EffectAutoMoveManager")
      .Fields<&EffectAutoMoveManager::effectPrefab, &EffectAutoMoveManager::showPanelObject>()
      .Operations<&EffectAutoMoveManager::AllDisable>();
}
