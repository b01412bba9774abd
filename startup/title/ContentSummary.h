#pragma once

// Tells how much there is of the game's content, on the screen that stands where home will be.

#include "engine/object/Component.h"
#include "engine/ui/Label.h"

class ContentSummary : public engine::Component {
 public:
  engine::Ref<engine::Label> areas, dungeons, monsters, vorns, items;

  void OnStart() override;

  static void Register();
};
