#pragma once

#include "dungeon/core/grid/POINT.h"
#include "engine/object/Component.h"

// The button beside the hero that walks a corridor to its end.
class AisleAutoMoveManager : public engine::Component {
 public:
  RogueLib::DIRECTION firstStepDir = RogueLib::DIRECTION::NONE;  // the side on which it stands

  bool CheckMoveAvailable();  // if so, it has moved to a side where it hides nothing
  void SetAutoMove();
  static RogueLib::POINT calcTargetPosition(RogueLib::POINT pos, RogueLib::DIRECTION dir);

  void OnEnable() override { TakePlace(); }
  static void Register();

 private:
  void TakePlace();
};
