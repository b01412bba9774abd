// What members gain before the first turn: from what their party has in common, from their vorns'
// souls, and from the friend who covers them. Amounts of one name are added up and applied once.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/Run.h"
#include "foundation/Configure.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/PvpUnificationRule.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

using Changes = OrderedMap<std::string, int>;
using Members = RoguePVP::Characters::Members;

// True for a party without members, and for a trait that is none of the three.
bool AllShare(const Members& members, const Master::PvpUnificationRule::Condition& condition) {
  using Trait = Master::PvpUnificationRule::Trait;
  return std::ranges::all_of(members, [&](const RoguePVP::Character* member) {
    const EnemyClass& enemy = member->enemyClass();
    switch (condition.trait) {
      case Trait::Property:
        return enemy.IsProperty(condition.word);
      case Trait::DriverParam:
        return enemy.IsDriverParam(condition.word);
      case Trait::RaceType:
        return enemy.IsRaceType(condition.word);
      default:
        return true;
    }
  });
}

// The souls of one party's living members.
class SoulRound {
 public:
  explicit SoulRound(Members members) : members_(std::move(members)) {}

  void Invoke(RoguePVP::Character& bearer) {
    const PVPData& role = bearer.enemyClass().pvpData;
    // Opens an entry even for a bearer whose souls all fail, since Apply passes over members
    // without one.
    own_[bearer.enemyNo];
    for (const auto& soul : role.vorn->PvpSouls) {
      if (!soul) continue;
      // A leader's souls all work, and so do a cover's except jewels; the rest depend on their
      // Prob. A sure soul rolls no dice, so who leads and the order of souls shift the random
      // numbers that follow.
      const bool isSure = role.IsLeader || (role.outside && !soul->IsJewel);
      if (!isSure && !run::Dice().Probability(soul->Prob)) continue;
      // A jewel serves its bearer alone and does not set enchantOn.
      if (soul->IsJewel) {
        soul->AddChangesTo(own_[bearer.enemyNo]);
        continue;
      }
      // With a target set, a cover's soul goes through GiveToTargets, not into common_, which
      // would reach whoever has an entry in own_.
      if (role.outside && soul->Target.empty()) soul->SetTarget("ALL");
      soul->Target.empty() ? soul->AddChangesTo(common_) : GiveToTargets(*soul);
      bearer.enchantOn = true;
    }
  }

  // Must follow the last Invoke, or early members would miss what later ones add to common_. An
  // own 10 and a common 5 under one name reach the member as a single 15.
  void Apply() {
    for (const RoguePVP::Character* member : members_) {
      if (!own_.contains(member->enemyNo)) continue;
      Changes& changes = own_[member->enemyNo];
      for (const auto& [name, amount] : common_) changes[name] += amount;
      member->enemyClass().ModifyDriverParams(changes);
    }
  }

  const Members& members() const { return members_; }

 private:
  void GiveToTargets(const Master::PvpSoul& soul) {
    for (const RoguePVP::Character* member : members_) {
      if (member->enemyClass().HasAttribute(soul.Target)) soul.AddChangesTo(own_[member->enemyNo]);
    }
  }

  const Members members_;
  OrderedMap<int, Changes> own_;  // by enemy number: only who stands here gets what is common
  Changes common_;
};

// The setting is a fraction: 200 at 0.25 gives 50.
int FriendsShare(int value, const char* setting, float usual) {
  return Calculation::Truncate(static_cast<float>(value) * Configure::GetFloat(setting, usual));
}

}  // namespace

// The tower's monsters have no souls.
std::vector<RoguePVP::Party*> PVPEngine::PartiesWithSouls(bool isSoloDuel) const {
  std::vector<RoguePVP::Party*> parties = partys->FindAllParty();
  // Leaves party 1 alone in the tower.
  if (isSoloDuel) std::erase_if(parties, [](const auto* party) { return party->partyNo != 1; });
  return parties;
}

void PVPEngine::UnificationRule(bool isSoloDuel) {
  const auto rules = Master::PvpUnificationRule::Enabled(
      UserData::Instance().GetTimeTableContent("EnabledPvpUnificationRules"));
  for (RoguePVP::Party* party : PartiesWithSouls(isSoloDuel)) {
    // The condition is asked of the whole party, but the gain goes to its living members only.
    const Members members = characters->FindInParty(party->partyNo);
    Changes changes;
    // Emptied first, so that a repeated call does not list the same souls twice.
    party->partySoulNo.clear();
    for (const auto& unity : rules) {
      const auto soul = Master::PvpSoul::Dict.Find(unity->PvpSoulNo);
      // A rule whose soul is not in the table is passed over.
      if (!soul || !AllShare(members, unity->ParseCond())) continue;
      party->partySoulNo.push_back(soul->Id);
      soul->AddChangesTo(changes);
    }
    for (const RoguePVP::Character* member : characters->FindAliveInParty(party->partyNo)) {
      member->enemyClass().ModifyDriverParams(changes);
    }
  }
}

void PVPEngine::UseBootSkill(bool isSoloDuel) {
  // Stands outside the loop, so it holds across all parties and not for each.
  bool hasCoverSpoken = false;  // only the first one's souls count
  for (const RoguePVP::Party* party : PartiesWithSouls(isSoloDuel)) {
    // A round for each party keeps the common amounts of one from reaching the other.
    SoulRound round(characters->FindInPartyforDSoul(party->partyNo));
    for (RoguePVP::Character* member : round.members()) {
      // Invoke reads the vorn's souls and needs one. Asked before the cover check, so a cover
      // without a vorn does not use up the single chance.
      if (!member->enemyClass().pvpData.vorn) continue;
      if (member->outside && std::exchange(hasCoverSpoken, true)) continue;
      round.Invoke(*member);
    }
    round.Apply();
  }
}

void PVPEngine::FriendBoost(bool isSoloDuel) {
  const Members friends = characters->FindInCoverParty(1);
  const Members living = characters->FindAliveInParty(1);
  // Without the tower, a friend or a living member there is nothing to give, and front() below
  // needs both lists filled.
  if (!isSoloDuel || friends.empty() || living.empty()) return;
  const EnemyClass& giver = friends.front()->enemyClass();
  EnemyClass& taker = living.front()->enemyClass();

  const int hitPoints =
      FriendsShare(giver.maxHitPoint, "SoloDuel.Correction.Friend.hitpoint", 0.5f);
  // Both rise by the same amount, so the damage already taken stays as it was: 800 of 1000 with a
  // gain of 500 becomes 1300 of 1500.
  taker.maxHitPoint += hitPoints;
  taker.hitPoint += hitPoints;
  taker.attack += FriendsShare(giver.attack, "SoloDuel.Correction.Friend.attack", 0.25f);
  taker.defense += FriendsShare(giver.defense, "SoloDuel.Correction.Friend.defense", 0.25f);
}

}  // namespace RogueLib
