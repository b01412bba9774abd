#pragma once

#include "dungeonscene/map/QwidMapUISprite.h"

// Shades all but the cells around the player while he walks a corridor of a dark floor. It stands
// over him and never moves.
class MapDarkManager : public engine::Component {
 public:
  static constexpr int MAPCHIP_SIZE = 88;
  static constexpr int DARK_WIDTH = 9;
  static constexpr int DARK_HEIGHT = 13;
  static constexpr int DARK_CX = 4;
  static constexpr int DARK_CY = 6;

  void SetAisle();
  void SetRoom(int roomNo);

  void OnAwake() override;

  static void Register();

 private:
  engine::Ref<QwidMapUISprite> darkSprite;
};
