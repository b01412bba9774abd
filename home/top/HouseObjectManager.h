#pragma once

// A house that goes by the level instead of the server's picture number, and flashes white when it
// grows. For home widgets that bring a house of their own.

#include "engine/ui/Sprite.h"

class HouseObjectManager : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteBaseHouse, spriteWindmill;
  engine::Ref<engine::Sprite> spriteBeforeHouseFilter, spriteAfterHouseFilter;

  void ShowAfterHouseObject();
  void UpdateHouseObject();
  void HideHouseObject();

  void OnStart() override;

  static void Register();

 private:
  int32_t houseLevel = 0;
  int32_t after_houseLevel = 0;
};
