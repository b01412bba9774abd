/*
 * Works out which missions of a dungeon the run has met. AchievedMissions walks the JSON list,
 * TimesAchieved finds the row for each mission's type in kMissionTests, and that row's function
 * compares the mission's values with the player, party and equipment. The tests read the state of
 * the run as it stands at the call, so they have to be made before that state is dropped or
 * changed.
 */
#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "engine/frame/Callback.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using Master::PlayerElementInfo;

// A mission without "val" is measured against 0.
int ValueOf(const Json& mission) { return JsonExtension::GetOrDefault(mission, "val", 0); }

bool IsItsElement(const Json& mission, int element) {
  const std::string name = JsonExtension::GetOrDefault(mission, "property", "");
  return element == int(RogueLib::ELEMENT::Element::GetType(name));
}

// The sum over the vorns of the party.
template <class Measure>
int OfParty(Measure measure) {
  int sum = 0;
  for (const RogueLib::PLAYER::VORN& slot : run::Player().equippedVorns) {
    // Empty slots add nothing. A measure may be a lambda or a member function; one that returns
    // bool adds 1 for each vorn it holds for, which turns the sum into a count.
    if (slot.vorn) sum += std::invoke(measure, *slot.vorn);
  }
  return sum;
}

// The rarity has to be equal: an armament of rarity 5 does not meet a mission that asks for 4.
bool HasArmament(ArmKind kind, const Json& mission) {
  return std::ranges::any_of(run::Player().equippedArmament, [&](const auto& slot) {
    return slot.armament && slot.armament->ArmKind() == kind &&
           slot.armament->Rarity() == ValueOf(mission);
  });
}

int ByPartyElement(const Json& mission) {
  // A party of fewer than two vorns does not meet this, whatever its element.
  if (run::PlayerSide().equipVornCount() < 2) return 0;
  // Has to come before elementType is read in the next line.
  run::Player().UpdateElement();
  return IsItsElement(mission, int(run::Player().elementType));
}

// Counts the listed cards that are in the party, not the vorns. For cards 101, 102 and 103 and a
// party with 101 twice and 103 once, the result is 2.
int ByCards(const Json& mission) {
  const auto cards = JsonExtension::GetOrDefault(mission, "card_id", std::vector<int>());
  return int(std::ranges::count_if(cards, [](int card) {
    return OfParty([&](const MonsterVorn& vorn) { return vorn.CardId == card; }) > 0;
  }));
}

// Met when nobody is above the limit: with a "val" of 3, rarities 2 and 3 pass and a 4 fails. An
// empty party passes too.
int ByRarity(const Json& mission) {
  return OfParty([&](const MonsterVorn& vorn) { return vorn.Rarity() > ValueOf(mission); }) == 0;
}

int ByWeapon(const Json& mission) {
  return IsItsElement(mission, PlayerElementInfo::GetArmamentSwordElement());
}

int ByShield(const Json& mission) {
  return IsItsElement(mission, PlayerElementInfo::GetArmamentShieldElement());
}

int ByArmaments(const Json& mission) {
  const Json* ids = JsonExtension::Find(mission, "arms_ids");
  return ids && PlayerElementInfo::FindArmamentId(*ids);
}

// How often a mission of this type is reported: once, or for "vorn" once for each card.
struct MissionTest {
  std::string_view type;
  // Tests that give a bool count as 0 or 1.
  int (*times)(const Json& mission);
};

// The "continue" row holds for any run, so such a mission rests on the no_continue check in
// TimesAchieved. Both brave limits include the value itself.
constexpr MissionTest kMissionTests[] = {
    {"continue", [](const Json&) { return 1; }},
    {"cost", [](const Json& m) -> int { return run::Player().cost <= ValueOf(m); }},
    {"item", [](const Json&) -> int { return !run::Player().IsUsedItem; }},
    {"skill", [](const Json&) -> int { return !run::Player().IsUsedSkill; }},
    {"bag", [](const Json& m) -> int { return run::Player().IsInBagItem(m); }},
    {"sword", [](const Json& m) -> int { return IsItsElement(m, int(run::Player().elementType)); }},
    {"vorn_element", ByPartyElement},
    {"vorn", ByCards},
    {"under_rarity", ByRarity},
    {"over_brave",
     [](const Json& m) -> int { return OfParty(&MonsterVorn::BraveGuage) >= ValueOf(m); }},
    {"under_brave",
     [](const Json& m) -> int { return OfParty(&MonsterVorn::BraveGuage) <= ValueOf(m); }},
    {"arms_weapon", ByWeapon},
    {"arms_shield", ByShield},
    {"arms_equip", [](const Json& m) -> int { return ByWeapon(m) && ByShield(m); }},
    {"arms", ByArmaments},
    {"weapon_rarity", [](const Json& m) -> int { return HasArmament(ArmKind::Weapon, m); }},
    {"shield_rarity", [](const Json& m) -> int { return HasArmament(ArmKind::Shield, m); }},
    {"equip_rarity",
     [](const Json& m) -> int {
       return HasArmament(ArmKind::Weapon, m) && HasArmament(ArmKind::Shield, m);
     }},
};

int TimesAchieved(const Json& mission) {
  const bool hasContinued = run::Engine().SystemData().continueCount > 0;
  // Having continued rules out just the missions that forbid it.
  if (hasContinued && JsonExtension::GetOrDefault(mission, "no_continue", false)) return 0;
  const std::string type = JsonExtension::GetOrDefault(mission, "type", "");
  const auto test = std::ranges::find(kMissionTests, type, &MissionTest::type);
  // An unknown type counts as not achieved, so a new type needs a row in the table.
  return test == std::end(kMissionTests) ? 0 : test->times(mission);
}

}  // namespace

std::vector<int> RunReport::AchievedMissions(const Json& missions) {
  std::vector<int> indexes;
  for (size_t index = 0; missions.is_array() && index < missions.size(); ++index) {
    // A mission that cannot be read must not cost the player the result.
    engine::Guarded("mission", nullptr, [&] {
      // The index is repeated as often as the mission counts: two cards found for mission 2 add 2,
      // 2. The count is worked out before the insertion, so a mission that throws adds nothing.
      indexes.insert(indexes.end(), size_t(TimesAchieved(missions[index])), int(index));
    });
  }
  return indexes;
}
