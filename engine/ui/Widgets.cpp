/*
 * Fills the registry with the classes of the user interface in one pass: the base classes, then
 * the two resource types that scripts may hold, then the screen and widget classes, which each
 * list themselves. Nothing is kept here; the registry alone carries the result.
 */
#include "engine/ui/Widgets.h"

#include "engine/object/BaseClasses.h"
#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/screen/FrameRateDisplay.h"
#include "engine/screen/PlainPicture.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/SpriteAnimation.h"
#include "engine/ui/Toggle.h"

namespace engine {

namespace {

// Scripts hand these on and may ask for the size of a picture.
void RegisterResources() {
  Registry::Class<Texture>("Texture")
      .ForScripts()
      .Property<&Texture::Width>("width")
      .Property<&Texture::Height>("height");
  Registry::Class<Font>("Font").ForScripts();
}

}  // namespace

void RegisterWidgets() {
  // Widget's entry stands for the whole list: once it has a name, an earlier call has been here,
  // and a second pass would list each class again.
  if (!ClassOf<Widget>().name.empty()) return;
  RegisterBaseClasses();
  RegisterResources();
  ScreenRoot::Register();
  Camera::Register();
  BoxCollider::Register();
  // Area comes before Widget, which derives from it.
  Area::Register();
  Panel::Register();
  Widget::Register();
  Atlas::Register();
  Sprite::Register();
  Picture::Register();
  Label::Register();
  Button::Register();
  Toggle::Register();
  Grid::Register();
  ScrollView::Register();
  ProgressBar::Register();
  Slider::Register();
  ScrollBar::Register();
  SpriteAnimation::Register();
  PlainPicture::Register();
  ParticleEffect::Register();
  FrameRateDisplay::Register();
}

}  // namespace engine
