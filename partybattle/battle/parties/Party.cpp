/*
 * Answers questions about one side of a battle: what its vorns have in common, how many hit points
 * are left, whose turn it is and what a used item does. It keeps no member list but asks the
 * roster anew each time. Questions about vorns go through Vorns, hit point totals through
 * CalcHitPoint, which also raises a stored high mark. SetTurnFirst sums totalHitPoint, the base
 * that GetHitPointRate divides by.
 */
#include "partybattle/battle/parties/Party.h"

#include <algorithm>
#include <climits>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/battle/PartyBattlePort.h"

namespace RoguePVP {

using RogueLib::Calculation;
using RogueLib::EnemyClass;

bool Party::CountUp(int& count) {
  if (count == INT_MAX) return false;
  ++count;
  return true;
}

// The raised value waits in _countPropertyNew, so repeated calls before updateProperty add one in
// all: from 3, two calls both leave 4 waiting.
bool Party::countupProperty() {
  if (countProperty == INT_MAX) return false;
  _countPropertyNew = countProperty + 1;
  return true;
}

bool Party::updatedMaxHitPoint(int val) {
  if (countMaxHitpoint >= val) return false;
  countMaxHitpoint = val;
  return true;
}

// --- its members together ---

std::vector<const MonsterVorn*> Party::Vorns() const {
  // Members without a vorn are left out, so the sums and property checks built on this pass over
  // them. The pointers are borrowed from the characters.
  std::vector<const MonsterVorn*> vorns;
  for (const Character* member : Members()) {
    if (member->vorn) vorns.push_back(member->vorn.get());
  }
  return vorns;
}

int Party::brave() const {
  int sum = 0;
  for (const MonsterVorn* vorn : Vorns()) sum += vorn->BraveGuage();
  return sum;
}

int Party::maxRarity() const {
  int highest = 0;
  for (const MonsterVorn* vorn : Vorns()) highest = std::max(highest, vorn->Rarity());
  return highest;
}

int Party::cost() const {
  int sum = 0;
  for (const MonsterVorn* vorn : Vorns()) sum += vorn->Cost();
  return sum;
}

RogueLib::ELEMENT::TYPE Party::elementType() const {
  OrderedMap<std::string, int> counts;
  for (const MonsterVorn* vorn : Vorns()) ++counts[vorn->Property()];
  // The view points into a key of counts, so the map has to outlive it. Counts of 2, 2 and 1 set
  // the name, clear it at the tie, then change nothing; with 1, 1 and 2 the last sets it again.
  std::string_view commonest;
  int most = 0;
  for (const auto& [property, count] : counts) {
    if (count >= most) commonest = count > most ? std::string_view(property) : "";
    most = std::max(most, count);
  }
  return RogueLib::ELEMENT::Element::GetType(commonest);
}

bool Party::IsVornCardId(int cardId) const {
  return std::ranges::count(Vorns(), cardId, &MonsterVorn::CardId) > 0;
}

bool Party::IsSameProperty() const {
  const auto vorns = Vorns();
  return !vorns.empty() && std::ranges::count(vorns, vorns.front()->Property(),
                                              &MonsterVorn::Property) == std::ssize(vorns);
}

// A dead member makes this false, but a party with nobody on the field passes, as all_of holds for
// an empty range. IsNoDead behaves the same way.
bool Party::IsMaxHitPoint() const {
  return std::ranges::all_of(Members(), [](const Character* member) {
    return member->IsAlive() && member->enemyClass().hitPoint >= member->enemyClass().maxHitPoint;
  });
}

bool Party::IsMaxMember() const { return Members().size() == Partys::MAX_PLAYER; }

bool Party::IsNoDead() const { return std::ranges::all_of(Members(), &Character::IsAlive); }

int64_t Party::GetMvpVornId() const {
  const bool isLogged = Configure::GetBool("Game.DebugPvp.Point");
  int64_t best = 0;
  // Starting at the lowest number lets a living member that has dealt 0 still be chosen.
  int64_t most = INT64_MIN;
  for (const Character* member : Members()) {
    if (!member->vorn) continue;
    const int64_t dealt = member->enemyClass().pvpData.yoDamage;
    if (isLogged) {
      engine::Log::Write("vornId:" + std::to_string(member->vorn->Id) + " yoDamage:" +
                         std::to_string(dealt) + " dead:" + (member->IsAlive() ? "False" : "True"));
    }
    // An equal total does not replace the earlier member, so the first in roster order wins a tie.
    // The dead are skipped here, after they have been logged.
    if (!member->IsAlive() || dealt <= most) continue;
    most = dealt;
    best = member->vorn->Id;
  }
  return best;
}

// Asking for a total is not a pure read: each result also goes to updatedMaxHitPoint, so the
// getters built on this cannot be const. The sum runs in 64 bits because large members together
// could overflow an int, and is then cut to the range from 0 to INT_MAX.
template <class Points>
int Party::CalcHitPoint(Points pointsOf) {
  int64_t sum = 0;
  for (const Character* member : Members()) {
    if (!member->enemyClass().IsSplitChild()) sum += pointsOf(member->enemyClass());
  }
  const int total = static_cast<int>(std::clamp<int64_t>(sum, 0, INT_MAX));
  updatedMaxHitPoint(total);
  return total;
}

int Party::GetTotalHitPointNow() {
  return CalcHitPoint([](const EnemyClass& member) { return member.hitPoint; });
}

int Party::GetTotalMaxHitPoint() {
  return CalcHitPoint([](const EnemyClass& member) { return member.maxHitPoint; });
}

int Party::GetTotalHitPointNowExclude(int exclude_no) {
  // Here -1 means that nobody is excluded, and then the real hit points are summed instead of the
  // shown ones.
  if (exclude_no == -1) return GetTotalHitPointNow();
  return CalcHitPoint([&](const EnemyClass& member) {
    if (member.enemyNo == exclude_no) return 0;
    return Port<PartyBattlePort>::Get().ShownHitPoint(member.enemyNo, member.hitPoint);
  });
}

float Party::GetHitPointRate() {
  const auto now = static_cast<float>(GetTotalHitPointNow());
  // A total of 0 would mean dividing by zero. With 150 points left of 600 the result is 25.
  return totalHitPoint == 0 ? 0 : now / static_cast<float>(totalHitPoint) * 100;
}

// --- turns ---

void Party::SetFormation(FORMATION::TYPE type) {
  formation = type;
  const Characters::Members members = Members();
  const auto element = [](const Character* member) { return member->enemyClass().GetElement(); };
  // The members must be on the field before the formation is set, since an empty party earns
  // nothing. This compares the elements of the battle bodies, not the vorns' properties as
  // IsSameProperty does.
  if (!members.empty() &&
      std::ranges::count(members, element(members.front()), element) == std::ssize(members)) {
    countupProperty();
  }
}

// nowCharacterNo doubles as the lowest number found so far, with 0 for none yet, so a member
// numbered 0 is skipped. Members 12, 11 and 13 give 11. The dead are included.
void Party::SetTurnFirst() {
  totalHitPoint = nowCharacterNo = 0;
  for (const Character* member : Members()) {
    if (member->enemyNo == 0) continue;
    totalHitPoint += member->enemyClass().maxHitPoint;
    if (nowCharacterNo == 0 || member->enemyNo < nowCharacterNo) nowCharacterNo = member->enemyNo;
  }
}

void Party::SetTurnRandom() {
  const Characters::Members living = roster_.FindAliveInParty(partyNo);
  nowCharacterNo = living.empty() ? 0 : run::Dice().Lots(living)->enemyNo;
}

bool Party::HasMember(int enemyNo) const {
  const Character* character = roster_.Get(enemyNo);
  // Cover members carry the same party number, so the number alone would let one of them take a
  // field turn.
  return character && character->partyNo == partyNo && !character->outside;
}

// A party without this enemy loses its turn, which Partys::NextCharacterEnemyNo relies on when it
// moves the turn between parties.
bool Party::SetTurnEnemyNo(int enemyNo) {
  nowCharacterNo = HasMember(enemyNo) ? enemyNo : 0;
  return nowCharacterNo != 0;
}

// The list may mix several parties. The first entry that belongs here gets the turn, dead or
// alive; without a match nowCharacterNo keeps its value.
void Party::SetFirstMoveCharacter(const std::vector<int>& sequentialCharacterList) {
  const auto first = std::ranges::find_if(sequentialCharacterList,
                                          [this](int enemyNo) { return HasMember(enemyNo); });
  if (first != sequentialCharacterList.end()) nowCharacterNo = *first;
}

void Party::Update() {
  Character* member = roster_.Get(nowCharacterNo);
  if (member && member->IsAlive()) member->Update();
}

// --- items ---

void Party::UseItem(const UserRecords::StackItem& item) {
  struct Effect {
    std::string_view special;
    void (Party::*use)(int);
    int unit;
  };
  // The unit scales the item's parameter: an assist item with 3 adds 300 to the gauge. A special
  // that is not listed does nothing.
  static constexpr Effect kEffects[] = {
      {"heal", &Party::UseItem_Heal, 1},        {"attack", &Party::UseItem_Attack, 1},
      {"defense", &Party::UseItem_Defense, 1},  {"resurrect", &Party::UseItem__Resurrect, 1},
      {"assist", &Party::UseItem__Assist, 100}, {"overkill", &Party::UseItem__Overkill, 1},
  };
  for (const Effect& effect : kEffects) {
    if (effect.special == item.Special()) (this->*effect.use)(item.Param() * effect.unit);
  }
}

void Party::UseItem_Heal(int val) {
  for (const Character* member : roster_.FindAliveInParty(partyNo)) {
    EnemyClass& body = member->enemyClass();
    const int amount = Calculation::CalcPercent(body.maxHitPoint, val);
    body.AddHitPoint(amount);
    Configure::Log("Dev", "UseItem_Heal:" + std::to_string(amount));
  }
}

void Party::UseItem_Attack(int val) {
  for (const Character* member : roster_.FindAliveInParty(partyNo)) {
    // The gain is a share of the current attack, so items compound: 200 raised by 10 percent is
    // 220, and a second item makes 242. BoostAttack gets the new attack, not the gain, so it has
    // to come after the addition.
    int& attack = member->enemyClass().attack;
    attack += Calculation::CalcPercent(attack, val);
    if (member->vorn) Port<PartyBattlePort>::Get().BoostAttack(member->vorn->Id, attack);
  }
}

void Party::UseItem_Defense(int val) {
  for (const Character* member : roster_.FindAliveInParty(partyNo)) {
    int& defense = member->enemyClass().defense;
    defense += Calculation::CalcPercent(defense, val);
    if (member->vorn) Port<PartyBattlePort>::Get().BoostDefense(member->vorn->Id, defense);
  }
}

void Party::UseItem__Resurrect(int) {
  for (const Character* member : Members()) {
    EnemyClass& body = member->enemyClass();
    // The living are filled up too, and taking the larger value keeps hit points above the maximum
    // from being lowered.
    body.hitPoint = std::max(body.hitPoint, body.maxHitPoint);
  }
}

void Party::UseItem__Assist(int val) {
  PartyBattlePort& tower = Port<PartyBattlePort>::Get();
  // The gauge stops at the full mark: 1000 plus 300 gives 1200.
  tower.SetAssistGauge(std::min(tower.AssistGauge() + val, kFullAssistGauge));
}

void Party::UseItem__Overkill(int val) { RogueLib::PVPEngine::Instance().UsedCandy += val; }

std::string Party::ToString() const {
  std::string text = "[partyNo=" + std::to_string(partyNo) +
                     ", nowCharacterNo=" + std::to_string(nowCharacterNo) +
                     ", totalHitPoint=" + std::to_string(totalHitPoint) + "] ";
  for (const Character* member : Members()) text += member->ToString();
  return text;
}

void Party::Register() {
  using Formation = FORMATION::TYPE;
  engine::Registry::Enumeration<Formation>("RoguePVP.FORMATION.TYPE")
      .ForScripts()
      .Entry("UNDEFINED", Formation::UNDEFINED)
      .Entry("RANDOM", Formation::RANDOM)
      .Entry("FIXNUMBER", Formation::FIXNUMBER);

  using P = Party;
  // The properties are worked out at each read, while the fields are the stored counts themselves.
  engine::Registry::Class<P>("RoguePVP.Party")
      .ForScripts()
      .Fields<&P::partySoulNo, &P::countSkill3, &P::countSkill5, &P::countSkill8, &P::countProperty,
              &P::countTurn5, &P::countTurn10, &P::countMaxHitpoint, &P::countWinTurn8,
              &P::countNoDead, &P::countNoDamage, &P::countSkillFinished, &P::IsKilledBoss,
              &P::countUseAssistSkill, &P::partyNo, &P::nowCharacterNo, &P::totalHitPoint,
              &P::formation>()
      .Property<&P::brave>("brave")
      .Property<&P::maxRarity>("maxRarity")
      .Property<&P::cost>("cost")
      .Property<&P::elementType>("elementType")
      .Property<&P::IsSameProperty>("IsSameProperty")
      .Property<&P::IsMaxHitPoint>("IsMaxHitPoint")
      .Property<&P::IsMaxMember>("IsMaxMember")
      .Property<&P::IsNoDead>("IsNoDead")
      .Operations<&P::countupSkill3, &P::countupSkill5, &P::countupSkill8, &P::countupTurn5,
                  &P::countupTurn10, &P::countupWinTurn8, &P::countupNoDead, &P::countupNoDamage,
                  &P::_countupSkillFinished, &P::countupUseAssistSkill, &P::countupProperty,
                  &P::updateProperty, &P::IsVornCardId, &P::GetMvpVornId, &P::GetTotalHitPointNow,
                  &P::GetTotalMaxHitPoint, &P::GetTotalHitPointNowExclude, &P::GetHitPointRate,
                  &P::UseItem, &P::UseItem_Heal, &P::UseItem_Attack, &P::UseItem_Defense,
                  &P::UseItem__Resurrect, &P::UseItem__Assist, &P::UseItem__Overkill,
                  &P::ToString>();
}

}  // namespace RoguePVP
