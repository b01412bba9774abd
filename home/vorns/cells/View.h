#pragma once

// This folder has the small pictures of vorns that all screens share: the cell of the box, the
// small button, the plate of a party slot. Here is what they, and the vorn screens, fill their
// widgets with. A widget that a layout lacks is passed over.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Ref.h"

namespace engine {
class Button;
class Label;
class ProgressBar;
class SceneObject;
class Sprite;
}  // namespace engine
namespace Master {
class AbilityTemplate;
}
class HomeManager;
class MonsterManager;
class MonsterVorn;

namespace view {

using Object = engine::Ref<engine::SceneObject>;
using Label = engine::Ref<engine::Label>;
using Sprite = engine::Ref<engine::Sprite>;
using Button = engine::Ref<engine::Button>;
using Bar = engine::Ref<engine::ProgressBar>;
using Vorn = std::shared_ptr<MonsterVorn>;
using Vorns = std::vector<Vorn>;

inline constexpr int64_t kNoVorn = -1;  // the id in an empty slot

// `icon` is the inner sprite of a Vorns/Icon; the frame around it follows element and rarity, and a
// long press on it shows that vorn. None gives an empty frame.
void SetIcon(const Sprite& icon, const Vorn& vorn);
void SetIcon(const Sprite& icon, const Sprite& back, const Vorn& vorn);
// The mark of its type in party battles, "`prefix`type_heal"; hidden when it has none.
void SetTypeMark(const Sprite& sprite, const std::string& prefix, const Vorn& vorn);
void SetPlate(engine::SceneObject& plate, const Vorn& vorn,
              const std::string& text);  // Vorns/Plate
// The card that brings a jewel's soul, with that skill; none when no card does.
Vorn JewelOf(int32_t soulId);
void SetAbility(const Label& name, const Label& description,
                const Master::AbilityTemplate* ability);

// Into a Vorns/Skill, which says so when the name is empty.
void SetSkillName(const Label& label, const std::string& name);
// Into a Vorns/Word, which is hidden when the number is empty.
void SetSkillNumber(const Label& label, const std::string& number);
// How far a vorn is through the level of its skill, with `gain` more experience.
float SkillShare(const MonsterVorn& vorn, int32_t gain = 0);
int PressedSlot();  // 3 while the handlers of "Button(Monster03)" run; 0 without such a number

// These two throw outside the home scene.
HomeManager& Home();
MonsterManager& Box();

}  // namespace view
