/*
 * Keeps the record of the current duel or tower run and changes the tower's record in place
 * between battles. A start stores the record and the mode and switches recording off; a tower
 * start may also double the party's hit points. Duel() and Tower() throw until a record is there,
 * so whatever goes through them has to follow a start, whereas the boosts quietly do nothing
 * without one. Questions about items and hit points are answered from the running battle's engine,
 * so they belong inside a battle.
 */
#include "partybattle/scene/records/PVPManagerParam.h"

#include <algorithm>

#include "dungeon/enemy/EnemyClass.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "partybattle/battle/PVPEngine.h"

using MarloxLib::Qs::JsonUtil;

namespace {

// For scripts, which have the server's answers as texts.
void StartDuelByText(PVPManagerParamMode mode, const std::string& history) {
  PVPManagerParam::Instance().StartDuel(mode, JsonUtil::Deserialize(history));
}

void StartTowerByText(const std::string& soloDuel, bool isResumed) {
  PVPManagerParam::Instance().StartTower(JsonUtil::Deserialize(soloDuel), isResumed);
}

// The party sets out with twice its hit points, beyond what any healing gives back. Whoever closes
// the game before the first battle sets out once more.
void AdjustStartHp(SoloDuelHistory& run) {
  // All four must hold. A stage above 1, a rest, a finished run or a used continue each show that
  // the run is past its start, and then its hit points stay as the record has them.
  const bool isSettingOut = run.StageNum <= 1 && !run.HasRested &&
                            run.Progress == SoloDuelHistory::State::Fighting &&
                            run.StatsInfo.CountUsedContinue == 0;
  if (!isSettingOut || !Configure::GetBool("SoloDuel.StartHPAdjust", true)) return;
  constexpr size_t kTowerPartySize = 5;
  for (size_t i = 0; i < std::min(run.VornStatuses.size(), kTowerPartySize); ++i) {
    // The amount is passed by value, so adding Hp to itself doubles it: 1200 becomes 2400. A
    // member with 0 stays at 0, and the sum stops at the largest int32_t.
    SoloDuelHistory::Raise(run.VornStatuses[i].Hp, run.VornStatuses[i].Hp);
  }
}

}  // namespace

void PVPManagerParam::StartDuel(PVPManagerParamMode mode, std::shared_ptr<::PvpHistory> history) {
  PvpHistory = std::move(history);
  PlayMode = mode;
  // Each start resets the recording, so whoever wants one has to set RecordMode after this call.
  // The tower's record is left alone.
  RecordMode = PVPManagerParamRecordMode::None;
}

void PVPManagerParam::StartDuel(PVPManagerParamMode mode, const Json& history) {
  StartDuel(mode, JsonUtil::Deserialize<std::shared_ptr<::PvpHistory>>(history));
}

void PVPManagerParam::StartTower(const Json& soloDuel, bool isResumed) {
  SoloDuelHistory = JsonUtil::Deserialize<std::shared_ptr<::SoloDuelHistory>>(soloDuel);
  PlayMode = PVPManagerParamMode::SoloDuelPlay;
  RecordMode = PVPManagerParamRecordMode::None;
  RecoveryFlag = isResumed;
  // This must come after the record is stored, as Tower() reads it and throws if it is null.
  AdjustStartHp(Tower());
}

PvpHistory& PVPManagerParam::Duel() const {
  if (!PvpHistory) throw engine::Error("No duel has been started");
  return *PvpHistory;
}

SoloDuelHistory& PVPManagerParam::Tower() const {
  if (!SoloDuelHistory) throw engine::Error("No run through the tower has been started");
  return *SoloDuelHistory;
}

bool PVPManagerParam::ChangeNextStage() {
  // The id is taken over even when it is 0, but then StageNum stays as it is. With StageNum 3 and
  // nextStageId 12, the run goes to StageId 12 and StageNum 4. The id isn't cleared here, so call
  // this once for each stage.
  Tower().StageId = nextStageId;
  if (nextStageId == 0) return false;
  ::SoloDuelHistory::Raise(Tower().StageNum);
  return true;
}

void PVPManagerParam::UpdateIsMaxHitPoint() {
  // Reads party 1 from the engine, so it has to be called while the battle just fought is still
  // there. Without that party the flag becomes false.
  const RoguePVP::Party* party = RogueLib::PVPEngine::Instance().partys->Get1(1);
  _IsMaxHitPointLastBattleFlag = party && party->IsMaxHitPoint();
}

