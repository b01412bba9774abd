// From the scene's first frame to its frame loop. The change of scenes keeps the screen covered
// until the set-up has ended, however it ends.

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/save/UnsentResult.h"
#include "dungeonscene/bag/GetItemCounter.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/DungeonInData.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/BraveCharge.h"
#include "dungeonscene/controller/run/RunRates.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/host/ScriptMachine.h"
#include "services/device/LobiRecManager.h"
#include "services/offers/FiveRocks.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/flow/SceneChanger.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;

// Clears the ground for a new scene: scripts stand still, cached resources go and the music ends.
// It runs before BeginRun, which fills in the run itself.
void ReadyServices(GameManager& gm) {
  if (ScriptMachine* scripts = ScriptMachine::Instance()) scripts->StopUpdate();
  ResourceCache::ReleaseAll();
  // Saving stays off until SetUpRun has a finished floor and calls StateSaveEnable; a set-up that
  // ends with IsPrepareGameError returns before that call.
  run::Engine().StateSaveDisable();
  scenery::SetFrameRate(false);
  SoundManager::StopBGM();
  // Taken before there are enemies, since makeEnemyObject puts an enemy on the mini-map only when
  // this is set.
  gm.miniMapManager = MiniMapManager::Instance();
  for (const int progress : {0, 10, 20, 25}) gm.SetProgressNumber(progress);
}

// A departure that did not go through home may have left an older run behind.
void TakeUpUnsentResult() {
  // Departure data is still there at this point because SetUpRun deletes it much later; 0 stands
  // for no departure.
  const bool isDeparture = DungeonInData::GetData() != 0;
  // TakeUp stands on the left so that it runs whether or not this is a departure. The saved state
  // goes only when both hold, and it must go before HasRunToResume asks for it.
  if (UnsentResult::TakeUp(isDeparture) && isDeparture) run::Engine().StateDelete();
}

// Sets up the engine's run and fixes the dungeon number, which the rates here and the stage and
// dungeon data in SetUpRun are looked up by.
void BeginRun(GameManager& gm) {
  constexpr int kDebugDungeon = 100301;
  gm.getItemCounter = std::make_shared<GETITEMINFORMATION::GetItemCounter>();
  gm.getItemCounter->Load(engine::Ref(ExcelDataManager::Instance())->excelItems);
  gm.SetProgressNumber(30);
  gm.moveDemoDurationTime = gm.CalcModeDemoDurationTime(false);
  scenery::SetVolumes();
  TakeUpUnsentResult();
  // Both members get the same number; without a stored "dungeon_id" it is 0.
  gm.currentDungeonId = gm.dungeonNo = Configure::GetBool("melvar.DebugStage")
                                           ? kDebugDungeon
                                           : PlayerPrefs::GetInt("dungeon_id", 0);
  run::Engine().ResetGame();
  run::Engine().ResetDungeon();
  // Comes after dungeonNo is set. In a HELL area, ReadDungeon and EnterHell later replace the
  // player's gold and exp rates with 0.
  RunRates::Of(gm.dungeonNo, UserData::Instance())
      .GiveTo(run::Player(), run::Dungeon(gm.dungeonNo));
}

// With "Game.DisableStateLoad" on, StateCheck is not even asked. The answer counts only after
// TakeUpUnsentResult, which may have deleted the state.
bool HasRunToResume() {
  return !Configure::GetBool("Game.DisableStateLoad") && run::Engine().StateCheck();
}

// Must run before floorResetCoroutine1, which builds the first floor from these flags and rates.
// If the dungeon's area is gone, the flags taken from its kind keep their values and no start is
// tracked.
void ReadDungeon(GameManager& gm) {
  const Master::DungeonData& dungeon = run::Dungeon(gm.dungeonNo);
  gm.IsNoContinue = dungeon.NoContinue;
  gm.isStairUp = dungeon.Stair == "up";
  const auto area = dungeon.area.lock();
  if (!area) return;
  // Looks for a part of the text, so one Kind can set several flags: "HELL_LOBI" would set both
  // IsRuzUdud and IsLobi.
  const auto isOfKind = [&](const char* word) {
    return area->Kind.find(word) != std::string::npos;
  };
  gm.IsRuzUdud = isOfKind("HELL");
  if (gm.IsRuzUdud) run::Player().goldRate = 0;  // before the first floor's enemies have any
  gm.SetIsRuzUdud2(isOfKind("LONG_DUNGEON"));
  gm.IsLobi = isOfKind("LOBI");
  gm.IsUnity = isOfKind("UNITY");

  const std::string areaId = std::to_string(area->Id);
  // The tracked number is one higher than the one in the data: DungeonNo 4 is sent as "5". In the
  // second event the area is part of the name, so area 12 gives "start12".
  FiveRocks::TrackEvent("dungeon", "start", areaId, std::to_string(dungeon.DungeonNo + 1), 1);
  FiveRocks::TrackEvent("event", "start" + areaId, "", "", 1);
}

