/*
 * Small helpers that turn the player's equipment into sprites and answer questions about the
 * current run. They keep no state: what concerns the run is read from run::Player and run::Map at
 * each call.
 */
#include "dungeonscene/hud/Parts.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"

namespace Hud {

bool ShowArmament(engine::Sprite& sprite, const Armament& armament) {
  // An ArmId of 27 gives "arm0027".
  const engine::Value id(armament.ArmId);
  return parts::ShowIcon(sprite, CompositeFormat("arm{0:D4}", {&id, 1}));
}

void ShowVorn(engine::Sprite& picture, engine::Sprite& back, const MonsterVorn& vorn) {
  parts::ShowIcon(picture, "vorn_icon_" + std::to_string(vorn.CardId));
  back.SetSpriteName(VornIconManager::GetVornBackSpriteName(vorn.Property(), vorn.Rarity()));
}

RogueLib::PLAYER::VORN* VornSlot(int index) {
  if (!RogueLib::PlayerManager::HasInstance()) return nullptr;
  auto& slots = run::Player().equippedVorns;
  if (index < 0 || index >= std::ssize(slots)) return nullptr;
  // A slot whose card has no positive CardId counts as empty. The pointer leads into the player's
  // own equippedVorns, not to a copy.
  return slots[index].vorn && slots[index].vorn->CardId > 0 ? &slots[index] : nullptr;
}

float BurstShare(int points, const RogueLib::PLAYER::VORN& slot) {
  // Not limited to 1: 30 points of 40 give 0.75, and 60 give 1.5.
  return slot.burstCost > 0 ? float(points) / slot.burstCost : 0;
}

std::shared_ptr<RogueLib::ItemData> ItemUnderfoot() {
  const RogueLib::POINT here = run::Player().position;
  return run::Map().getItemData(here.x, here.y);
}

bool IsOfType(const RogueLib::ItemData& item, std::string_view partOfFittingType) {
  // Any part of the text matches, and an empty part matches each item that has a row. An item
  // without one matches nothing.
  const auto row = item.ExcelData();
  return row && row->FittingType.find(partOfFittingType) != std::string::npos;
}

}  // namespace Hud
