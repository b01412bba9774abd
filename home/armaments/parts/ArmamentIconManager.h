#pragma once

#include <functional>

#include "engine/math/Vector.h"
#include "engine/object/Component.h"
#include "home/armaments/parts/Armoury.h"
#include "home/vorns/cells/LongPress.h"

// The small button that shows one armament, on any screen (Armaments/Icon). A long press opens its
// details; so does a tap, where the layout binds it to OnSingleTapOpen.
class ArmamentIconManager : public engine::Component {
 public:
  view::Sprite iconSprite;
  view::Sprite backSprite;  // in the colour of its element; may be absent
  bool isOpenDetail = true;
  bool dontModifyInDetail = true;
  bool noLockEditable = false;
  std::function<void(ArmamentIconManager&)> OnLongtap;  // once the details have been closed

  armoury::Arm item() const { return item_; }
  void SetItem(armoury::Arm item);

  void Refresh();  // draws now what would be drawn at the end of the frame
  void SetSlotLabel(int32_t slot);
  void SetColour(engine::Colour colour);
  void OnSingleTapOpen();

  void OnLateFrame() override;

  static void Register();

 private:
  engine::Stream<engine::Unit> OpenDetail() const;

  armoury::Arm item_;
  view::Sprite slotLabel;  // how many slots it has
  bool dirty = true;
  LongPress press_;
};
