/*
 * Draws the hero from a body sprite and up to two arm sprites, which all follow one pose. The
 * setters and the arriving atlases only mark the figure as dirty, and OnLateFrame then renames the
 * pictures of all sprites in one go. SetArm notes the new arm at the call, but the old picture
 * stays until the new atlas has arrived.
 */
#include "home/armaments/parts/PlayerFigureManager.h"

#include "account/Armament.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "masterdata/formats/CompositeFormat.h"

void PlayerFigureManager::SetDir(RogueLib::DIRECTION value) {
  dir = value;
  dirty = true;
}

void PlayerFigureManager::SetAnim(Animation value) {
  if (value < Animation::Move || value > Animation::Wand) {
    throw engine::Error("the hero has no animation " + std::to_string(int(value)));
  }
  anim = value;
  dirty = true;
}

void PlayerFigureManager::SetAnimNum(int value) {
  animNum = value;
  dirty = true;
}

engine::Sprite& PlayerFigureManager::AddSprite(const std::string& name, int size, int depth) {
  auto& sprite = engine::SceneObject::Create(name, &Owner())->Add<engine::Sprite>();
  sprite.SetSize(size, size);
  sprite.SetDepth(depth);
  return sprite;
}

void PlayerFigureManager::OnAwake() {
  mainSprite = &AddSprite("Body", 216, 0);
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("PlayerAtlas", Owner())
      .Subscribe([this](const engine::Ref<engine::Atlas>& atlas) {
        mainSprite->SetAtlas(atlas);
        dirty = true;
      })
      .EndWith(this);
}

void PlayerFigureManager::Dress(size_t slot, engine::Ref<engine::Atlas> atlas) {
  view::Sprite& sprite = armSprites[slot];
  // The sprite is made with the first atlas, so a slot that never held an arm has none. Taking an
  // arm off keeps the sprite without an atlas, and OnLateFrame blanks its name.
  if (atlas && !sprite) sprite = &AddSprite(slot == 0 ? "Weapon" : "Shield", 300, 1);
  if (sprite) sprite->SetAtlas(atlas);
  dirty = true;
}

engine::Stream<engine::Unit> PlayerFigureManager::SetArm(int idx, armoury::Arm arm) {
  const auto slot = size_t(idx);
  // An index other than 0 or 1 throws in at(). The same arm again loads nothing.
  if (std::exchange(arms.at(slot), arm) == arm) return engine::Done();
  if (!arm || arm->ArmId == 0) {
    Dress(slot, nullptr);
    return engine::Done();
  }
  // Image 7 gives "ArmAnimation0007Atlas".
  const std::string name = Composed("ArmAnimation{0:D4}Atlas", arm->Template()->ImageId);
  return ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(name, Owner())
      .Map([self = engine::Ref(this), slot, arm](const engine::Ref<engine::Atlas>& atlas) {
        // The slot may have changed while the atlas was on its way.
        if (self && self->arms[slot] == arm) self->Dress(slot, atlas);
        return engine::Unit();
      });
}

void PlayerFigureManager::WearCurrentSet() {
  UserArmament::Set set = UserData::Instance().UserArms.GetCurrentArmamentSet();
  // A set that is too short gets empty entries, which undress their slots.
  set.resize(arms.size());
  for (int slot : {0, 1}) SetArm(slot, set[size_t(slot)]).Subscribe().EndWith(this);
}

void PlayerFigureManager::OnFrame() {
  animCount += engine::Clock::DeltaTime();
  // Each frame lasts half a second: 0.3 s gives 0 % 2 + 1 = 1, 0.7 s gives 2, and 1.2 s gives 1
  // again. Other animations keep the frame they were given.
  if (anim == Animation::Move) SetAnimNum(int(animCount * 2) % 2 + 1);
}

void PlayerFigureManager::OnLateFrame() {
  if (!std::exchange(dirty, false)) return;
  const auto show = [](const view::Sprite& sprite, const std::string& name) {
    if (sprite) sprite->SetSpriteName(sprite->GetAtlas() ? name : "");
  };
  const std::string pose = GetSpriteName(dir, anim, animNum);
  show(mainSprite, "player_" + pose);
  for (const view::Sprite& sprite : armSprites) show(sprite, pose);
}

void PlayerFigureManager::Register() {
  using C = PlayerFigureManager;
  engine::Registry::Class<C, engine::Component>("PlayerFigureManager")
      .Property<&C::Dir, &C::SetDir>("Dir")
      .Property<&C::Anim, &C::SetAnim>("Anim")
      .Property<&C::AnimNum, &C::SetAnimNum>("AnimNum");
}
