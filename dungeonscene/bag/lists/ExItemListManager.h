#pragma once

#include "dungeonscene/bag/lists/FindsList.h"

// The goods for home that were picked up, each as the stack item that it will be.
class ExItemListManager : public FindsList {
 public:
  static void Register();

 private:
  void Fill() override;
};
