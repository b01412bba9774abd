/*
 * Lists the vorns of the run, each with a picture for its rarity and a plus sign if any of its
 * three bonuses raises their sum above 0, and reports every filling as an event.
 */
#include "dungeonscene/bag/lists/VornListManager.h"

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "services/offers/FiveRocks.h"
#include "services/widgets/Parts.h"

void VornListManager::Fill() {
  FiveRocks::TrackEvent("button", "open_getvornlist", "", "", 1);
  int index = 0;
  for (const auto& vorn : run::Player().getVorns) {
    engine::SceneObject& cell = AddCell(index++, "SpriteVornBase");
    // The rarity is the thousands digit: 12345 gives 2. Two rarities share a picture, so 1 and 2
    // show "r1", 3 and 4 show "r2".
    const int rarity = vorn.EnemyId / 1000 % 10;
    parts::ShowIcon(parts::Part<engine::Sprite>(cell),
                    "mc_item_vorn_r" + std::to_string((rarity + 1) / 2));
    parts::Child(cell, "Sprite(Plus)")
        .SetActive(vorn.PlusHp + vorn.PlusAttack + vorn.PlusDefense > 0);
  }
}

void VornListManager::Register() {
  engine::Registry::Class<VornListManager, FindsList>("VornListManager");
}
