/*
 * Makes the classes of the party battles known to the engine and opens the port through which
 * other scenes hand over a tower run or a duel's record. Both calls end in PVPManagerParam, where
 * the controller later reads its mode.
 */
#include "partybattle/scene/RegisterPartyBattleScene.h"

#include "dungeonscene/controller/DungeonLaterScenes.h"
#include "foundation/ports/Port.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/OpeningAnimation.h"
#include "partybattle/scene/hud/PVPPartyHitPointGuage.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/hud/UIProgressBar2.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/PVPResultDialogManager.h"
#include "partybattle/scene/result/UIProgressBarAnimation.h"
#include "partybattle/scene/tower/RegisterTower.h"

namespace {

class PartyBattleLaterScenes final : public DungeonLaterScenes {
 public:
  void ResumeTower(const Json& towerRun) override {
    PVPManagerParam::Instance().StartTower(towerRun, true);
  }
  // Under Debug the controller's IsPvpPlayMode, IsReplayMode and IsSoloDuelMode all answer no.
  void PrepareDebugBattle(const Json& history) override {
    PVPManagerParam::Instance().StartDuel(PVPManagerParamMode::Debug, history);
  }
};

}  // namespace

void RegisterPartyBattleScene() {
  PvpHistory::Register();
  SoloDuelHistory::Register();
  PVPManagerParam::Register();
  PVPManager::Register();
  PVPVornMedalManager::Register();
  UIProgressBar2::Register();
  PVPPartyHitPointGuage::Register();
  OpeningAnimation::Register();
  UIProgressBarAnimation::Register();
  PVPResultDialogManager::Register();
  RegisterTower();
  // Comes last, so that no battle can be asked for before its classes are listed. Unlike the
  // controller's own ports, it is not closed with a scene.
  Port<LaterScenes>::OpenForGood<PartyBattleLaterScenes>();
}
