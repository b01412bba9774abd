/*
 * Sets the news text and fits its scrolling to the label's width; the same text again does not
 * restart the run.
 */
#include "home/top/InformationManager.h"

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"

void InformationManager::SetLabelText(const std::string& text) {
  if (text == messageLabel->Text()) return;
  constexpr int kUnitsPerSecond = 40;
  messageLabel->SetText(text);
  // Measured after the text is set. A label 1200 wide goes 2000 units in 50 seconds; fractions of
  // a second are dropped.
  const int way = messageLabel->Width() + 800;
  const int seconds = way / kUnitsPerSecond;
  auto& tween = *messageLabel->Owner().Get<engine::PositionTween>();
  tween.to.x = float(-way);
  tween.duration = float(seconds);
  tween.Restart();
}

void InformationManager::Register() {
  engine::Registry::Class<InformationManager, engine::Component>("InformationManager")
      .Fields<&InformationManager::messageLabel>()
      .Operations<&InformationManager::SetLabelText>();
}
