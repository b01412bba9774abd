#pragma once

#include "dungeonscene/bag/lists/FindsList.h"

// The vorns that have dropped. Until the run is cleared, only their rarity can be told.
class VornListManager : public FindsList {
 public:
  static void Register();

 private:
  void Fill() override;
};
