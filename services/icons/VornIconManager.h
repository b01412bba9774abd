#pragma once

// Knows in which atlas a small picture is: of vorns, armaments, items. The title screen has it load
// the icon packs among the content; what came with the program is searched last.
//
// It stands in the first scene and lives as long as the game. Until it wakes nothing has a picture.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "contentstore/ResourceCache.h"
#include "engine/ui/Atlas.h"
#include "foundation/scene/Singletons.h"

class VornIconManager : public ScnImortalSingleton<VornIconManager> {
 public:
  std::vector<std::shared_ptr<ResourceCache::Resource>> Resources;  // with a reference to each
  std::vector<engine::Ref<engine::Atlas>> Atlases;                  // searched from the front
  std::vector<engine::Ref<engine::Atlas>> defaultAtlases;

  static void Bind();
  // An icon pack comes to the front when it has arrived.
  static void AddResource(const std::string& name);
  // The first with a sprite of that name, or null.
  static engine::Atlas* GetAtlas(std::string_view sprite_name);

  // The sprites behind a vorn's picture. `prop` is an element's name such as "FIRE".
  static std::string GetVornBackSpriteName(std::string_view prop, int rarity);
  static std::string GetVornBaseName(std::string_view property);  // empty for no element

  static void Register();

 private:
  void Forget();
  void Add(const std::shared_ptr<ResourceCache::Resource>& resource);
};
