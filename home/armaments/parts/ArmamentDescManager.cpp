/*
 * Draws the panel of one armament: its texts, status icon and a frame for each slot. SetItem
 * stores the armament and marks the panel, and OnLateFrame draws it once, however often it was set
 * during the frame. The icon is handed the armament at once and keeps its own mark.
 */
#include "home/armaments/parts/ArmamentDescManager.h"

#include "account/Armament.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "masterdata/formats/StringManager.h"
#include "services/widgets/Parts.h"

namespace {

// By Ability::StatusInfo.
constexpr const char* kSlotFrames[] = {"", "frame_ability_base_small", "frame_ability_base_small",
                                       "frame_ability_native_small", "frame_ability_sealed_small"};
constexpr const char* kKeyHole = "Sprite(KeyHole)";

void AddKeyHole(engine::SceneObject& row, const engine::Sprite& background) {
  // The copy brings a sprite along, so only its looks and its name need setting.
  engine::SceneObject& hole = engine::Copy(background.Owner(), &row);
  hole.name = kKeyHole;
  hole.SetLocalScale({0.6f, 0.6f, 1});
  auto& sprite = *hole.Get<engine::Sprite>();
  sprite.SetSpriteName("keyhole");
  sprite.SetSize(24, 40);
  sprite.SetDepth(100);
}

void DrawSlot(engine::SceneObject& row, const Ability& slot) {
  parts::SetText(row.Get<engine::Label>(), slot.IsBlank()
                                               ? StringManager::T("System:ARMAMENT_EMPTY_SLOT")
                                               : slot.NameWithLevel());
  auto* background = Util::FindByName<engine::Sprite>(row, "Sprite(Background)");
  if (!background) return;
  // Status 3 gives "frame_ability_native_small"; the table must keep the order of the enum and
  // have an entry for each value.
  background->SetSpriteName(kSlotFrames[size_t(slot.Status)]);
  // Made once, at the first sealed slot in this row, and found by its name afterwards. The next
  // line hides it when the row shows another kind of slot.
  if (slot.IsSealed() && !row.Find(kKeyHole)) AddKeyHole(row, *background);
  parts::ShowNamed(row, kKeyHole, slot.IsSealed());
}

}  // namespace

void ArmamentDescManager::SetItem(armoury::Arm item) {
  // Compares pointers, not contents: the same record set again draws nothing.
  if (item == item_) return;
  dirty = true;
  if (icon) icon->SetItem(item);
  item_ = std::move(item);
}

void ArmamentDescManager::OnLateFrame() {
  if (!std::exchange(dirty, false)) return;
  parts::SetText(nameLabel, item_ ? item_->GetNameWithLevel() : "");
  parts::SetText(statusLabel, item_ ? item_->StatusStr() : "");
  if (item_ && statusIconSprite) statusIconSprite->SetSpriteName(item_->StatusIcon());

  const auto slots = item_ ? item_->AbilitiesWithEmpty() : std::array<Ability, 4>();
  for (size_t i = 0; i < abilityObjects.size(); ++i) {
    // Objects beyond the last slot are hidden, and without an armament all of them are.
    const bool isSlot = item_ && i < slots.size();
    parts::Show(abilityObjects[i], isSlot);
    if (isSlot) DrawSlot(*abilityObjects[i], slots[i]);
  }
}

void ArmamentDescManager::Register() {
  using C = ArmamentDescManager;
  engine::Registry::Class<C, engine::Component>("ArmamentDescManager")
      .Fields<&C::icon, &C::nameLabel, &C::statusIconSprite, &C::statusLabel, &C::abilityObjects>();
}
