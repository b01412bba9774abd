#include "services/widgets/RegisterWidgets.h"

#include "services/widgets/AnimationExtension.h"
#include "services/widgets/MoveEndClose.h"
#include "services/widgets/UITripleProgressBar.h"

void RegisterWidgets() {
  AnimationExtension::Register();
  MoveEndClose::Register();
  UITripleProgressBar::Register();
}
