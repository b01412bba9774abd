#include "services/widgets/animated/ClipWrappers.h"

#include <algorithm>

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"

namespace {

int WholePart(float value) { return static_cast<int>(std::clamp(value, -1e9f, 1e9f)); }

void SetFlashColour(const std::shared_ptr<engine::Material>& material, engine::Colour colour) {
  if (material) material->SetColour("_FlashColor", colour);
}

}  // namespace

void QwidSpriteSizeWrapper::OnAwake() {
  mWidget = Owner().Get<engine::Widget>();
  if (!mWidget) return;
  width = static_cast<float>(mWidget->Width());
  height = static_cast<float>(mWidget->Height());
}

void QwidSpriteSizeWrapper::OnFrame() {
  if (mWidget) mWidget->SetSize(WholePart(width), WholePart(height));
}

void QwidColorWrapper::OnAwake() { mWidget = Owner().Get<engine::Widget>(); }

void QwidColorWrapper::OnFrame() {
  if (mWidget) mWidget->SetColour(color);
}

void WhiteColorWrapper::OnStart() {
  sprite = Owner().Get<engine::Sprite>();
  if (sprite) org_depth = sprite->Depth();
}

void WhiteColorWrapper::OnFrame() {
  if (!sprite) return;
  sprite->SetDepth(org_depth + flip);
  if (engine::Beats::Passed() > 0) flip = !flip;
  if (sprite->GetAtlas()) SetFlashColour(sprite->GetAtlas()->GetMaterial(), color);
}

void WhiteColorTextureWrapper::OnStart() { texture = Owner().Get<engine::Picture>(); }

void WhiteColorTextureWrapper::OnLateFrame() {
  if (isActive && texture) SetFlashColour(texture->GetMaterial(), color);
}

void SpriteSetter::OnFrame() {
  if (WholePart(animationNo) == now_no) return;
  now_no = WholePart(animationNo);
  if (auto* sprite = Owner().Get<engine::Sprite>()) {
    sprite->SetSpriteName(namePrefix + (now_no >= 0 && now_no < 10 ? "0" : "") +
                          std::to_string(now_no));
  }
}

void RegisterClipWrappers() {
  using engine::Component, engine::Registry;
  Registry::Class<QwidSpriteSizeWrapper, Component>("QwidSpriteSizeWrapper")
      .Fields<&QwidSpriteSizeWrapper::width, &QwidSpriteSizeWrapper::height>();
  Registry::Class<QwidColorWrapper, Component>("QwidColorWrapper")
      .Fields<&QwidColorWrapper::color>();
  Registry::Class<WhiteColorWrapper, Component>("WhiteColorWrapper")
      .Fields<&WhiteColorWrapper::color>();
  Registry::Class<WhiteColorTextureWrapper, Component>("WhiteColorTextureWrapper")
      .Fields<&WhiteColorTextureWrapper::isActive, &WhiteColorTextureWrapper::color>();
  Registry::Class<SpriteSetter, Component>("SpriteSetter")
      .Fields<&SpriteSetter::animationNo, &SpriteSetter::namePrefix, &SpriteSetter::isLoop>();
}
