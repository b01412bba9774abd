/*
 * Makes its scene object a line of the legend: OnStart writes the title, then copies in the mini
 * map's template for colorName at a fixed size. Without a mini map or a template the title stands
 * alone.
 */
#include "dungeonscene/map/MiniMapWindowChip.h"

#include "engine/layout/Copy.h"
#include "engine/motion/Tween.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"

void MiniMapWindowChip::OnStart() {
  Owner().GetOrAdd<engine::Label>().SetPhrase(title);
  const MiniMapManager* map = MiniMapManager::Instance();
  const engine::SceneObject* original = map ? map->GetMinimapChipByName(colorName) : nullptr;
  if (!original) return;
  engine::SceneObject& marker = engine::Copy(*original, &Owner());
  // The copied tween would otherwise go on animating the legend's marker.
  if (auto* blinking = marker.Get<engine::Tween>()) engine::SceneObject::DestroyNow(*blinking);
  marker.GetOrAdd<engine::Sprite>().SetSize(16, 16);
  marker.SetLocalPosition({-10, 0, 0});
  marker.SetLocalScale({1, 1, 1});
  marker.SetActive(true);
}

void MiniMapWindowChip::Register() {
  engine::Registry::Class<MiniMapWindowChip, engine::Component>("MiniMapWindowChip")
      .Fields<&MiniMapWindowChip::title, &MiniMapWindowChip::colorName>();
}
