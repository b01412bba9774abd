#include "services/widgets/Parts.h"

#include "foundation/scene/Util.h"

namespace parts {

void Show(const engine::Ref<engine::SceneObject>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}

void SetText(const engine::Ref<engine::Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

void SetNumber(const engine::Ref<engine::Label>& label, int64_t number) {
  SetText(label, std::to_string(number));
}

void SetBonus(const engine::Ref<engine::Label>& label, int plus) {
  SetText(label, plus < 1 ? "" : "(+" + std::to_string(plus) + ")");
}

void Show(const engine::SceneObject& parent, std::string_view path, bool isShown) {
  Show(parent.Find(path), isShown);
}

void SetText(const engine::SceneObject& parent, std::string_view path, const std::string& text) {
  SetText(Find<engine::Label>(parent, path), text);
}

void ShowNamed(engine::SceneObject& parent, std::string_view name, bool isShown) {
  Show(Util::FindByName(parent, name), isShown);
}

void SetNamedText(engine::SceneObject& parent, std::string_view name, const std::string& text) {
  SetText(Util::FindByName<engine::Label>(parent, name), text);
}

}  // namespace parts
