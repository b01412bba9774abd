#pragma once

// Carries a party battle into its scene, and a run through the tower from stage to stage. Whoever
// starts one hands the server's record over, then changes the scene:
//
//   PVPManagerParam::Instance().StartDuel(PVPManagerParamMode::PVPplay, answer.at("history"));
//   SceneChanger::Instance()->ChangeScene("05_Pvp").Subscribe();

#include <cstdint>
#include <memory>
#include <vector>

#include "account/UserRecords.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/scene/Singletons.h"
#include "partybattle/scene/records/PvpHistory.h"
#include "partybattle/scene/records/SoloDuelHistory.h"

enum class PVPManagerParamMode {
  PVPplay = 0,       // a fresh duel, whose result is reported
  PVPreplay = 1,     // a stored one, from its seed
  Debug = 2,         // a fresh one that a developer has put together
  SoloDuelPlay = 3,  // the tower
};
enum class PVPManagerParamRecordMode { None = 0, Record = 1, RecordNoMic = 2 };

class PVPManagerParam : public MarloxLib::Qs::Singleton<PVPManagerParam> {
 public:
  static PVPManagerParam& GetPVPParamInstance() { return Instance(); }

  // Only the record of the mode counts; the other is what an earlier battle has left.
  std::shared_ptr<::PvpHistory> PvpHistory;
  std::shared_ptr<::SoloDuelHistory> SoloDuelHistory;
  PVPManagerParamMode PlayMode = PVPManagerParamMode::PVPplay;
  PVPManagerParamRecordMode RecordMode = PVPManagerParamRecordMode::None;
  bool RecoveryFlag = false;                      // the run is resumed
  std::vector<UserRecords::StackItem> usedItems;  // in this stage, one of each special kind
  bool _IsMaxHitPointLastBattleFlag = false;
  int nextStageId = 0;  // 0 after the last stage

  void StartDuel(PVPManagerParamMode mode, std::shared_ptr<::PvpHistory> history);
  void StartDuel(PVPManagerParamMode mode, const Json& history);
  void StartTower(const Json& soloDuel, bool isResumed);

  ::PvpHistory& Duel() const;  // both throw while there is no such record
  ::SoloDuelHistory& Tower() const;

  // --- the stages of the tower ---
  bool ChangeNextStage();  // false when there is none
  void SetNextStage(int id) { Tower().StageId = id; }
  void Lose() { nextStageId = 0; }
  bool IsMaxHitPointLastBattle() const { return _IsMaxHitPointLastBattleFlag; }
  void UpdateIsMaxHitPoint();

  // --- its items. What they raise lasts for one battle ---
  void BoostReset();
  void BoostAttack(int64_t vornId, int val);
  void BoostDefense(int64_t vornId, int val);
  void ResetUsedItem() { usedItems.clear(); }
  bool IsNoUseItem() const { return usedItems.empty(); }
  bool TryUseItem(const UserRecords::StackItem& item) const;  // whether it would have an effect
  bool HasUsed(const UserRecords::StackItem& item) const;     // it, or another of its special kind
  bool CanUseItem(const UserRecords::StackItem& item);        // if not, notes it as used

  static void Register();

 private:
  friend class MarloxLib::Qs::Singleton<PVPManagerParam>;
  PVPManagerParam() = default;

  RoguePVP::VornStatusData* StatusOf(int64_t vornId) const;
};
