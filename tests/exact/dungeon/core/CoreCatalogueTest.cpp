/*
 * Prints random draws and damage results for fixed seeds and compares them with committed texts.
 * HitList runs many hits through the damage code, with stats from its own generator, and folds
 * them into a checksum. A result depends on all draws before it, so adding, removing or reordering
 * calls changes the texts even when the code under test has not changed.
 */
#include <gtest/gtest.h>

#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/core/random/RandomMT.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "foundation/text/Text.h"
#include "tests/dungeon/core/Fighter.h"
#include "tests/dungeon/core/PartyDouble.h"
#include "tests/exact/dungeon/Catalogue.h"

namespace RogueLib {
namespace {

using ELEMENT::Element;
using ELEMENT::TYPE;

std::string Draws(Random::RandomBase& random, int count) {
  std::string text;
  for (int i = 0; i < count; ++i) text += " " + std::to_string(random.NextUInt32());
  return text;
}

// Calls draw anew for each entry. Truth values print as 0 or 1.
template <class Draw>
std::string Results(int count, Draw draw) {
  std::string text;
  for (int i = 0; i < count; ++i) text += " " + std::to_string(draw());
  return text;
}

TEST(CoreCatalogue, Draws) {
  Catalogue catalogue("tests/exact/dungeon/core/Draws.txt");
  for (int seed : {0, 1, -5, 20250101}) {
    catalogue.Add("seed " + std::to_string(seed));
    Random::RandomXS random(seed);
    catalogue.Add("  draws:" + Draws(random, 6));
    // The upper bound is exclusive, hence 111 for a largest value of 110.
    catalogue.Add("  90 to 110:" + Results(20, [&] { return random.RangeInt(90, 111); }));
    // Here the larger bound comes first, so the result for that order is held fast as well.
    catalogue.Add("  -3 to 3:" + Results(20, [&] { return random.RangeInt(3, -3); }));
    catalogue.Add("  30 percent:" + Results(30, [&] { return random.Probability(30); }));
    catalogue.Add("  12.5 percent:" + Results(30, [&] { return random.Probability(12.5f); }));
    const std::vector<int> weights = {5, 0, 3, 2};
    // The 10 is the sum of the weights, and the entry with weight 0 is there to be passed over.
    catalogue.Add("  lots 5 0 3 2:" + Results(30, [&] { return random.ListLots(weights, 10); }));
    // Read in a statement of its own: the operands of + may be evaluated in either order, so
    // within the next line the draw could come before the count.
    const int next = random.Counter() + 1;
    catalogue.Add("  draw " + std::to_string(next) + ":" + Draws(random, 1));
    // Starts with 100000 draws already behind it, so the next is number 100001.
    Random::RandomXS later(seed, 100000);
    catalogue.Add("  draw 100001:" + Draws(later, 1));
    Random::RandomMT twister(seed, 1000);
    catalogue.Add("  twister, draw 1001:" + Draws(twister, 3));
  }
  catalogue.Compare();
}

// Hits between characters of all strengths. Every hit counts in the checksum, some are written out.
class HitList {
 public:
  // Seeds the run's generator afresh, so that a section does not depend on how many draws the
  // earlier ones used.
  HitList(const char* title, Catalogue& catalogue) : catalogue_(catalogue) {
    catalogue_.Add(title);
    RogueDataManager::InitializeRandom(7, 0);
  }
  // The closing line is written on destruction, so a list has to go out of scope before Compare()
  // and while its run still exists.
  ~HitList() {
    catalogue_.Add("  checksum of " + std::to_string(count_) +
                   " hits: " + std::to_string(checksum_) +
                   ", draws: " + std::to_string(RogueDataManager::Random().Counter()));
  }

  // The stats come from a sequence of their own, so that only the hits use the run's draws.
  int Stat(int most) { return stats_.RangeInt(0, most); }
  // The upper bound is exclusive, as in Stat(), so this gives the values 0 to 5.
  TYPE AnyElement() { return static_cast<TYPE>(stats_.RangeInt(0, 6)); }

  void Add(const CharacterData& from, const CharacterData& to, const DamageInfo& hit) {
    // Writes out the first hit and every 500th after it, which makes ten lines for 5000 hits.
    if (count_++ % 500 == 0) {
      catalogue_.Add("  " + Describe(from) + " on " + Describe(to) + ": " + FloatText(hit.BaseNum) +
                     " x " + FloatText(hit.Amplifier) + " = " + std::to_string(hit.Num()));
    }
    // Takes the bits of the floats, so a difference in the last place shows even where the printed
    // number is the same. The unsigned arithmetic wraps around on overflow, and the factor makes
    // the order of the hits count.
    checksum_ = checksum_ * 31 + std::bit_cast<uint32_t>(hit.BaseNum);
    checksum_ = checksum_ * 31 + std::bit_cast<uint32_t>(hit.Amplifier);
    checksum_ = checksum_ * 31 + static_cast<uint32_t>(hit.Num());
  }

