// The battle is set up once more, now with its figures, and is introduced.

#include "account/UserData.h"
#include "dungeon/map/MapManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "foundation/Configure.h"
#include "foundation/log/DuplicationChecker.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "partybattle/battle/Match.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/OpeningAnimation.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/run/Souls.h"
#include "scripting/host/ScriptMachine.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Throws if the floor has no stage yet, so callers need a battle that has been built.
const Master::StageData& StageRow(const PVPManager& scene) {
  const auto& row = scene.pvpengine().Floor().stageData;
  if (!row) throw engine::Error("No stage has been built");
  return *row;
}

// Hands out numbers instead of pointers, so that routines which wait between members can look each
// one up afresh.
std::vector<int> NumbersOfParty(const PVPManager& scene, int partyNo) {
  return RoguePVP::Characters::NumbersOf(scene.pvpengine().characters->FindInParty(partyNo));
}

void ShowOverField(PVPManager& scene, const std::string& effect,
                   GameEffectCreator::Callback fill = {}) {
  if (scene.m_effectCreator) scene.m_effectCreator->CreateEffectOnUIRoot(effect, std::move(fill));
}

// Plays the banner of a duel to its end, or closes it unplayed in the tower and shows the names of
// the dungeon and the stage instead.
engine::Routine ShowBanner(PVPManager& scene) {
  const engine::Ref banner = parts::Find<OpeningAnimation>(scene._BattleStartAnimation);
  if (banner && !scene.IsSoloDuelMode()) {
    SoundManager::PlaySE("magicGate");
    // Set before the start, so that an animation which ends at once can still clear it.
    // OnStartBattle clears it and so ends the wait below.
    scene.IsOpeningAnimation = true;
    banner->StartAnimation();
    while (scene.IsOpeningAnimation) co_await engine::NextFrame();
  }
  if (banner) banner->Close();
  if (!scene.IsSoloDuelMode()) co_return;

  const Master::StageData& stage = StageRow(scene);
  const auto dungeon = engine::Ref(StageDataManager::Instance())->GetDungeonData(stage.DungeonId);
  // The callback owns both texts, so they do not depend on the locals of this routine.
  ShowOverField(scene, "EffectTowerStart",
                [place = pqMasterDataPatch::pqDescription(*dungeon),
                 title = pqMasterDataPatch::pqStageTitle(stage)](PVPManager::ObjectRef effect) {
                  parts::SetText(*effect, "Label(DungeonName)", place);
                  parts::SetText(*effect, "Label(DungeonStageNo)", title);
                });
  co_await engine::Seconds(1);
}

// One after the other, each in a flash of lightning.
engine::Routine BringIn(PVPManager& scene, int partyNo) {
  bool hasAny = false;
  for (const int enemyNo : NumbersOfParty(scene, partyNo)) {
    const RogueLib::EnemyClass& member = scene.pvpengine().enemyManager->FindEnemy(enemyNo);
    if (member.IsDead() || !member.IsShowHPGauge()) continue;
    // hasAny turns true only once a figure has been shown. If the first living member has no
    // figure, the next one takes over as leader; if nobody has a figure, the last one tried
    // remains.
    if (partyNo == 1 && !hasAny) scene.leaderNo = enemyNo;  // from there a helper's skill comes
    EnemyManager* figure = scene.EnemyFigure(enemyNo);
    if (!figure) continue;
    ShowOverField(scene, "47_EffectThunder",
                  [place = figure->Owner().WorldPosition()](PVPManager::ObjectRef bolt) {
                    bolt->SetWorldPosition(place);
                  });
    SoundManager::PlaySE("thunder");
    figure->SetVisible();
    hasAny = true;
    co_await engine::Seconds(0.05f);
  }
  // A party with nobody to show costs no time.
  if (hasAny) co_await engine::Seconds(0.5f);
}

engine::Routine BringBossIn(PVPManager& scene) {
  // -1 stands for no boss. It is set before the test of the stage, so the number from an earlier
  // battle does not remain.
  scene.SetCharaBossEnemyNo(-1);
  if (!scene.IsBossStage()) co_return;
  for (const int enemyNo : NumbersOfParty(scene, 2)) {
    RogueLib::EnemyClass& boss = scene.pvpengine().enemyManager->FindEnemy(enemyNo);
    if (!boss.IsDriverParam("BIGBOSS")) continue;
    scene.SetCharaBossEnemyNo(enemyNo);
    const ScriptMachine::Values arguments{&scene, &scene.pvpparam()};
    // A failing script is reported and the opening goes on, since the battle could otherwise never
    // begin.
    try {
      co_await engine::EndOf(
          ScriptMachine::ExecuteThreadWithFunctionName("Hooks.AppearBoss", arguments));
    } catch (const engine::Error&) {
      engine::ReportError(std::current_exception(), "Hooks.AppearBoss");
    }
    // Done after the script, whether it succeeded or not, so the boss stands at full scale.
    if (scene.bossEnemy) scene.bossEnemy->SetLocalScale({1, 1, 1});
    // Looks the boss up again instead of using the reference from before the wait.
    if (scene.pvpengine().enemyManager->FindEnemy(enemyNo).FuncLua("AppearMotion")) {
      co_await engine::Seconds(Configure::GetFloat("TowerBossAppearWait", 2));
    }
  }
}

}  // namespace

