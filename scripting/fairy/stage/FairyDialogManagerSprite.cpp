/*
 * Works the depth out anew on each frame, so a change of the parent's depth carries over.
 */
#include "scripting/fairy/stage/FairyDialogManagerSprite.h"

#include "engine/object/Registry.h"
#include "engine/ui/Widget.h"

void FairyDialogManagerSprite::OnFrame() {
  auto* own = Owner().Get<engine::Widget>();
  const auto* parent = parentSceneling ? parentSceneling->Get<engine::Widget>() : nullptr;
  // Own depth 21 and parent depth 35 give 5 + 32 = 37.
  if (own && parent) own->SetDepth(own->Depth() % 16 + parent->Depth() / 16 * 16);
}

void FairyDialogManagerSprite::Register() {
  engine::Registry::Class<FairyDialogManagerSprite, Component>("FairyDialogManagerSprite")
      .Fields<&FairyDialogManagerSprite::parentSceneling>();
}
