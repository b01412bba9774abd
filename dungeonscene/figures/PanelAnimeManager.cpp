/*
 * Plays the position tweens of a panel and its doors and buttons, staggered by a delay.
 */
#include "dungeonscene/figures/PanelAnimeManager.h"

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"

void PanelAnimeManager::PlayTween(bool forward) {
  for (const auto& part : {MainPanel, LeftDoor, RightDoor, LeftButton, RightButton}) {
    auto& tween = part->GetOrAdd<engine::PositionTween>();
    // Forward, the panel starts at once and the others 0.3 s later; backward, the others start and
    // the panel waits.
    const bool goesFirst = (part == MainPanel) == forward;
    tween.delay = goesFirst ? 0 : 0.3f;
    tween.Play(forward);
  }
}

void PanelAnimeManager::Register() {
  using Self = PanelAnimeManager;
  engine::Registry::Class<Self, engine::Component>("PanelAnimeManager")
      .Fields<&Self::MainPanel, &Self::LeftDoor, &Self::RightDoor, &Self::LeftButton,
              &Self::RightButton>()
      .Operations<&Self::PlayTween>();
}
