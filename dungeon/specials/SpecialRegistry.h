#pragma once

// The catalogue: which id is which class, and which keys it reads. Each file in kinds/ ends with
// its rows; a new kind is a class and a row in one of them.

#include <string_view>
#include <vector>

#include "dungeon/specials/SkillKey.h"
#include "foundation/registry/RegisterAttributeContainer.h"

namespace RogueLib {

class Special;
class SpecialItem;

template <class Family>
struct KindOf {
  typename MarloxLib::Qs::RegisterAttributeContainer<Family>::Registration listed;
  SkillKeys keys = {};  // beyond, or in place of, those that all kinds read
};

using SpecialKinds = std::vector<KindOf<Special>>;
using SpecialItemKinds = std::vector<KindOf<SpecialItem>>;

// A type of entry in the "effect" of a skill.
struct ShownType {
  std::string_view name;
  SkillKeys keys;
};

class SpecialRegistry {
 public:
  static const SpecialKinds& Kinds();
  static const SpecialItemKinds& ItemKinds();
  static std::vector<ShownType> ShownTypes();

  static SkillKeys KeysOfSkills();
  static SkillKeys KeysOfAllKinds();

  template <class Family>
  static auto ContainerOf(const std::vector<KindOf<Family>>& kinds) {
    MarloxLib::Qs::RegisterAttributeContainer<Family> container({});
    for (const KindOf<Family>& kind : kinds) container.Add(kind.listed);
    return container;
  }
};

namespace Specials {

using MarloxLib::Qs::Listed;

SpecialKinds AilmentKinds();
SpecialKinds ArrowKinds();
SpecialKinds AttackKinds();
SpecialKinds BoonKinds();
SpecialKinds CureKinds();
SpecialKinds ExplosionKinds();
SpecialKinds FloorDamageKinds();
SpecialKinds GaugeKinds();
SpecialKinds GenericKinds();
SpecialKinds LootKinds();
SpecialKinds MovementKinds();
SpecialKinds SightKinds();
SpecialKinds SpeechKinds();
SpecialKinds SummoningKinds();
SpecialKinds VitalityKinds();

}  // namespace Specials
}  // namespace RogueLib