void PVPManagerParam::BoostReset() {
  if (!SoloDuelHistory) return;
  for (RoguePVP::VornStatusData& status : SoloDuelHistory->VornStatuses) {
    status.Attack = status.Defense = 0;
  }
}

RoguePVP::VornStatusData* PVPManagerParam::StatusOf(int64_t vornId) const {
  if (!SoloDuelHistory) return nullptr;
  auto& statuses = SoloDuelHistory->VornStatuses;
  // The pointer leads into the record's own vector, so that callers change the record itself.
  // Don't keep it beyond a change to the list.
  const auto found = std::ranges::find(statuses, vornId, &RoguePVP::VornStatusData::Id);
  return found == statuses.end() ? nullptr : &*found;
}

void PVPManagerParam::BoostAttack(int64_t vornId, int val) {
  // The value replaces an earlier boost and isn't added to it; an unknown id is ignored.
  if (RoguePVP::VornStatusData* status = StatusOf(vornId)) status->Attack = val;
}

void PVPManagerParam::BoostDefense(int64_t vornId, int val) {
  if (RoguePVP::VornStatusData* status = StatusOf(vornId)) status->Defense = val;
}

bool PVPManagerParam::TryUseItem(const UserRecords::StackItem& item) const {
  const std::string& kind = item.Special();
  if (kind == "assist") return Tower().AssistGauge < RoguePVP::Party::kFullAssistGauge;
  if (kind == "overkill") return RogueLib::PVPEngine::Instance().UsedCandy == 0;
  // A special kind not named here always counts as having an effect.
  if (kind != "heal" && kind != "resurrect") return true;
  return std::ranges::any_of(
      RogueLib::PVPEngine::Instance().FindInParty(1), [&](const RogueLib::EnemyClass* member) {
        // A dead member makes only "resurrect" useful, while a living one below its maximum makes
        // both kinds useful. With one dead and the others at full strength, "heal" is refused.
        return member->IsDead() ? kind == "resurrect" : member->hitPoint < member->maxHitPoint;
      });
}

bool PVPManagerParam::HasUsed(const UserRecords::StackItem& item) const {
  // Items are compared by their special kind and not by their id, so two different items of one
  // kind block each other.
  return std::ranges::count(usedItems, item.Special(), &UserRecords::StackItem::Special) > 0;
}

bool PVPManagerParam::CanUseItem(const UserRecords::StackItem& item) {
  if (HasUsed(item)) return false;
  // A yes also uses up the kind: the same question asked again gets a no until ResetUsedItem. To
  // ask without that effect, call HasUsed.
  usedItems.push_back(item);
  return true;
}

void PVPManagerParam::Register() {
  using Mode = PVPManagerParamMode;
  engine::Registry::Enumeration<Mode>("PVPManagerParamMode")
      .ForScripts()
      .Entry("PVPplay", Mode::PVPplay)
      .Entry("PVPreplay", Mode::PVPreplay)
      .Entry("Debug", Mode::Debug)
      .Entry("SoloDuelPlay", Mode::SoloDuelPlay);
  using Recording = PVPManagerParamRecordMode;
  engine::Registry::Enumeration<Recording>("PVPManagerParamRecordMode")
      .ForScripts()
      .Entry("None", Recording::None)
      .Entry("Record", Recording::Record)
      .Entry("RecordNoMic", Recording::RecordNoMic);

  using P = PVPManagerParam;
  // Under the names StartDuel and StartTower, scripts reach the two functions above that take
  // texts, not the methods that take Json or a record.
  engine::Registry::Class<P>("PVPManagerParam")
      .ForScripts()
      .Property<&P::Instance>("Instance")
      .Fields<&P::PvpHistory, &P::SoloDuelHistory, &P::PlayMode, &P::RecordMode, &P::RecoveryFlag,
              &P::usedItems, &P::_IsMaxHitPointLastBattleFlag, &P::nextStageId>()
      .Property<&P::IsNoUseItem>("IsNoUseItem")
      .Property<&P::IsMaxHitPointLastBattle>("IsMaxHitPointLastBattle")
      .Operations<&P::GetPVPParamInstance>()
      .Operation<&StartDuelByText>("StartDuel")
      .Operation<&StartTowerByText>("StartTower")
      .Operations<&P::ChangeNextStage, &P::SetNextStage, &P::Lose, &P::UpdateIsMaxHitPoint,
                  &P::BoostReset, &P::BoostAttack, &P::BoostDefense, &P::ResetUsedItem,
                  &P::TryUseItem, &P::CanUseItem>();
}