 private:
  static std::string Describe(const CharacterData& fighter) {
    return std::string(Element::GetName(fighter.GetElement())) + " " +
           std::to_string(fighter.attack) + "/" + std::to_string(fighter.defense);
  }

  Catalogue& catalogue_;
  Random::RandomXS stats_{42};
  int count_ = 0;
  uint32_t checksum_ = 0;
};

// The order of these calls decides which number goes to which field, so rearranging them changes
// all later hits.
void Arm(HitList& hits, std::derived_from<CharacterData> auto& fighter) {
  fighter.attack = hits.Stat(3000);
  fighter.defense = hits.Stat(3000);
  fighter.elementType = hits.AnyElement();
  fighter.protectRateCount = hits.Stat(2);
}

void Arm(HitList& hits, PlayerPower& power) {
  power.attack = hits.Stat(100);
  power.attackItem = hits.Stat(100);
  power.defense = hits.Stat(100);
  power.armamentAttack = hits.Stat(500);
  power.armamentDefense = hits.Stat(500);
  power.weaponElement = hits.AnyElement();
  power.braveChainCount = hits.Stat(5);
  power.braveChainBonus = 0.1f * static_cast<float>(power.braveChainCount);
  // The same power is armed again for each hit, so the slots are emptied first. About a quarter
  // stay empty, and those use up no further stats.
  for (auto& slot : power.vorns) {
    slot.reset();
    if (hits.Stat(4) == 0) continue;
    VornPower& vorn = slot.emplace();
    vorn.attack = hits.Stat(3000);
    vorn.defense = hits.Stat(3000);
    vorn.element = hits.AnyElement();
    vorn.bursted = hits.Stat(2);
    vorn.weaponBonus = hits.Stat(2) ? 1.2f : 1.0f;
    vorn.shieldBonus = hits.Stat(2) ? 1.2f : 1.0f;
    // From 1.00 to 1.29. The division by 7 below gives fractions that a float cannot hold exactly,
    // which brings rounding into the results.
    vorn.attackFactor = static_cast<float>(100 + hits.Stat(30)) / 100;
    vorn.defensePlus = static_cast<float>(hits.Stat(90)) / 7;
  }
}

TEST(CoreCatalogue, Damage) {
  constexpr int kHits = 5000;
  Catalogue catalogue("tests/exact/dungeon/core/Damage.txt");
  const auto content = TestContent::Shared();
  PlayerPower power;
  EnemyClass from;
  MakeFighter(from);
  EnemyClass to;
  MakeFighter(to);
  from.excelEnemyData->CriticalDamageRate = 150;
  from.AddDriverParam("SOLO_DUEL_AMPLIFY_DUNGEON:id=1&amp=1.1&limitbreak_bonus=0.07");
  {
    // The run is made before the list, so the list seeds the generator last and is destroyed
    // first, while the draws can still be counted.
    TestRun run;
    HitList hits("enemies on each other", catalogue);
    for (int i = 0; i < kHits; ++i) {
      Arm(hits, from);
      Arm(hits, to);
      hits.Add(from, to, CalculationBattle::CalcDamage(from, to, hits.Stat(2)));
    }
  }
  {
    TestRun run;
    HitList hits("enemies on the player", catalogue);
    for (int i = 0; i < kHits; ++i) {
      Arm(hits, from);
      Arm(hits, run.player);
      Arm(hits, power);
      hits.Add(from, run.player,
               CalculationBattle::CalcDamageEnemyToPlayer(from, power, hits.Stat(2)));
    }
  }
  {
    TestRun run;
    HitList hits("the player on enemies, then the shares of bursted vorns", catalogue);
    // One attack gives several hits, so fewer rounds are needed, and the number in the closing
    // line is that of the hits, not of the rounds.
    for (int i = 0; i < kHits / 4; ++i) {
      Arm(hits, to);
      Arm(hits, power);
      run.player.weakenedRateCount = hits.Stat(2);
      for (const auto& hit : CalculationBattle::CalcDamagesToEnemy(power, to, hits.Stat(2))) {
        hits.Add(run.player, to, hit);
      }
    }
  }
  for (bool isSoloDuel : {false, true}) {
    TestRun run;
    PartyDouble battle(run);
    battle.isSoloDuel = isSoloDuel;
    run.engine.StageLoad(101);
    from.pvpData.partyNo = 1;
    battle.field = {&from, &to};
    // Made after the stage is loaded, so its seeding sets aside any draws used by the loading. Its
    // stats start from the same seed and are taken in the same order as in the first section, so
    // the fighters get the same stats there and here.
    HitList hits(isSoloDuel ? "members in the tower" : "members in a party battle", catalogue);
    for (int i = 0; i < kHits; ++i) {
      Arm(hits, from);
      Arm(hits, to);
      hits.Add(from, to, CalculationBattle::CalcDamage(from, to, hits.Stat(2)));
    }
  }
  catalogue.Compare();
}

}  // namespace
}  // namespace RogueLib
