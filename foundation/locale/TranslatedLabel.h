#pragma once

#include "engine/object/Component.h"

// Its label has a Japanese text in the layout; from the start it shows that in the player's
// language. For texts that the program brings along (foundation/locale/pqLang.h).
class TranslatedLabel : public engine::Component {
 public:
  void OnStart() override;

  static void Register();
};
