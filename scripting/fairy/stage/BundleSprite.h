#pragma once

#include <string>

#include "engine/object/Component.h"

// Gives the sprite of its object a picture out of another bundle: a monster speaks with the
// portrait that its figure has.
class BundleSprite : public engine::Component {
 public:
  std::string atlasName, spriteName;

  void OnStart() override;

  static void Register();
};
