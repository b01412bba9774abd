#include "services/icons/VornIconManager.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "masterdata/TavrolinUtil.h"

namespace {

constexpr const char* kPacks[] = {"VornIconPack01Atlas", "VornIconPack02Atlas",
                                  "VornIconPack03Atlas", "IconMapChips01Atlas", "ArmIconAtlas"};
constexpr const char* kOptionalPack = "VornIconPackPelquinAtlas";

constexpr std::pair<std::string_view, std::string_view> kBases[] = {
    {"NONE", "vorn_base_none"},  {"FIRE", "vorn_base_red"},    {"WATER", "vorn_base_blue"},
    {"TREE", "vorn_base_green"}, {"LIGHT", "vorn_base_light"}, {"DARK", "vorn_base_dark"}};

}  // namespace

void VornIconManager::Bind() {
  VornIconManager* icons = Instance();
  if (!icons) return;
  icons->Forget();
  for (const char* pack : kPacks) AddResource(pack);
  if (_G::Cfs && _G::Cfs->Exists(ResourceCache::BundleFile(kOptionalPack))) {
    AddResource(kOptionalPack);
  }
}

void VornIconManager::Forget() {
  Atlases = defaultAtlases;
  for (const auto& resource : std::exchange(Resources, {})) resource->DecRef();
}

void VornIconManager::AddResource(const std::string& name) {
  VornIconManager* icons = Instance();
  if (!icons) return;
  const auto add = [icons](const std::shared_ptr<ResourceCache::Resource>& resource) {
    icons->Add(resource);
  };
  ResourceCache::LoadBundleAcrossScenes(name).Subscribe(add).EndWith(icons);
}

void VornIconManager::Add(const std::shared_ptr<ResourceCache::Resource>& resource) {
  const auto object = resource->FindObject<engine::SceneObject>(resource->Name);
  engine::Atlas* atlas = object ? object->Get<engine::Atlas>() : nullptr;
  if (!atlas) throw engine::Error("this icon pack has no atlas: " + resource->Name);
  resource->IncRef();
  Resources.insert(Resources.begin(), resource);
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

std::string_view VornIconManager::GetVornBaseName(std::string_view property) {
  for (const auto& [element, name] : kBases) {
    if (element == property) return name;
  }
  return {};
}

void VornIconManager::Register() {
  engine::Registry::Class<VornIconManager, engine::Component>("VornIconManager")
      .ForScripts()
      .Fields<&VornIconManager::defaultAtlases>()
      .Operations<&VornIconManager::GetAtlas>();
}
