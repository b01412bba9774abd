#pragma once

#include "engine/object/Component.h"

class DispNumber;

// Shows the number in the floor's title: 12 for "B12F". A title without one shows the floor's own.
class FloorStartDisp : public engine::Component {
 public:
  engine::Ref<DispNumber> floorNumber;

  void OnStart() override;
  static void Register();
};
