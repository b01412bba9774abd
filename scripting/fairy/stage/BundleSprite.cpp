/*
 * When the object starts, loads the named atlas and, once it arrives, hands the sprite first the
 * atlas and then the picture's name. Without a sprite or an atlas name it does nothing.
 */
#include "scripting/fairy/stage/BundleSprite.h"

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"

void BundleSprite::OnStart() {
  const engine::Ref<engine::Sprite> sprite = Owner().Get<engine::Sprite>();
  if (!sprite || atlasName.empty()) return;
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(atlasName, Owner())
      .Subscribe([sprite, name = spriteName](engine::Ref<engine::Atlas> atlas) {
        sprite->SetAtlas(atlas);
        sprite->SetSpriteName(name);
      })
      .EndWith(sprite.Get());
}

void BundleSprite::Register() {
  engine::Registry::Class<BundleSprite, Component>("BundleSprite")
      .Fields<&BundleSprite::atlasName, &BundleSprite::spriteName>();
}
