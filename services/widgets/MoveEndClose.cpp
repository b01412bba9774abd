#include "services/widgets/MoveEndClose.h"

#include "engine/object/Registry.h"

void MoveEndClose::OnMoveEnd() {
  if (isClose) {
    Owner().SetActive(false);
  } else if (autoActiveObject) {
    autoActiveObject->SetActive(true);
  }
  isClose = false;
}

void MoveEndClose::Register() {
  engine::Registry::Class<MoveEndClose, engine::Component>("MoveEndClose")
      .Fields<&MoveEndClose::isClose, &MoveEndClose::autoActiveObject>()
      .Operations<&MoveEndClose::OnMoveEnd>();
}
