#include "dungeonscene/hud/Parts.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "engine/layout/Copy.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/icons/VornIconManager.h"

namespace Hud {

engine::SceneObject& Child(const engine::SceneObject& parent, std::string_view path) {
  engine::SceneObject* child = parent.Find(path);
  if (!child) throw engine::Error(parent.PathName() + " has no " + std::string(path));
  return *child;
}

engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position) {
  engine::SceneObject& copy = engine::Copy(original, &parent);
  copy.SetLocalPosition(position);
  copy.SetActive(true);
  return copy;
}

void DestroyChildren(engine::SceneObject& parent) {
  while (!parent.Children().empty()) parent.Children().back()->DestroyNow();
}

engine::Vector3 GridPlace(int index, int columns, engine::Vector2 pitch) {
  const int row = index / columns;
  return {index % columns * pitch.x, -row * pitch.y, 0};
}

bool ShowIcon(engine::Sprite& sprite, const std::string& name) {
  engine::Atlas* atlas = VornIconManager::GetAtlas(name);
  if (!atlas) return false;
  sprite.SetAtlas(atlas);
  sprite.SetSpriteName(name);
  return true;
}

bool ShowStackItem(engine::Sprite& sprite, int stackItemId) {
  return ShowIcon(sprite, "mc_stack_item" + std::to_string(stackItemId));
}

void ShowStack(engine::SceneObject& cell, int stackItemId, int count) {
  ShowStackItem(Part<engine::Sprite>(cell), stackItemId);
  Part<engine::Label>(cell, "Label(ItemNum)").SetText("x" + std::to_string(count));
}

bool ShowArmament(engine::Sprite& sprite, const Armament& armament) {
  const engine::Value id(armament.ArmId);
  return ShowIcon(sprite, CompositeFormat("arm{0:D4}", {&id, 1}));
}

void ShowVorn(engine::Sprite& picture, engine::Sprite& back, const MonsterVorn& vorn) {
  ShowIcon(picture, "vorn_icon_" + std::to_string(vorn.CardId));
  back.SetSpriteName(VornIconManager::GetVornBackSpriteName(vorn.Property(), vorn.Rarity()));
}

std::string DungeonName(const Master::DungeonData& dungeon) {
  const std::string name = pqMasterDataPatch::pqDescription(dungeon);
  return name.empty() ? dungeon.Description : name;
}

RogueLib::PLAYER::VORN* VornSlot(int index) {
  if (!RogueLib::PlayerManager::HasInstance()) return nullptr;
  auto& slots = run::Player().equippedVorns;
  if (index < 0 || index >= std::ssize(slots)) return nullptr;
  return slots[index].vorn && slots[index].vorn->CardId > 0 ? &slots[index] : nullptr;
}

float BurstShare(int points, const RogueLib::PLAYER::VORN& slot) {
  return slot.burstCost > 0 ? float(points) / slot.burstCost : 0;
}

std::shared_ptr<RogueLib::ItemData> ItemUnderfoot() {
  const RogueLib::POINT here = run::Player().position;
  return run::Map().getItemData(here.x, here.y);
}

bool IsOfType(const RogueLib::ItemData& item, std::string_view partOfFittingType) {
  const auto row = item.ExcelData();
  return row && row->FittingType.find(partOfFittingType) != std::string::npos;
}

}  // namespace Hud