// There, gold counts kills and souls count bursts.
void EnterHell(GameManager& gm) {
  // The counter is the label's parent: its own sprite goes off and its child with the given name
  // comes on. A missing label or parent leaves things as they are.
  const auto changeIcon = [](const GameManager::LabelRef& label, const char* other) {
    engine::SceneObject* counter = label ? label->Owner().Parent() : nullptr;
    if (!counter) return;
    if (auto* icon = counter->Get<engine::Sprite>()) icon->SetEnabled(false);
    parts::Show(GameManager::ObjectRef(counter->Find(other)), true);
  };
  changeIcon(gm.labelVorn, "Sprite(Burst)");
  changeIcon(gm.labelGold, "Sprite(Monster)");
  run::Player().goldRate = run::Player().expRate = 0;
  run::PlayerSide().isHellHeim = true;
}

// Ends early, with IsPrepareGameError, when there is no floor to be had.
engine::Routine SetUpRun(GameManager& gm) {
  ReadyServices(gm);
  // Loaded one after the other. A load that fails with engine::Error is reported and the set-up
  // goes on without it.
  for (const char* name : {"BraveCursor", "Enemy"}) {
    try {
      co_await EndOf(ResourceCache::LoadAndRefCount<engine::SceneObject>(name, gm.Owner()));
    } catch (const engine::Error&) {
      engine::ReportError(std::current_exception(), name);
    }
  }
  BeginRun(gm);
  gm.SetProgressNumber(40);
  co_await engine::NextFrame();

  // Input stays off until the last step of EnterDungeon.
  RogueLib::InputManager::Instance().SetActive(false);
  Configure::Log("GameManager.Log.StageDropVorns",
                 "StageDropVorns = " + run::Engine().SystemData().stageDropVorns);
  gm.SetProgressNumber(50);
  co_await engine::NextFrame();
  // The first stage is loaded even if a saved run is to be taken up, because isNeedLoadData is
  // settled only a frame later.
  run::Engine().StageLoad(run::Engine().GetFirstStageId(gm.dungeonNo));
  gm.SetProgressNumber(51);
  co_await engine::NextFrame();
  gm.isNeedLoadData = HasRunToResume();
  gm.SetProgressNumber(60);
  co_await engine::NextFrame();

  run::Engine().UpdateFrame(false);
  if (!TutorialState::isTutorial) PlayerPrefs::SetBool("firstStarting", false);
  PlayerPrefs::TryFlush();
  ReadDungeon(gm);
  // The wait is for IsPrepareGame, not for the routine, so the floor's preparation has to lower
  // that flag on failure too, or the loop would not end.
  gm.StartRoutine(gm.floorResetCoroutine1());
  while (gm.IsPrepareGame) co_await engine::NextFrame();
  // This is an ordinary return, so OnStartRoutine has to check the flag besides the way the
  // routine ended.
  if (gm.IsPrepareGameError) co_return;
  run::Engine().StateSaveEnable();
  run::Engine().StateSave();
  gm.SetProgressNumber(80);
  co_await engine::NextFrame();

  gm.prepareGame();
  const engine::Ref<MapChipManager> chips = MapChipManager::Instance();
  while (!chips->IsLoadedTexture()) co_await engine::NextFrame();
  if (gm.isAutoLoaded) chips->ReUpdate();
  // Not deleted earlier, because TakeUpUnsentResult reads it and a set-up that fails before this
  // point leaves it in place.
  DungeonInData::DeleteData();
  gm.demoWaitStartTime = engine::Clock::Time();
  gm.SetProgressNumber(90);
  co_await engine::NextFrame();

  gm._playerManager->loadVornMonster();
  parts::Show(gm._playerManager, true);
  gm.m_effectCreator = GameEffectCreator::Instance();
  co_await engine::Seconds(0.5f);
  if (gm.IsRuzUdud) EnterHell(gm);
  gm.SetProgressNumber(100);
  gm.UpdateStatusAll();
  gm.medalManager->Redraw();
}

