#include "engine/ui/Widgets.h"

#include "engine/ui/BoxCollider.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScreenRoot.h"
#include "engine/ui/Sprite.h"

namespace engine {

void RegisterWidgets() {
  ScreenRoot::Register();
  Camera::Register();
  BoxCollider::Register();
  Area::Register();
  Panel::Register();
  Widget::Register();
  Atlas::Register();
  Sprite::Register();
  Picture::Register();
  Label::Register();
}

}  // namespace engine
