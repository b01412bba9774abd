/*
 * Gives the frames about one armament their common start: TakeItem finds the armament and DrawItem
 * shows it. TakeItem must run first, since it also looks up the status icon.
 */
#include "home/armaments/parts/ArmamentFrame.h"

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "services/widgets/Parts.h"

void ArmamentFrame::TakeItem(const FrameOption& opt) {
  item = opt.Param.IsNone() ? armoury::OwnedByQuery(opt, "id") : opt.Param.To<armoury::Arm>();
  statusIcon = Util::FindByName<engine::Sprite>(Owner(), "Sprite(IconSword)");
}

bool ArmamentFrame::DrawItem() {
  // The widgets stay as they are, and the caller should draw no further, as in
  // ArmamentMergeManager::Redraw.
  if (!item) return false;
  icon->SetItem(item);
  parts::SetText(nameLabel, item->GetNameWithLevel());
  parts::SetText(statusLabel, item->StatusStr());
  if (statusIcon) statusIcon->SetSpriteName(item->StatusIcon());
  return true;
}

void ArmamentFrame::Register() {
  engine::Registry::Class<ArmamentFrame, FrameWindowBase>("ArmamentFrame")
      .Fields<&ArmamentFrame::icon, &ArmamentFrame::nameLabel, &ArmamentFrame::statusLabel>();
}
