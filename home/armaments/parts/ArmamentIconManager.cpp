/*
 * Shows one armament as a picture with its background and slot count, and opens its details on a
 * tap or a long press. SetItem only marks a change; Refresh draws it, at the latest in
 * OnLateFrame. Both ways of opening go through OpenDetail, which holds the conditions for it.
 */
#include "home/armaments/parts/ArmamentIconManager.h"

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "home/armaments/box/ArmamentInfoManager.h"
#include "home/armaments/parts/ArmIconManager.h"
#include "services/icons/VornIconManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void ArmamentIconManager::SetItem(armoury::Arm item) {
  // The |= keeps a change that still waits to be drawn: setting B over A and then B again in one
  // frame must not clear the mark.
  dirty |= item != item_;
  item_ = std::move(item);
}

void ArmamentIconManager::Refresh() {
  if (!std::exchange(dirty, false) || !iconSprite) return;
  const auto picture =
      item_ ? ArmIconManager::GetSpriteInfo(item_->ArmId) : ArmIconManager::SpriteInfo();
  iconSprite->SetAtlas(picture.IconAtlas);
  iconSprite->SetSpriteName(picture.IconSprite);

  const bool isReal = item_ && item_->ArmId != 0;
  // SlotNum 3 asks for "arm_icon_slot4"; no armament, or one with ArmId 0, asks for
  // "arm_icon_slot0".
  SetSlotLabel(isReal ? item_->SlotNum + 1 : 0);
  parts::ShowIconOrBlank(
      backSprite,
      isReal ? VornIconManager::GetVornBackSpriteName(item_->Property(), item_->Rarity()) : "");
  // The button has sprites of its own for its states, so both must follow the picture.
  if (auto* button = Owner().Get<engine::Button>()) {
    button->SetNormalSprite(picture.IconSprite);
    button->SetSprite(engine::Button::State::Pressed, picture.IconSprite);
  }
}

void ArmamentIconManager::SetSlotLabel(int32_t slot) {
  // Made at the first call when the layout has bound none.
  if (!slotLabel) {
    slotLabel = &engine::SceneObject::Create("SlotLabel", &Owner())->Add<engine::Sprite>();
    slotLabel->SetSize(120, 120);
    slotLabel->SetDepth(150);
  }
  parts::ShowIconOrBlank(slotLabel, "arm_icon_slot" + std::to_string(slot));
}

void ArmamentIconManager::SetColour(engine::Colour colour) {
  if (auto* button = Owner().Get<engine::Button>()) button->SetNormalColour(colour);
  for (const view::Sprite& sprite : {iconSprite, backSprite, slotLabel}) {
    if (sprite) sprite->SetColour(colour);
  }
}

engine::Stream<engine::Unit> ArmamentIconManager::OpenDetail() const {
  if (!isOpenDetail || !item_ || item_->ArmId == 0) return {};
  SoundManager::PlaySE("button_on");
  return ArmamentInfoManager::Open(item_, false, dontModifyInDetail, noLockEditable);
}

// Unlike after a long press, OnLongtap is not called when these details close.
void ArmamentIconManager::OnSingleTapOpen() { OpenDetail().Subscribe(); }

void ArmamentIconManager::OnLateFrame() {
  if (press_.Step(Owner())) {
    // The details have their last steps to take even when this icon goes first.
    OpenDetail().Subscribe([self = engine::Ref(this)] {
      if (!self) return;
      // A copy, because the handler may assign OnLongtap anew while it runs, as a redraw through
      // ArmamentMergeListManager::RedrawItem does.
      if (const auto action = self->OnLongtap) action(*self);
    });
  }
  Refresh();
}

void ArmamentIconManager::Register() {
  using C = ArmamentIconManager;
  engine::Registry::Class<C, engine::Component>("ArmamentIconManager")
      .Fields<&C::iconSprite, &C::backSprite, &C::isOpenDetail, &C::dontModifyInDetail,
              &C::noLockEditable, &C::slotLabel>()
      .Operations<&C::Refresh, &C::SetSlotLabel, &C::OnSingleTapOpen>();
}