void ApplyPlaySettings(GameManager& gm, PlayConfigManager& settings) {
  LobiRecManager& recorder = LobiRecManager::Instance();
  const bool isRecorded = Configure::GetBool("Lobi.Rec") && recorder.RecordingMode();
  parts::Show(gm.objLobiRec, isRecorded);
  if (isRecorded) {
    // Replaces the volumes that BeginRun set, before the recording starts.
    scenery::SetVolumes(scenery::kVolumeOfRecordings);
    recorder.StartRecording();
  }
  settings.UpdateSpeedSetting(true);
  settings.UpdateFairyButtonSetting(true);
  settings.UpdateReverseSetting(true);
  settings.UpdateAutoAttackSetting(true);
  settings.UpdateAutoPlaySetSetting(true);
  settings.UpdateAutoPlaySetting(true);
}

// Reads isAutoLoaded, so EnterDungeon may clear that only afterwards. A resumed run gets its burst
// chain back on display instead of the entrance effect and the fade-in.
void BringHeroIn(GameManager& gm) {
  if (gm.isAutoLoaded) {
    gm.logBuffer.add(StringManager::T("System:RUN_RESUMED"));  // what was before is not kept
    gm._playerManager->SetCutIn();
    BraveCharge::ShowChain(gm, run::Player().braveChainCount, run::Player().braveChainBonus());
    return;
  }
  if (gm.m_effectCreator) gm.m_effectCreator->CreateEffectOnEffectRoot("01_EffectDungeonIn");
  gm._playerManager->SetFadeIn();
  gm.MessageWait(1.0f);
  gm.UpdateBraveCursor();
}

engine::Routine EnterDungeon(GameManager& gm) {
  const engine::Ref<PlayConfigManager> settings = PlayConfigManager::Instance();
  gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::NONE);
  ApplyPlaySettings(gm, *settings);
  // Shown for one frame, behind the cover, so that what is in them wakes.
  for (const bool isShown : {true, false}) {
    parts::Show(gm._itemManager, isShown);
    parts::Show(settings->objMenu, isShown);
    if (isShown) co_await engine::NextFrame();
  }
  if (gm._bosshpGaugeController) gm._bosshpGaugeController->SetHeight(8, 12);
  scenery::ShowFloorBanner(gm);
  co_await engine::Seconds(1.2f);

  gm.medalManager->UpdateStatus();
  gm.medalManager->UpdateBurstPoint(true);
  // Only the stored flag is cleared here; the member of similar name is still needed by
  // BringHeroIn.
  PlayerPrefs::SetBool("is_auto_load", false);
  PlayerPrefs::TryFlush();
  BringHeroIn(gm);
  gm.isAutoLoaded = false;
  scenery::ShowSideButtons(gm, true);
  // From here on OnStartRoutine goes into the frame loop, even if a later step of this routine
  // fails; an error before this line leads to the error dialog.
  gm.IsRunMainLoopFlag = true;
  if (Configure::GetBool("Dev") && engine::Preferences::GetInt("dev_autoplay_mode") == 2) {
    gm.IsAutoPlayFlag = true;
    gm.updateAutoButton();
  }
  settings->IsPlaySound = true;
  RogueLib::InputManager::Instance().SetActive(true);
}

}  // namespace

engine::Routine GameManager::OnStartRoutine() {
  if (SceneChanger* changer = SceneChanger::Instance())
    changer->AddSceneChangeWaiting(sceneInitWaiting);
  const engine::RoutineHandle setUp = StartRoutine(SetUpRun(*this));
  // Set-up runs as a routine of its own so that an error in it arrives here as an ending, and the
  // steps below still run.
  const bool isSetUp = co_await setUp == engine::Ending::Returned && !IsPrepareGameError;
  // Called for a failed set-up as well, or the scene change would go on waiting.
  sceneInitWaiting.Complete();
  if (isSetUp) {
    const engine::RoutineHandle entry = StartRoutine(EnterDungeon(*this));
    co_await entry;
  }
  // Catches a failed set-up and an entry that broke off early. The number is the last progress
  // mark: if the floor fails without setting a mark of its own, the dialog shows "code:60".
  if (!IsRunMainLoopFlag) co_return ShowErrorDialog("code:" + std::to_string(progressNumber()));

  for (;;) {
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.UpdateInGameScene");
    engine::Guarded("mainLoop", &Owner(), [this] { mainLoop(); });
    co_await engine::NextFrame();
  }
}
