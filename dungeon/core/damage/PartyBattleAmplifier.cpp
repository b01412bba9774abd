/*
 * Multiplies up the factor of a hit in party battles. Element picks the basic factor for two
 * elements from the settings; Apply then brings in the battle's general correction and, in solo
 * duels, the correction by side and the bonuses from the attacker's driver parameters. The steps
 * stack, as each one multiplies Amplifier. BaseNum isn't touched, so limits set on it earlier
 * don't hold these factors back.
 */
#include "dungeon/core/damage/PartyBattleAmplifier.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "account/MonsterVorn.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/enemy/EnemyClass.h"
#include "dungeon/map/MapManager.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {
namespace {

using ELEMENT::TYPE;

// The last word of the settings for this pair of elements.
const char* MatchupKey(TYPE from, TYPE to) {
  // Asked first, since Matchup calls this pair strong in both directions and would lead to the
  // wrong key.
  if ((from == TYPE::LIGHT && to == TYPE::DARK) || (from == TYPE::DARK && to == TYPE::LIGHT)) {
    return "lightDarknessAttribute";
  }
  static constexpr const char* kKeys[] = {"weakAttribute", "neutralAttribute", "strongAttribute"};
  return kKeys[CalculationBattle::Matchup(from, to)];
}

// A bonus as a driver parameter writes it: whom it concerns, and how much it gives.
struct Bonus {
  std::vector<int> ids;
  float factor = 1;
  float perLimitBreak = 0;

  bool IsAny() const { return factor != 1 || perLimitBreak != 0; }
};

Bonus ReadBonus(const EnemyClass& from, const char* parameter) {
  Bonus bonus;
  for (const auto& [key, value] : from.GetDriverParam(parameter)) {
    if (key == "id") {
      // Zero and unreadable pieces are dropped: "12_0_7" concerns 12 and 7.
      for (std::string_view piece : Split(value, "_")) {
        const int id = ToInt32(piece).value_or(0);
        if (id != 0) bonus.ids.push_back(id);
      }
    } else if (key == "amp") {
      bonus.factor = ToFloat(value).value_or(1);
    } else if (key == "limitbreak_bonus") {
      bonus.perLimitBreak = ToFloat(value).value_or(0);
    }
  }
  return bonus;
}

void ApplyBonus(const EnemyClass& from, const char* parameter,
                const std::function<bool(int)>& concerns, DamageInfo& hit) {
  const Bonus bonus = ReadBonus(from, parameter);
  // Without ids the bonus concerns nothing, and several matching ids still apply it once.
  if (!bonus.IsAny() || std::none_of(bonus.ids.begin(), bonus.ids.end(), concerns)) return;
  const auto& vorn = from.pvpData.vorn;
  const float limitBreaks = vorn ? static_cast<float>(vorn->LimitBreakCount) : 0;
  // With amp 1.2, 0.05 per limit break and 4 breaks the factor is 1.2 + 0.2 = 1.4. An attacker
  // without a vorn counts 0 breaks.
  hit.Amplifier *= bonus.factor + bonus.perLimitBreak * limitBreaks;
  hit.IsAmplifiedByAttribute = true;
}

}  // namespace

float PartyBattleAmplifier::Element(const PartyBattle& battle, TYPE from, TYPE to, float fallback) {
  const std::string prefix =
      battle.IsSoloDuel() ? "SoloDuel.Correction.damage." : "PVP.Correction.damage.";
  return Configure::GetFloat(prefix + MatchupKey(from, to), fallback);
}

void PartyBattleAmplifier::Apply(PartyBattle& battle, const EnemyClass& from, const EnemyClass& to,
                                 DamageInfo& hit) {
  if (!battle.IsSoloDuel()) {
    // Other party battles end here; sides and bonuses belong to solo duels.
    hit.Amplifier *= Configure::GetFloat("PVP.Correction.calcHitPoint", 1);
    return;
  }
  hit.Amplifier *= Configure::GetFloat("SoloDuel.Correction.calcHitPoint", 1);

  const int party = battle.PartyNo(from.enemyNo);
  if (party == 1 || party == 2) {
    const std::string prefix =
        party == 1 ? "SoloDuel.Correction.playerYoDamage." : "SoloDuel.Correction.enemyYoDamage.";
    hit.Amplifier *=
        Configure::GetFloat(prefix + MatchupKey(from.GetElement(), to.GetElement()), 1);
  }

  const MapManager& floor = battle.Floor();
  // Area and dungeon bonuses work against another party, not on a member's own side. The split
  // owner's bonus below works on both.
  if (from.pvpData.partyNo != to.pvpData.partyNo) {
    // The lock holds the area while the test below reads it; an area that is gone matches no id.
    const auto area = floor.dungeonData->area.lock();
    ApplyBonus(
        from, "SOLO_DUEL_AMPLIFY_AREA", [&](int id) { return area && id == area->Id; }, hit);
    ApplyBonus(
        from, "SOLO_DUEL_AMPLIFY_DUNGEON", [&](int id) { return id == floor.stageData->DungeonId; },
        hit);
  }
  ApplyBonus(
      from, "SOLO_DUEL_AMPLIFY_SPLIT_OWNER",
      [&](int cardId) {
        const EnemyClass* member = battle.FindEnemyFromCardId(cardId);
        return member && member->IsSplitOwner();
      },
      hit);
}

}  // namespace RogueLib
