/*
 * Finds what represents a server reward by offering its parts to a FirstReward: emerald, gold,
 * scale, stack items, vorns, then armaments.
 */
#include "masterdata/tables/meta/PresentAction.h"

#include "engine/system/Log.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/FirstReward.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"

namespace Master {

std::optional<PresentAction::DisplayInfo> PresentAction::GetDisplayInfo() const {
  FirstReward first;
  first.OfferAmounts(Emerald, Gold, Scale);
  for (const StackItemInfo& item : StackItems) {
    // A row comes back just for the item that was chosen, so at most one line is logged for a
    // reward.
    if (const auto row = first.OfferStackItem(item.Id, item.Num)) {
      engine::Log::Write("SIN: " + pqMasterDataPatch::pqName(*row));
    }
  }
  // One picture stands for one card here, however many there are; the text says how many.
  for (const VornInfo& vorn : Cards) first.OfferVorn(vorn.CardId, vorn.Num, 1);
  for (const ArmamentInfo& armament : Arms) {
    const auto row = ArmamentTemplate::Dict.Find(armament.ArmId);
    // An armament without a row is passed over. The text takes the row's own Name, where
    // PresentCommand asks pqMasterDataPatch.
    if (row) first.OfferArmament(*row, row->Name, armament.Num, 1);
  }
  return first.Shown();
}

}  // namespace Master
