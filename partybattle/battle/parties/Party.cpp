#include "partybattle/battle/parties/Party.h"

#include <algorithm>
#include <climits>

#include "account/MonsterVorn.h"
#include "dungeon/core/run/RogueDataManager.h"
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
  int64_t most = INT64_MIN;
  for (const Character* member : Members()) {
    if (!member->vorn) continue;
    const int64_t dealt = member->enemyClass().pvpData.yoDamage;
    if (isLogged) {
      engine::Log::Write("vornId:" + std::to_string(member->vorn->Id) + " yoDamage:" +
                         std::to_string(dealt) + " dead:" + (member->IsAlive() ? "False" : "True"));
    }
    if (!member->IsAlive() || dealt <= most) continue;
    most = dealt;
    best = member->vorn->Id;
  }
  return best;
}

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
  if (exclude_no == -1) return GetTotalHitPointNow();
  return CalcHitPoint([&](const EnemyClass& member) {
    if (member.enemyNo == exclude_no) return 0;
    return Port<PartyBattlePort>::Get().ShownHitPoint(member.enemyNo, member.hitPoint);
  });
}

float Party::GetHitPointRate() {
  const auto now = static_cast<float>(GetTotalHitPointNow());
  return totalHitPoint == 0 ? 0 : now / static_cast<float>(totalHitPoint) * 100;
}

// --- turns ---

void Party::SetFormation(FORMATION::TYPE type) {
  formation = type;
  const Characters::Members members = Members();
  const auto element = [](const Character* member) { return member->enemyClass().GetElement(); };
  if (!members.empty() &&
      std::ranges::count(members, element(members.front()), element) == std::ssize(members)) {
    countupProperty();
  }
}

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
  nowCharacterNo = living.empty() ? 0 : RogueLib::RogueDataManager::Random().Lots(living)->enemyNo;
}

bool Party::HasMember(int enemyNo) const {
  const Character* character = roster_.Get(enemyNo);
  return character && character->partyNo == partyNo && !character->outside;
}

bool Party::SetTurnEnemyNo(int enemyNo) {
  nowCharacterNo = HasMember(enemyNo) ? enemyNo : 0;
  return nowCharacterNo != 0;
}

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
    body.hitPoint = std::max(body.hitPoint, body.maxHitPoint);
  }
}

void Party::UseItem__Assist(int val) {
  PartyBattlePort& tower = Port<PartyBattlePort>::Get();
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
  engine::Registry::Class<P>("RoguePVP.Party")
      .ForScripts()
      .Field("partySoulNo", &P::partySoulNo)
      .Field("countSkill3", &P::countSkill3)
      .Field("countSkill5", &P::countSkill5)
      .Field("countSkill8", &P::countSkill8)
      .Field("countProperty", &P::countProperty)
      .Field("countTurn5", &P::countTurn5)
      .Field("countTurn10", &P::countTurn10)
      .Field("countMaxHitpoint", &P::countMaxHitpoint)
      .Field("countWinTurn8", &P::countWinTurn8)
      .Field("countNoDead", &P::countNoDead)
      .Field("countNoDamage", &P::countNoDamage)
      .Field("countSkillFinished", &P::countSkillFinished)
      .Field("IsKilledBoss", &P::IsKilledBoss)
      .Field("countUseAssistSkill", &P::countUseAssistSkill)
      .Field("partyNo", &P::partyNo)
      .Field("nowCharacterNo", &P::nowCharacterNo)
      .Field("totalHitPoint", &P::totalHitPoint)
      .Field("formation", &P::formation)
      .Property<&P::brave>("brave")
      .Property<&P::maxRarity>("maxRarity")
      .Property<&P::cost>("cost")
      .Property<&P::elementType>("elementType")
      .Property<&P::IsSameProperty>("IsSameProperty")
      .Property<&P::IsMaxHitPoint>("IsMaxHitPoint")
      .Property<&P::IsMaxMember>("IsMaxMember")
      .Property<&P::IsNoDead>("IsNoDead")
      .Operation<&P::countupSkill3>("countupSkill3")
      .Operation<&P::countupSkill5>("countupSkill5")
      .Operation<&P::countupSkill8>("countupSkill8")
      .Operation<&P::countupTurn5>("countupTurn5")
      .Operation<&P::countupTurn10>("countupTurn10")
      .Operation<&P::countupWinTurn8>("countupWinTurn8")
      .Operation<&P::countupNoDead>("countupNoDead")
      .Operation<&P::countupNoDamage>("countupNoDamage")
      .Operation<&P::_countupSkillFinished>("_countupSkillFinished")
      .Operation<&P::countupUseAssistSkill>("countupUseAssistSkill")
      .Operation<&P::countupProperty>("countupProperty")
      .Operation<&P::updateProperty>("updateProperty")
      .Operation<&P::IsVornCardId>("IsVornCardId")
      .Operation<&P::GetMvpVornId>("GetMvpVornId")
      .Operation<&P::GetTotalHitPointNow>("GetTotalHitPointNow")
      .Operation<&P::GetTotalMaxHitPoint>("GetTotalMaxHitPoint")
      .Operation<&P::GetTotalHitPointNowExclude>("GetTotalHitPointNowExclude")
      .Operation<&P::GetHitPointRate>("GetHitPointRate")
      .Operation<&P::UseItem>("UseItem")
      .Operation<&P::UseItem_Heal>("UseItem_Heal")
      .Operation<&P::UseItem_Attack>("UseItem_Attack")
      .Operation<&P::UseItem_Defense>("UseItem_Defense")
      .Operation<&P::UseItem__Resurrect>("UseItem__Resurrect")
      .Operation<&P::UseItem__Assist>("UseItem__Assist")
      .Operation<&P::UseItem__Overkill>("UseItem__Overkill")
      .Operation<&P::ToString>("ToString");
}

}  // namespace RoguePVP
