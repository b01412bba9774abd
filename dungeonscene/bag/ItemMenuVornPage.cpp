/*
 * Fills the party page of the bag: the vorns with picture, name, kind and gauge, then the
 * armaments in use and the team's elemental values. ItemMenuManager::OpenItemMenu calls
 * updateVornData at each drawing. DrawVorn starts with getEnemyNoEquip, which copies the slot's
 * card, cost and property into the arrays, and picks the kind's icon from that copy. A tap on a
 * vorn leads to OpenVornStatus, which keeps the opened window in detail_ for CloseItemDialog.
 */
#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeon/player/records/VORN.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/Port.h"
#include "foundation/text/Text.h"
#include "services/icons/VornIconManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void ItemMenuManager::updateVornData() {
  for (size_t index = 0; index < vornObject.size(); ++index) DrawVorn(index);
  if (armPanel) DrawArmaments();
}

// Slots count from 1 here and from 0 in the arrays, so vorn_no 2 fills index 1. An empty slot
// clears its entries and gives 0; a number out of range gives 0 and changes nothing.
int ItemMenuManager::getEnemyNoEquip(int vorn_no) {
  if (vorn_no < 1 || vorn_no > std::ssize(vornCardID)) return 0;
  const auto* slot = Hud::VornSlot(vorn_no - 1);
  vornCardID[vorn_no - 1] = slot ? slot->vorn->CardId : 0;
  vornCost[vorn_no - 1] = slot ? slot->vorn->Cost() : 0;
  vornProperty[vorn_no - 1] = slot ? slot->vorn->Property() : "";
  return slot ? slot->vorn->EnemyNo() : 0;
}

std::string ItemMenuManager::getVornKindName(std::string_view property) {
  return VornIconManager::GetVornBaseName(property);
}

void ItemMenuManager::DrawVorn(size_t index) {
  getEnemyNoEquip(int(index) + 1);
  const auto* slot = Hud::VornSlot(int(index));
  vornObject[index]->SetActive(slot != nullptr);
  if (!slot) return;
  // For each filled slot spriteMonster, spriteVorn and gaugeObject need an entry at the same index
  // as vornObject, or at() throws.
  engine::Sprite& picture = *spriteMonster.at(index);
  Hud::ShowVorn(picture, parts::Part<engine::Sprite>(picture.Owner(), "Sprite(Back)"), *slot->vorn);
  parts::Part<engine::Label>(*vornObject[index], "Label(Name)").SetText(slot->vorn->Name());
  spriteVorn.at(index)->SetSpriteName(getVornKindName(vornProperty[index]));
  gaugeObject.at(index)->SetValue(Hud::BurstShare(slot->burstPoint, *slot));
}

void ItemMenuManager::DrawArmaments() {
  const UserArmament& arms = UserData::Instance().UserArms;
  const UserArmament::Set set = arms.GetCurrentArmamentSet();
  for (size_t i = 0; i < armIcons.size(); ++i) {
    // Icons beyond the end of the set are treated like empty places: no picture, and a dash for
    // the name.
    const Armament* armament = i < set.size() ? set[i].get() : nullptr;
    auto& picture = parts::Part<engine::Sprite>(*armIcons[i], "Icon");
    picture.Owner().SetActive(armament && Hud::ShowArmament(picture, *armament));
    parts::Part<engine::Label>(*armIcons[i], "Label(Name)")
        .SetText(armament ? armament->GetNameWithLevel() : "—");
  }
  // Sets are numbered from 0, so the first one reads "No.1".
  labelArmamentSetNo->SetText("No." + std::to_string(arms.CurrentEquipArmSet + 1));
  const auto team = Master::PlayerElementInfo::Create();
  for (int element = 0; element < std::ssize(labelElementalDamage); ++element) {
    labelElementalDamage[element]->SetText(FloatText(team.Item(element)));
  }
}

void ItemMenuManager::OpenVornStatus() {
  const engine::Button* button = engine::Button::GetCurrent();
  const std::string_view name = button ? std::string_view(button->Owner().name) : "";
  if (name.size() < 2) return;
  // The slot is read from the last two characters of the button's name: one ending in "02" means
  // slot 2, at index 1.
  useVornNo = ToInt32(name.substr(name.size() - 2)).value_or(0);
  const auto* slot = Hud::VornSlot(useVornNo - 1);
  if (!slot) return;
  // The earlier window goes before detail_ is overwritten, as nothing else here would still refer
  // to it.
  CloseItemDialog();
  using View = HomeWindows::VornView;
  detail_ = Port<HomeWindows>::Get().OpenVornDetail(
      Owner(), slot->vorn, slot->bursted ? View::InRunBursted : View::InRun);
  SoundManager::PlaySE("button_on");
}

void ItemMenuManager::CloseItemDialog() {
  if (detail_) detail_->DestroyNow();
}
