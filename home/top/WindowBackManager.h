#pragma once

// Covers the home top with the backdrop of the panels, and uncovers it.

#include "engine/object/Component.h"

class WindowBackManager : public engine::Component {
 public:
  void StartFadeIn();
  void StartFadeOut();

  static void Register();
};
