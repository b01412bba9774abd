#include "services/widgets/Parts.h"

#include <cmath>

#include "engine/layout/Copy.h"
#include "engine/ui/Button.h"
#include "foundation/scene/Util.h"
#include "services/icons/VornIconManager.h"

namespace parts {

engine::SceneObject& Child(const engine::SceneObject& parent, std::string_view path) {
  engine::SceneObject* child = parent.Find(path);
  if (!child) throw engine::Error(parent.PathName() + " has no " + std::string(path));
  return *child;
}

void Show(const ObjectRef& object, bool isShown) {
  if (object) object->SetActive(isShown);
}

void Show(const engine::SceneObject& parent, std::string_view path, bool isShown) {
  Show(parent.Find(path), isShown);
}

void ShowNamed(engine::SceneObject& parent, std::string_view name, bool isShown) {
  Show(Util::FindByName(parent, name), isShown);
}

void ShowHolder(const engine::Ref<engine::Label>& label, bool isShown) {
  if (label) Show(label->Owner().Parent(), isShown);
}

void SetUsable(const engine::Ref<engine::Button>& button, bool isUsable) {
  if (button) button->SetEnabled(isUsable);
}

void SetFace(engine::Button& button, const std::string& sprite) {
  button.SetNormalSprite(sprite);
  button.SetSprite(engine::Button::State::Hover, sprite);
  if (auto* own = button.Owner().Get<engine::Sprite>()) own->SetSpriteName(sprite);
}

void SetText(const engine::Ref<engine::Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

void SetText(const engine::SceneObject& parent, std::string_view path, const std::string& text) {
  SetText(Find<engine::Label>(parent, path), text);
}

void SetNamedText(engine::SceneObject& parent, std::string_view name, const std::string& text) {
  SetText(Util::FindByName<engine::Label>(parent, name), text);
}

void SetNumber(const engine::Ref<engine::Label>& label, int64_t number) {
  SetText(label, std::to_string(number));
}

void SetBonus(const engine::Ref<engine::Label>& label, int plus) {
  SetText(label, plus < 1 ? "" : "(+" + std::to_string(plus) + ")");
}

void SetPlusBadge(const engine::Ref<engine::Label>& label, int plus) {
  SetText(label, "+" + std::to_string(plus));
  ShowHolder(label, plus >= 1);
}

int Percent(float share) { return int(std::lrint(share * 100)); }

int PercentOfChance(float chance) { return chance > 0 ? Percent(std::min(chance, 1.0f)) : 0; }

engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position) {
  engine::SceneObject& copy = engine::Copy(original, &parent);
  copy.SetLocalPosition(position);
  copy.SetActive(true);
  return copy;
}

engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position, engine::Vector3 size) {
  engine::SceneObject& copy = engine::Copy(original, &parent);
  copy.SetLocalPosition(position);
  copy.SetLocalScale(size);
  copy.SetActive(true);
  return copy;
}

void Remove(ObjectRef& object) {
  if (const ObjectRef gone = std::exchange(object, nullptr)) gone->DestroyNow();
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

bool ShowFullIcon(engine::Sprite& sprite, const std::string& name) {
  const bool isKnown = ShowIcon(sprite, name);
  if (isKnown) sprite.MakePixelPerfect();
  return isKnown;
}

void ShowFullIcon(const engine::SceneObject& object, const std::string& name) {
  if (auto* sprite = object.Get<engine::Sprite>()) ShowFullIcon(*sprite, name);
}

void ShowIconOrBlank(const engine::Ref<engine::Sprite>& sprite, const std::string& name) {
  if (sprite && !ShowIcon(*sprite, name)) sprite->SetSpriteName("");
}

bool ShowStackItem(engine::Sprite& sprite, int stackItemId) {
  return ShowIcon(sprite, "mc_stack_item" + std::to_string(stackItemId));
}

void ShowStack(engine::SceneObject& cell, int stackItemId, int count) {
  ShowStackItem(Part<engine::Sprite>(cell), stackItemId);
  Part<engine::Label>(cell, "Label(ItemNum)").SetText("x" + std::to_string(count));
}

}  // namespace parts
