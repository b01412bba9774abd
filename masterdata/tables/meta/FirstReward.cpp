/*
 * Picks one thing to stand for a whole reward. The public offer methods do nothing once info_ is
 * set; until then, the first offer that qualifies fills it through Show. The order of the calls is
 * therefore the order of preference. Offers that do not qualify leave info_ empty for the next
 * one.
 */
#include "masterdata/tables/meta/FirstReward.h"

#include "engine/ui/Atlas.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/IconAtlases.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace Master {

void FirstReward::Show(std::string itemName, std::string spriteName, int32_t shown) {
  // The atlas is looked up before spriteName is moved away. It may be null, and the text is kept
  // all the same.
  engine::Atlas* atlas = Port<IconAtlases>::Get().Find(spriteName);
  info_ = {std::move(itemName), atlas, std::move(spriteName), "", shown};
}

void FirstReward::Offer(const char* messageCode, std::string_view spriteName, int32_t amount) {
  // Zero and negative amounts are passed over: with 0 emerald and 50 gold, the gold is shown.
  if (info_ || amount < 1) return;
  Show(StringManager::T(messageCode, {amount}), std::string(spriteName), amount);
}

void FirstReward::OfferAmounts(int32_t emerald, int32_t gold, int32_t scale) {
  Offer("System:PRESENT_EMERALD", "mc_item_emerald", emerald);
  Offer("System:PRESENT_GOLD", "mc_item_gold", gold);
  Offer("System:PRESENT_SCALE", "mc_item_scale01", scale);
}

std::shared_ptr<StackItemTemplate> FirstReward::OfferStackItem(int32_t id, int32_t num) {
  if (info_) return nullptr;
  auto row = PresentCommand::FindStackItem(id);
  // An unknown item leaves info_ empty, so a later offer can still take the place.
  if (!row) return nullptr;
  Show(StringManager::T("System:PRESENT_STACK_ITEM", {pqMasterDataPatch::pqNameOrBase(*row), num}),
       "mc_stack_item" + std::to_string(id), num);
  return row;
}

std::string FirstReward::NameWithGrade(const VornTemplate& vorn) {
  return vorn.RarityString() + " " + pqMasterDataPatch::pqNameOrBase(vorn);
}

void FirstReward::OfferVorn(int32_t cardId, int32_t num, int32_t shown) {
  if (info_) return;
  const auto row = VornTemplate::Dict.Find(cardId);
  if (!row) return;
  const std::string name = NameWithGrade(*row);
  Show(StringManager::T("System:PRESENT_VORN", {name, num}), "vorn_icon_" + std::to_string(cardId),
       shown);
  // This must follow Show, which creates info_ and sets the back sprite to an empty name.
  info_->backSpriteName = TavrolinUtil::GetVornBackSpriteName(*row);
}

void FirstReward::OfferArmament(const ArmamentTemplate& row, const std::string& name, int32_t num,
                                int32_t shown) {
  if (info_) return;
  // A named value, because the format call below takes its address. Id 7 gives "arm0007".
  const engine::Value id = row.Id;
  Show(StringManager::T("System:PRESENT_ARMAMENT", {name, num}),
       CompositeFormat("arm{0:D4}", {&id, 1}), shown);
  // An armament without an atlas keeps its text but loses its sprite name; the other offers keep
  // theirs.
  if (!info_->atlas) info_->spriteName.clear();
}

}  // namespace Master
