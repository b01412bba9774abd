/*
 * Looks up the clear mark of one difficulty whenever the object is enabled, and at the start
 * disables the button of difficulty 1.
 */
#include "dungeonscene/hud/indicators/CheckClearDungeon.h"

#include <string>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/store/PlayerPrefs.h"

void CheckClearDungeon::OnEnable() {
  using MarloxLib::Qs::PlayerPrefs;
  // Dungeon 12 at difficulty 2 is kept as "dungeon12-2"; a missing entry counts as not cleared.
  const std::string key = "dungeon" + std::to_string(PlayerPrefs::GetInt("dungeon_no", 0)) + "-" +
                          std::to_string(difficulty);
  objectClear->SetActive(PlayerPrefs::GetInt(key, 0) > 0);
}

void CheckClearDungeon::OnStart() {
  auto* button = Owner().Get<engine::Button>();
  if (button && difficulty == 1) button->SetEnabled(false);
}

void CheckClearDungeon::Register() {
  using C = CheckClearDungeon;
  engine::Registry::Class<C, engine::Component>("CheckClearDungeon")
      .Fields<&C::difficulty, &C::objectClear>();
}
