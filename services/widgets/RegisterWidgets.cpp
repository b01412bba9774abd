#include "services/widgets/RegisterWidgets.h"

#include "services/widgets/AnimationExtension.h"
#include "services/widgets/MoveEndClose.h"
#include "services/widgets/UITripleProgressBar.h"
#include "services/widgets/WidgetHelpers.h"
#include "services/widgets/animated/ClipWrappers.h"
#include "services/widgets/animated/QwidSpriteAnimationEx.h"
#include "services/widgets/animated/SteadyMotions.h"
#include "services/widgets/lists/PoolBehavior.h"

void RegisterWidgets() {
  AnimationExtension::Register();
  MoveEndClose::Register();
  UITripleProgressBar::Register();
  PoolBehavior::Register();
  QwidSpriteAnimationEx::Register();
  RegisterClipWrappers();
  RegisterSteadyMotions();
  RegisterWidgetHelpers();
}
