#pragma once

#include <vector>

#include "home/armaments/parts/Armoury.h"
#include "services/screens/FrameWindowBase.h"

// Bits for what may be used in a power-up: all that is no stone, and stones by their rarity.
enum class ArmamentMergeFilterKey : int32_t {
  Same = 1,
  Star1 = 2,
  Star2 = 4,
  Star3 = 8,
  Star4 = 16
};

// The modal frame "ArmamentMergeFilter?val=31". Its opener reads FilterKey when it has closed.
class ArmamentMergeFilterManager : public FrameWindowBase {
 public:
  ArmamentMergeFilterKey FilterKey{};
  std::vector<view::Button> FilterButtons;  // named as "Button:Star2"

  void Redraw();
  void OnFilterButtonClick();
  void OnCloseClick();

  WindowManager::Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();
};
