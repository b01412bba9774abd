#include "services/widgets/MoveEndClose.h"

void MoveEndClose::OnMoveEnd() {
  if (isClose) {
    Owner().SetActive(false);
  } else if (autoActiveObject) {
    autoActiveObject->SetActive(true);
  }
  isClose = false;
}
