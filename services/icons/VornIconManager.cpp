/*
 * Keeps a list of atlases and finds the first one with a given sprite. Bind starts afresh: Forget
 * goes back to the default atlases and gives up the loaded packs, then AddResource asks for each
 * pack, and Add puts it into the list when it arrives. Every entry in Resources stands for one
 * reference, taken in Add and given back in Forget.
 */
#include "services/icons/VornIconManager.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "masterdata/ElementLook.h"
#include "masterdata/TavrolinUtil.h"

namespace {

constexpr const char* kPacks[] = {"VornIconPack01Atlas", "VornIconPack02Atlas",
                                  "VornIconPack03Atlas", "IconMapChips01Atlas", "ArmIconAtlas"};
constexpr const char* kOptionalPack = "VornIconPackPelquinAtlas";

}  // namespace

void VornIconManager::Bind() {
  VornIconManager* icons = Instance();
  if (!icons) return;
  // Without this, a second Bind would list each pack twice and hold two references to it.
  icons->Forget();
  for (const char* pack : kPacks) AddResource(pack);
  // This pack may be absent from the content, so its file is looked for first; the others are
  // requested without asking.
  if (_G::Cfs && _G::Cfs->Exists(ResourceCache::BundleFile(kOptionalPack))) {
    AddResource(kOptionalPack);
  }
}

void VornIconManager::Forget() {
  // The list lets go of the packs' atlases before their references are given back, so it does not
  // lead to a pack that has been released.
  Atlases = defaultAtlases;
  for (const auto& resource : std::exchange(Resources, {})) resource->DecRef();
}

void VornIconManager::AddResource(const std::string& name) {
  VornIconManager* icons = Instance();
  if (!icons) return;
  const auto add = [icons](const std::shared_ptr<ResourceCache::Resource>& resource) {
    icons->Add(resource);
  };
  // The callback holds a bare pointer to the manager, so the subscription ends with it.
  ResourceCache::LoadBundleAcrossScenes(name).Subscribe(add).EndWith(icons);
}

void VornIconManager::Add(const std::shared_ptr<ResourceCache::Resource>& resource) {
  const auto object = resource->FindObject<engine::SceneObject>(resource->Name);
  engine::Atlas* atlas = object ? object->Get<engine::Atlas>() : nullptr;
  if (!atlas) throw engine::Error("this icon pack has no atlas: " + resource->Name);
  // Taken only after the atlas has been found, so a pack that throws above leaves no reference
  // behind.
  resource->IncRef();
  Resources.insert(Resources.begin(), resource);
  // If pack A arrives and then B, the order is B, A, defaults. When two atlases have a sprite of
  // the same name, the later arrival wins.
  Atlases.insert(Atlases.begin(), atlas);
}

engine::Atlas* VornIconManager::GetAtlas(std::string_view sprite_name) {
  if (!HasInstance()) return nullptr;
  for (const engine::Ref<engine::Atlas>& atlas : Instance()->Atlases) {
    if (atlas && atlas->Has(sprite_name)) return atlas.Get();
  }
  return nullptr;
}

std::string VornIconManager::GetVornBackSpriteName(std::string_view prop, int rarity) {
  return TavrolinUtil::GetVornBackSpriteName(prop, rarity);
}

std::string VornIconManager::GetVornBaseName(std::string_view property) {
  const ElementLook& look = ElementLook::Of(property);
  return look.colour.empty() ? "" : look.Sprite("vorn_base_");
}

void VornIconManager::Register() {
  engine::Registry::Class<VornIconManager, engine::Component>("VornIconManager")
      .ForScripts()
      .Fields<&VornIconManager::defaultAtlases>()
      .Operations<&VornIconManager::GetAtlas>();
}
