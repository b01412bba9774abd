#pragma once

#include "engine/object/Component.h"
#include "engine/stream/Stream.h"
#include "home/vorns/cells/LongPress.h"
#include "home/vorns/cells/View.h"

// The small button that shows one vorn, on any screen (Vorns/SmallButton). A long press opens its
// details.
class VornButtonManager : public engine::Component {
 public:
  view::Sprite iconSprite, backSprite, vornSprite, attributeSprite;  // vornSprite: its element
  view::Label labelPlus, labelLevel;
  bool isOpenDetail = true;
  int index = 0;            // for its owner
  bool othersVorn = false;  // it belongs to another player

  view::Vorn vorn() const { return _vorn; }
  void SetVorn(view::Vorn vorn);
  engine::Stream<engine::Ref<VornButtonManager>> onLongTap() const { return longTapSubject; }

  void OpenDetail() const;

  void OnFrame() override;
  void OnLateFrame() override;

  static void Register();

 private:
  engine::Subject<engine::Ref<VornButtonManager>> longTapSubject;
  view::Vorn _vorn;
  bool dirty = true;
  LongPress press_;
};