void PVPManager::NameSides() {
  auto* banner = parts::Find<OpeningAnimation>(_BattleStartAnimation);
  if (!banner) return;
  const std::string& player = UserData::Instance().Name;
  // The tower has no opponent and no grades: the title of the stage stands in the opponent's
  // place, and both plates are 0.
  if (IsSoloDuelMode()) {
    banner->SetPlayerName(player, pqMasterDataPatch::pqStageTitle(StageRow(*this)));
    banner->SetGradeName("", "");
    return banner->SetPlate(0, 0);
  }
  const Master::PvpGrade& own = *pvpparam().Duel().Owner().GradeClass();
  const Master::PvpGrade& other = *pvpparam().Duel().Opponent().GradeClass();
  banner->SetTitle(StringManager::T("System:PVP_HOW_TO_WIN", {std::to_string(maxTurn)}));
  banner->SetPlayerName(player, GetBattleName());
  banner->SetGradeName(pqMasterDataPatch::pqName(own), pqMasterDataPatch::pqName(other));
  banner->SetPlate(own.Plate, other.Plate);
}

// Clears the last battle, builds the floor anew and hands the prepared engine to the match. The
// order matters: the field is taken after the reset, and Begin needs what prepareGame has set up.
engine::Routine PVPManager::Rebuild() {
  using Checker = Marlox::Qs::DuplicationChecker;
  // Only with this setting. The mode changes before the reset, so the whole new setup already runs
  // under the check.
  if (Configure::GetBool("Game.DebugPvp.SimurationCheck")) {
    Checker::Dump();
    Checker::SetMode(Checker::MODE::CHECK);
  }
  is_play_game = false;
  ResetBattle();
  TakeField();
  for (PVPVornMedalManager* panel : AllMedals()) panel->ResetVorn();
  if (Medals(2)) Medals(2)->UpdateText();
  InitializePartyGauges();

  co_await StartRoutine(floorResetCoroutine1());
  co_await StartRoutine(floorResetCoroutine2());
  const Ref<MapChipManager> chips = MapChipManager::Instance();
  while (chips && !chips->IsLoadedTexture()) co_await engine::NextFrame();
  prepareGame();
  InitializePartyGauges();
  CurrentMatch().Begin(pvpengine());

  ObjectRef letters =
      _BattleStartAnimation ? _BattleStartAnimation->Find("Effect174_PvpVS(Clone)") : nullptr;
  // The banner may still hold the letters of an earlier opening, which would show again with it.
  parts::Remove(letters);
  co_await engine::NextFrame();
}

// ShowBanner waits for the second flag; without this call the opening of a duel would not go on.
void PVPManager::OnStartBattle() {
  isStarted = true;
  IsOpeningAnimation = false;
}

// Leads from the finished setup to the first turn: banner, parties, boss, souls, start signal.
// Each part is awaited, so nothing overlaps, and play is released only in the last lines.
engine::Routine PVPManager::PlayOpening() {
  ShowSoulTexts(false);
  for (const RogueLib::EnemyClass* enemy : pvpengine().enemyManager->FindAllEnemy()) {
    EnemyManager* figure = EnemyFigure(enemy->enemyNo);
    // Stones are there from the start and do not wait for the lightning of BringIn.
    if (figure && enemy->IsRaceType("STONES")) figure->SetVisible();
  }
  UpdateStatus(0);
  // The loading cover goes only after the stones and the status are in place.
  parts::Show(_loadingObject, false);
  co_await StartRoutine(ShowBanner(*this));

  isStarted = IsPVPDemoReady = playFlag = true;
  // is_play_game stays false through all the introductions.
  startBack = moveFlag = gameOverFlag = is_gameover = is_play_game = false;
  if (IsSoloDuelMode()) {
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnTowerBattleStart",
                                         {pvpengine().enemyManager.get()});
    // Comes after the hook, so the gauges show what the script may have changed on the enemies.
    UpdateHPGaugeAll();
  }
  co_await engine::Seconds(0.3f);

  // Party 1 is complete before party 2 begins, because each routine is awaited.
  for (const int partyNo : {1, 2}) co_await StartRoutine(BringIn(*this, partyNo));
  co_await StartRoutine(BringBossIn(*this));
  co_await StartRoutine(Souls::AnnounceMembers(*this));
  for (const int partyNo : {1, 2}) co_await StartRoutine(Souls::AnnounceParty(*this, partyNo));
  UpdateStatusIcons();  // the souls have raised hit points

  SoundManager::PlaySE("battle_start");
  SoundManager::PlayBGMdeley(StageRow(*this).BgmName, 2);
  ShowOverField(*this, IsSoloDuelMode() ? "Effect211_TowerStart" : "Effect175_PvpDuelStart");
  co_await engine::Seconds(2);
  // Reached only after the start effect has had its two seconds. Moving these lines up would let
  // the battle run during the introductions.
  SetPace(Pace::Battle);
  is_play_game = true;
  IsGameOverFlag = false;
  enableSystemButton(true);
}
