/*
 * Owns the parties of a battle and passes turns, hit point questions and placing on to them. Field
 * and cover parties sit in two lists with a common lookup, but turns and the end of the game
 * concern the field list. Before SetParty can place a party, its members must be in the roster and
 * its formation set. The points come from the current map, and the chosen positions go to
 * PVPEnemyManager.
 */
#include "partybattle/battle/parties/Partys.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "partybattle/battle/members/PVPEnemyManager.h"

namespace RoguePVP {
namespace {

using RogueLib::MapManager;
using RogueLib::POINTINT;

// Holds for each list by itself, so six field parties still leave room for six cover parties.
constexpr size_t kMostParties = 6;
constexpr int kLastPartyWithTurns = 9;

// Empty, with a line in the log, for a stage that is no field.
std::vector<POINTINT> PointsOfField() {
  const auto& byRoom = run::Map().enemyPointDictList;
  const auto points = byRoom.find(1);
  if (points != byRoom.end() && !points->second.empty()) return points->second;
  engine::Log::Write("not found Stage Enemy Point");
  return {};
}

bool Place(RogueLib::PVPEnemyManager& members, const Character& member, const POINTINT& point) {
  if (!run::Map().IsMovableEnemy(member.enemyClass(), point)) return false;
  members.SetPosition(member.enemyNo, point);
  return true;
}

}  // namespace

Party* Partys::Get(const List& list, int partyNo) {
  const auto party = std::ranges::find(list, partyNo, &Party::partyNo);
  return party == list.end() ? nullptr : party->get();
}

Party* Partys::Add(List& list, int partyNo) {
  // Looking first keeps a number from appearing twice in a list and still answers for a known
  // party when the list is full.
  if (Party* party = Get(list, partyNo)) return party;
  if (list.size() < kMostParties) {
    // Since unique_ptr holds each party, pointers handed out earlier stay valid when the vector
    // grows.
    return list.emplace_back(std::make_unique<Party>(roster_, partyNo)).get();
  }
  engine::Log::Write("PARTY MAX");
  return nullptr;
}

std::vector<Party*> Partys::All(const List& list) {
  std::vector<Party*> parties;
  for (const auto& party : list) parties.push_back(party.get());
  return parties;
}

Party* Partys::FromEnemy(int enemyNo) const {
  const Character* member = roster_.Get(enemyNo);
  return member ? Get1(member->partyNo) : nullptr;
}

std::vector<Party*> Partys::FindActiveParty() const {
  std::vector<Party*> parties = FindAllParty();
  // A party with nobody on the field also totals 0 and is dropped.
  std::erase_if(parties, [](Party* party) { return party->GetTotalHitPointNow() == 0; });
  return parties;
}

// Without parties nothing has ended, but a party whose members are not on the field yet counts as
// fallen, so ask only once they are there.
bool Partys::IsGameEnd() const {
  return std::ranges::any_of(party1list,
                             [](const auto& party) { return party->GetTotalHitPointNow() == 0; });
}

float Partys::GetHitPointRate(int partyNo) const {
  Party* party = Get1(partyNo);
  return party ? party->GetHitPointRate() : 0;
}

// --- taking the field ---

void Partys::SetFormation(int partyNo, FORMATION::TYPE type) {
  if (Party* party = Get1(partyNo)) party->SetFormation(type);
}

bool Partys::SetParty(const Party* party) {
  // No party means nothing to place, which counts as success. A formation that is still UNDEFINED
  // gives false below.
  if (!party) return true;
  const Characters::Members members = roster_.FindInParty(party->partyNo);
  if (party->formation == FORMATION::TYPE::FIXNUMBER) return SetStageFixNumber(members);
  return party->formation == FORMATION::TYPE::RANDOM && SetStageRandom(members);
}

// Where some points are marked for party 2, each party keeps to its own.
bool Partys::SetStageRandom(const Characters::Members& members) {
  constexpr int kTries = 100;
  const std::vector<POINTINT> points = PointsOfField();
  if (points.empty()) return false;
  const bool hasSides = std::ranges::count(points, 2, &POINTINT::Value) > 0;
  const auto findsPlace = [&](const Character* member) {
    // A draw of the other side's point uses up a try as well: if half of the points are the
    // party's own, about 50 of the 100 draws reach Place.
    for (int tries = 0; tries < kTries; ++tries) {
      const POINTINT& point = run::Dice().Lots(points);
      if (hasSides && point.Value != member->partyNo) continue;
      if (Place(roster_.members, *member, point)) return true;
    }
    return false;
  };
  // This stops at the first member without a place; those placed before it keep their positions
  // although the answer is false.
  if (std::ranges::all_of(members, findsPlace)) return true;
  engine::Log::Write("配置位置が不足している可能性あり:" + std::to_string(points.size()) + ' ' +
                     std::to_string(members.size()) + (hasSides ? " True" : " False"));
  return false;
}

// The third member of party 2 stands on point 23. One without a free point stays off the field.
bool Partys::SetStageFixNumber(const Characters::Members& members) {
  const std::vector<POINTINT> points = PointsOfField();
  for (int place = 1; const Character* member : members) {
    // The place moves on even when no point is found: if 12 is not marked, the second member of
    // party 1 is passed over and the third still looks for 13.
    const auto point = std::ranges::find(points, member->partyNo * 10 + place++, &POINTINT::Value);
    if (point != points.end()) Place(roster_.members, *member, *point);
  }
  return !points.empty();
}

// --- whose turn it is ---

std::vector<Party*> Partys::TakingTurns() const {
  std::vector<Party*> parties = FindAllParty();
  std::erase_if(parties, [](const Party* party) { return party->partyNo > kLastPartyWithTurns; });
  return parties;
}

void Partys::SetTurnFirst() {
  for (Party* party : TakingTurns()) party->SetTurnFirst();
}

void Partys::SetTurnRandom() {
  for (Party* party : TakingTurns()) party->SetTurnRandom();
}

int Partys::NextCharacterEnemyNo(int enemyNo) {
  int partyNo = 0;
  // The loop does not stop at a match, because SetTurnEnemyNo also takes the turn away from the
  // parties that lack this enemy.
  for (Party* party : TakingTurns()) {
    if (party->SetTurnEnemyNo(enemyNo)) partyNo = party->partyNo;
  }
  return partyNo;
}

void Partys::NextCharacterRandom(int partyNo) {
  if (Party* party = Get1(partyNo)) party->SetTurnRandom();
}

int Partys::TurnCharacterNo(int partyNo) const {
  const Party* party = Get1(partyNo);
  return party ? party->nowCharacterNo : 0;
}

// With parties 1 and 2 the answer for 1 is 2 and for 2 is 1. A lone party gets 0, which
// Rule::NextTurnRandom reports as no next turn.
int Partys::TurnChange(int partyNo) const {
  for (const auto& party : party1list) {
    if (party->partyNo != partyNo) return party->partyNo;
  }
  return 0;
}

std::string Partys::ToString() const {
  std::string text;
  for (const auto& party : party1list) text += party->ToString() + '\n';
  return text;
}

void Partys::Register() {
  using P = Partys;
  engine::Registry::Class<P>("RoguePVP.Partys")
      .ForScripts()
      .Property<&P::FindAllParty>("party1list")
      .Property<&P::FindCoverParty>("party2list")
      .Operations<&P::Get1, &P::Get2, &P::FromEnemy, &P::FindAllParty, &P::FindCoverParty,
                  &P::FindActiveParty, &P::IsGameEnd, &P::GetHitPointRate, &P::SetFormation,
                  &P::TurnCharacterNo, &P::ToString>();
}

}  // namespace RoguePVP
