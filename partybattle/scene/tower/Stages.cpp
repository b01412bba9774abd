// A run through the tower, from stage to stage: the intermission, the battle, and what comes next.

#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/enemy/EnemyClass.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/Util.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "partybattle/battle/Match.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "partybattle/scene/tower/SoloDuelIntermissionManager.h"
#include "partybattle/scene/tower/TowerRules.h"
#include "services/sound/SoundManager.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;

// What souls and friends have added lasts for one stage.
void TakeBackRaisedHitPoints(const RogueLib::PVPEngine& engine) {
  const float scale = Configure::GetFloat("PVP.Correction.spawnHitPoint", 1);
  for (RogueLib::EnemyClass* member : engine.FindInParty(1)) {
    if (const auto& vorn = member->pvpData.vorn) {
      member->maxHitPoint = RogueLib::Calculation::Truncate(float(vorn->Hp) * scale);
    }
  }
}

bool IsPartyDown(const RogueLib::PVPEngine& engine) {
  return std::ranges::all_of(engine.FindInParty(1), [](const RogueLib::EnemyClass* member) {
    return member->hitPoint <= 0;
  });
}

// The run has come this far without a crash, so the title may resume it by itself again.
void LiftCurtain(PVPManager& scene) {
  scene._loadingObject->SetActive(false);
  if (!Configure::GetBool("Resume.Tower")) return;
  PlayerPrefs::SetBool("is_auto_load", false);
  PlayerPrefs::TryFlush();
}

}  // namespace

engine::Routine PVPManager::RunTower() {
  overKillManager = Util::FindUIComponent<OverKillManager>("Panel(20_OverKill)");
  if (SoloDuelHistory& run = pvpparam().Tower(); run.StageId == 0) {
    run.StageId = StageDataManager::Instance()->GetDungeonData(run.DungeonId)->StartStageId;
  }
  for (;;) {
    ContinueFlag = EndMainFlag = false;
    BeginBattle();
    co_await engine::Until([&] { return EndMainFlag; });
    engine::Log::Write("solo_duel: 次戦チェック開始");
    TakeBackRaisedHitPoints(pvpengine());
    if (ContinueFlag) {
      co_await StartRoutine(RepeatStage());
    } else if (!pvpparam().ChangeNextStage()) {
      co_return dispSoloDuelResult();
    }
    engine::Preferences::SetString(kSavedTowerBattle, "");
  }
}

// The continue is paid for, so the stage is fought again even when the server does not listen now:
// it hears the same after the intermission.
engine::Routine PVPManager::RepeatStage() {
  for (RogueLib::EnemyClass* member : pvpengine().FindInParty(1)) {
    member->hitPoint = member->maxHitPoint;
  }
  pvpparam().Tower().Progress = SoloDuelHistory::State::Fighting;
  pvpparam().SetNextStage(stage_id);
  pvpparam().nextStageId = stage_id;
  SoloDuelHistory::Raise(pvpparam().Tower().StatsInfo.CountUsedContinue);
  pvpparam().ResetUsedItem();
  EndMainFlag = false;
  co_await StartRoutine(ReqInterMissionYield([this](bool) { EndMainFlag = true; }, false));
}

engine::Routine PVPManager::EnterTowerStage() {
  entersBattle = false;
  ResetBattle();
  const RoguePVP::Match match = CurrentMatch();
  match.SetRule(pvpengine());
  match.AddParties(pvpengine());
  pvpengine().UsedCandy = 0;
  if (overKillManager) overKillManager->EndOverKillMode();
  resetVornMedal();
  if (PVPVornMedalManager* friends = SupportMedals()) {
    friends->SetAssistSkillPower(pvpparam().Tower().AssistGauge);
  }
  SetPace(Pace::Plain);

  const SoloDuelHistory::State progress = pvpparam().Tower().Progress;
  if (progress == SoloDuelHistory::State::Won) {
    LiftCurtain(*this);
    pvpparam().UpdateIsMaxHitPoint();
    pvpparam().nextStageId = 0;
    is_pvp_win = EndMainFlag = true;
  } else if (!engine::Preferences::GetString(kSavedTowerBattle).empty()) {
    pvpparam().Tower().AssistGauge = 0;
    PlayerPrefs::SetInt("TowerBossHp", 0);
    entersBattle = true;
  } else if (progress == SoloDuelHistory::State::Lost || IsPartyDown(pvpengine())) {
    LiftCurtain(*this);
    dispDialogContinue();
  } else {
    IsInterMission = true;
    Port<ScriptHooks>::Get().ExecuteSafe("PatchForTowerIntermissionStart");
    co_await StartRoutine(Rest());
    entersBattle = !IsInterMission;
  }
}

// When the server refuses, the player is back in the same intermission, to try again or give up.
engine::Routine PVPManager::Rest() {
  for (bool isRepeated = UseItemsAgain(); IsInterMission; isRepeated = true) {
    const auto made = co_await engine::FirstOf(ResourceCache::Create("Panel(81_Intermission)"));
    engine::SceneObject& screen = *made.value();
    screen.Get<SoloDuelIntermissionManager>()->isRepeated = isRepeated;
    screen.SetParent(_UIEffectRoot.Get(), engine::Keep::LocalValues);
    Util::clearTransform(screen);
    screen.SetActive(true);
    LiftCurtain(*this);
    SoundManager::PlayBGM("soloduel");
    co_await engine::Until([&] { return !IsInterMission; });

    _loadingObject->SetActive(true);
    IsInterMission = true;
    const auto answered = [this](bool isAnswered) { IsInterMission = !isAnswered; };
    co_await StartRoutine(ReqInterMissionYield(answered, true));
  }
}

// Returns whether this stage's rest was taken before. Then the record's hit points and gauge have
// the effect of the items already. The server hears of them with the next request once more, and so
// they are counted then.
bool PVPManager::UseItemsAgain() {
  SoloDuelHistory& run = pvpparam().Tower();
  const bool hasRested = std::exchange(run.HasRested, false);
  const auto used = std::exchange(run.UsedItems, {});
  if (!hasRested && used.empty()) return false;
  pvpparam().ResetUsedItem();
  run.StatsInfo.CountUsedItems -= int(used.size());
  for (const SoloDuelHistory::UseItemData& use : used) {
    UserRecords::StackItem item{.StackItemId = use.StackItemId};
    item.OnDeserialized();
    pvpparam().usedItems.push_back(item);
    const std::string& kind = item.Special();
    if (kind == "attack" || kind == "defense" || kind == "overkill") FieldParty(1)->UseItem(item);
  }
  return true;
}

void PVPManager::ReadNextStage() {
  int& next = pvpparam().nextStageId;
  try {
    next = TowerRules::StageAfter(stage_id);
  } catch (const engine::Error&) {
    next = 0;
    engine::Log::Error("[SoloDuel] StageDataが取得できない！:" + std::to_string(stage_id));
  }
  engine::Log::Write("[SoloDuel] nextStageId :" + std::to_string(next));
}
