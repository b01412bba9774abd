#pragma once

#include "engine/object/Component.h"

// A place for a banner at the title. This edition has none to show.
class TitleBanner : public engine::Component {
 public:
  bool IsDispBanner = false;
  bool ChangeSceneFlag = false;  // the player is leaving the title

  void ShowBanner() {}
  void HideBanner() {}
  void OnTouchInvalidArea() {}

  static void Register();
};
