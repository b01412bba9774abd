/*
 * Offers the click's sound to the manager as a fallback, which any sound requested before the
 * manager's next frame displaces.
 */
#include "services/sound/ButtonSound.h"

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "services/sound/SoundManager.h"

void ButtonSound::OnClick() {
  const auto* button = Owner().Get<engine::Button>();
  // Without a button the click still sounds; a disabled button is silent.
  if (!button || button->IsEnabled()) SoundManager::PlayUnlessOther(sound);
}

void ButtonSound::Register() {
  engine::Registry::Class<ButtonSound, engine::Component>("ButtonSound")
      .Fields<&ButtonSound::sound>();
}
