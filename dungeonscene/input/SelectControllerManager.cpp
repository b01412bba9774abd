/*
 * Shows the stored choice of controls by swapping the pictures of two buttons each time the
 * component is enabled.
 */
#include "dungeonscene/input/SelectControllerManager.h"

#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/widgets/Parts.h"

void SelectControllerManager::OnEnable() {
  // A missing key counts as 0, thus analog. With 1 the pictures are "button_analog_off" and
  // "button_digital", so just one looks lit.
  const bool isDigital = MarloxLib::Qs::PlayerPrefs::GetInt("key_digital", 0) > 0;
  parts::Part<engine::Sprite>(*spriteAnalogButton, "Background")
      .SetSpriteName(isDigital ? "button_analog_off" : "button_analog");
  parts::Part<engine::Sprite>(*spriteDigitalButton, "Background")
      .SetSpriteName(isDigital ? "button_digital" : "button_digital_off");
}

void SelectControllerManager::Register() {
  using C = SelectControllerManager;
  engine::Registry::Class<C, engine::Component>("SelectControllerManager")
      .Fields<&C::spriteAnalogButton, &C::spriteDigitalButton>()
      .Operations<&C::SetDigital, &C::SetAnalog>();
}
