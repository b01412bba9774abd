/*
 * Joins the rules of a battle to the scene that shows it. One port object takes the calls of the
 * rules, the parties and the figures and hands them to the controller, to its own base class or to
 * PVPManagerParam. It is made at waking, and so is the engine if the scene carries a floor; its
 * ports are closed before the base class is taken down. Questions about the mode read
 * PVPManagerParam, while those about parties, boss and turn order go through pvpengine(), which
 * throws where there is no engine.
 */
#include "partybattle/scene/PVPManager.h"

#include "dungeon/map/MapManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/controller/SceneRunPort.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PartyGaugePort.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/battle/PartyBattlePort.h"
#include "partybattle/scene/hud/PVPPartyHitPointGuage.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/widgets/Parts.h"

namespace {

// What the rules, the parties and the figures ask of the scene.
class BattleScenePort final : public SceneRunPort,
                              public RoguePVP::PartyBattlePort,
                              public PartyGaugePort {
 public:
  explicit BattleScenePort(PVPManager& battle) : SceneRunPort(battle), battle_(battle) {}

  void ResetVornChange(int enemyNo) override { battle_.ResetVornChange(enemyNo); }
  bool IsSilentDemo() override { return battle_.is_silent_demo; }

  // There is no player, and the whole field is in view.
  void UpdateStatusAll() override {}
  void updateArrowInfo() override {}
  void UpdateTrap(const POINT&) override {}
  void ShowAllEnemys() override {}
  // The caller's flag is dropped and true passed on, here and in WarpEnemy, so a member that the
  // rules count as unseen is still drawn.
  void ShowEnemy(int enemyNo, bool) override { SceneRunPort::ShowEnemy(enemyNo, true); }
  void WarpEnemy(int enemyNo, POINT from, POINT to, bool) override {
    SceneRunPort::WarpEnemy(enemyNo, from, to, true);
  }

  // The figure's own number wins over the one the rules give; hitPoint is the answer only while no
  // figure stands for enemyNo.
  int ShownHitPoint(int enemyNo, int hitPoint) override {
    const EnemyManager* figure = battle_.EnemyFigure(enemyNo);
    return figure ? figure->GetDemoLastHp() : hitPoint;
  }
  void BoostAttack(int64_t vornId, int attack) override {
    battle_.pvpparam().BoostAttack(vornId, attack);
  }
  void BoostDefense(int64_t vornId, int defense) override {
    battle_.pvpparam().BoostDefense(vornId, defense);
  }
  int AssistGauge() override { return battle_.pvpparam().Tower().AssistGauge; }
  void SetAssistGauge(int gauge) override { battle_.pvpparam().Tower().AssistGauge = gauge; }

  int BossEnemyNo() override { return battle_.charaBossEnemyNo(); }
  void ShowPartyHitPoint(int partyNo, int hitPoint) override {
    if (PVPPartyHitPointGuage* gauge = battle_.PartyGauge(partyNo)) gauge->SetValue(hitPoint);
  }
  bool IsSoloDuelPlay() override { return battle_.IsSoloDuelMode(); }

 private:
  PVPManager& battle_;
};

}  // namespace

// The order of the members matters: C++ builds them from the top and destroys them from the
// bottom, so `scene` is there before the three ports that refer to it and outlives them.
struct PVPManager::Ports {
  explicit Ports(PVPManager& battle) : scene(battle) {}

  BattleScenePort scene;
  Port<RogueLib::RunPort> rules{scene};
  Port<RoguePVP::PartyBattlePort> parties{scene};
  Port<PartyGaugePort> figures{scene};
};

PVPManager::PVPManager() = default;

// Stands here and not in the header because the unique_ptrs need the full types of Ports and
// PVPEngine to delete them.
PVPManager::~PVPManager() = default;

// The cast turns a controller of another kind into null, so callers have to test the answer.
PVPManager* PVPManager::GetPVPInstance() {
  return HasInstance() ? dynamic_cast<PVPManager*>(Instance()) : nullptr;
}

void PVPManager::OnAwake() {
  GameManager::OnAwake();
  ports_ = std::make_unique<Ports>(*this);
  if (auto* map = parts::Find<RogueLib::MapManager>(battleObject)) {
    engine_ = std::make_unique<RogueLib::PVPEngine>(*map);
  }
}

// The clock is shared by all scenes: a battle left while it is paused or sped up would otherwise
// hand its time scale on. The ports close before GameManager::OnDestroy, so that no call through
// them meets a controller half taken down.
void PVPManager::OnDestroy() {
  engine::Clock::SetTimeScale(1);
  if (ports_) {
    ports_->rules.Close();
    ports_->parties.Close();
    ports_->figures.Close();
  }
  GameManager::OnDestroy();
}

PVPManagerParam& PVPManager::pvpparam() const { return PVPManagerParam::Instance(); }

RogueLib::PVPEngine& PVPManager::pvpengine() const {
  if (!engine_) throw engine::Error("This controller has no battle");
  return *engine_;
}

RoguePVP::Party* PVPManager::FieldParty(int partyNo) const {
  return pvpengine().partys->Get1(partyNo);
}

bool PVPManager::IsPvpPlayMode() const {
  return pvpparam().PlayMode == PVPManagerParamMode::PVPplay;
}

bool PVPManager::IsReplayMode() const {
  return pvpparam().PlayMode == PVPManagerParamMode::PVPreplay;
}

bool PVPManager::IsSoloDuelMode() const {
  return pvpparam().PlayMode == PVPManagerParamMode::SoloDuelPlay;
}

bool PVPManager::IsBossStage() const {
  return pvpengine().rule->turnType == RoguePVP::Rule::TURNTYPE::SEQUENTIAL_ENEMY_NO;
}

int PVPManager::charaBossEnemyNo() const { return pvpengine().charaBossEnemyNo; }

void PVPManager::SetCharaBossEnemyNo(int enemyNo) { pvpengine().charaBossEnemyNo = enemyNo; }

// At Battle with a rate of 3 the scale is read under "TimeScale.Game.PVP3"; Plain reads that of
// rate 1. Still sets 0 whatever was read. The pace is not stored, so whoever stops the clock has
// to name the next pace too.
void PVPManager::SetPace(Pace pace) {
  const int rate = pace == Pace::Battle ? pvp_play_speed_rate : 1;
  const float scale =
      GameManagerParam::Instance().Speed("TimeScale.Game.PVP" + std::to_string(rate));
  engine::Clock::SetTimeScale(pace == Pace::Still ? 0 : scale);
}

// Lets the battle go on after an event: the engine's wait is lifted, and this object's hold on the
// back key goes with it.
void PVPManager::eventReady() {
  pvpengine().RemoveEventWait();
  AndroidBackKeyManager::Pop(Owner());
}
