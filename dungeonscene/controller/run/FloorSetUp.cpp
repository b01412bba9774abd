/*
 * Puts a floor into the engine and then onto the screen. floorResetCoroutine1 does the engine's
 * half, reporting progress and loading the enemy prefabs over several frames, while floorReset
 * does both halves in one call. In either, the run is restored from its save when isNeedLoadData
 * is set, or else LoadStage and BuildStage make the stage. prepareGame does the screen's half and
 * reads cells and enemies from the engine, so the engine must be ready first. A stage that cannot
 * be built is reported through IsPrepareGameError.
 */
#include <cctype>

#include "account/Progress.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/controller/view/FloorFigures.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/RestTurnGearManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/log/Debug.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

using RogueLib::DIRECTION;

// --- In the engine ---

// The save stays until the next one replaces it, unless it cannot be read.
bool RestoreRun(GameManager& gm) {
  // Cleared before the attempt, so a save that fails to load is not tried again by the next
  // set-up.
  gm.isNeedLoadData = false;
  if (!run::Engine().StateLoad()) {
    // The error message is read before StateDelete is called on the save it speaks of.
    WebApiManager::SendLog("StateLoad Error\t" + run::Engine().loadsaveManager->ErrorMessage,
                           Json());
    run::Engine().StateDelete();
    return false;
  }
  gm.maxStageNo = run::Engine().GetStageCount(gm.dungeonNo);
  gm.isClear = run::Engine().SystemData().isClear();
  run::Engine().PlayerDirection(DIRECTION::SOUTH, false);
  gm._playerManager->SetDirection(DIRECTION::SOUTH);
  return true;
}

// False when the run has gone past its last stage, and so is on its way to the result.
bool LoadStage(GameManager& gm) {
  gm.inRoomNo = -1;
  gm.maxStageNo = run::Engine().GetStageCount(gm.dungeonNo);
  if (run::Engine().StageLoad(run::Engine().Stage().stageId)) return true;
  SoundManager::StopBGM();
  const std::string words = StringManager::T("System:DUNGEON_RESULT_LAST_FLOOR_DOWN");
  // The result is stored before nextSceneResult is started below.
  MarloxLib::Qs::PlayerPrefs::SetString("ResultData", gm.makeResultData(words));
  // No floor will be prepared now, so the wait for the scene's start is completed here.
  gm.sceneInitWaiting.Complete();
  gm.StartRoutine(gm.nextSceneResult());
  return false;
}

void BuildStage(GameManager& gm) {
  const int stageId = run::Engine().Stage().stageId;
  // A named local is needed, because floorResetP takes it by reference and writes a new seed into
  // it on a retry.
  RogueLib::STRUCT::STAGE stage{gm.dungeonNo, stageId, run::Engine().GetStageSeed(stageId, 0), 0};
  gm.floorResetP(stage);
}

// Food grows with the length of the dungeon: 30 stages give 300. The one special case gets a flat
// 50.
int Provisions(const GameManager& gm) { return gm.IsRuzUdud ? 50 : gm.maxStageNo * 10; }

void FeedPlayer(const GameManager& gm) {
  const Master::DungeonData& dungeon = run::Dungeon(gm.currentDungeonId);
  RogueLib::PlayerClass& player = run::Player();
  // A 0 in the dungeon's data means that it sets no value, and the player's own is used. The
  // maximum has to be set first, as the last line caps by it.
  if (dungeon.MaxSatiety != 0) player.maxSatiety = dungeon.MaxSatiety;
  // With no Satiety set, a player at 100 in a dungeon of 5 stages comes to 150, or to maxSatiety
  // if that is lower.
  const int satiety = dungeon.Satiety != 0 ? dungeon.Satiety : player.satiety + Provisions(gm);
  player.satiety = std::min(satiety, player.maxSatiety);
}

void TakeFloorFromTitle(GameManager& gm) {
  std::string digits = run::Engine().GetStageTitle();
  // All digits are joined, so "B12F" gives 12, and the title must hold no second number. Without
  // digits stageNo stays as it was. The unsigned char matters, since isdigit is undefined for
  // negative values, which bytes of non-ASCII text can be.
  std::erase_if(digits, [](unsigned char c) { return !std::isdigit(c); });
  gm.stageNo = ToInt32(digits).value_or(gm.stageNo);
}

void TellCrashReporter() {
  if (MarloxLib::Qs::PlayerPrefs::GetInt("smart_beat_enable", 0) == 0) return;
  const RogueLib::MAP::STAGE::Data& stage = run::Engine().Stage();
  engine::ReportService& reports = *engine::Devices::Get().crashReports;
  reports.SetProperty("dungeon_id", std::to_string(stage.dungeonId));
  reports.SetProperty("stage_id", std::to_string(stage.stageId));
  reports.SetProperty("seed", std::to_string(stage.seed));
}

void FinishSetUp(GameManager& gm) {
  if (auto* gear = parts::Find<RestTurnGearManager>(gm.gearRestTurn)) gear->Reset();
  if (Configure::GetBool("melvar.MaxArrow")) run::Player().arrow = 99;
  if (Configure::GetBool("melvar.MaxGold")) run::Player().gold = 1000000;
  if (Configure::GetBool("melvar.MaxExp")) run::Player().experience = 1500000;
}

// How the engine's half ended. Failed leads to IsPrepareGameError, while RunIsOver means that
// LoadStage has already started the way to the result and nothing more may be set up.
enum class Outcome { Ready, Failed, RunIsOver };

Outcome PutFloorInEngine(GameManager& gm) {
  if (gm.isNeedLoadData) {
    gm.isAutoLoaded = RestoreRun(gm);
    gm.SetProgressNumber(71);
    // Here a save that cannot be restored ends the set-up, whereas floorReset goes on to make the
    // stage anew.
    if (!gm.isAutoLoaded) return Outcome::Failed;
    gm.SetProgressNumber(72);
    gm.stageNo = run::Engine().GetFloorNo();
  } else {
    gm.SetProgressNumber(72);
    if (!LoadStage(gm)) return Outcome::RunIsOver;
    gm.stageNo = run::Engine().GetFloorNo();
    // Only a newly made first floor feeds the player; a restored run keeps the satiety it was
    // saved with.
    if (gm.stageNo == 1) FeedPlayer(gm);
    BuildStage(gm);
    // BuildStage returns nothing, so its failure is seen only in this flag, which
    // floorResetCoroutine1 has cleared beforehand.
    if (gm.IsPrepareGameError) return Outcome::Failed;
  }
  gm.SetProgressNumber(73);
  TellCrashReporter();
  run::Engine().UpdateFrame(false);
  gm.SetProgressNumber(74);
  // Done before floorResetCoroutine1 loads the prefabs that the new floor needs.
  gm.DestroyEnemyPrefabs();
  gm.SetProgressNumber(75);
  return Outcome::Ready;
}

// --- On the screen ---

void ClearFloorView(GameManager& gm) {
  gm._uiController->unsetChangeDirectionMode();
  for (auto& figure : gm.itemObjectArray) parts::Remove(figure);
  for (auto& figure : gm.enemyObjectArray) parts::Remove(figure);
  for (auto& figure : gm.markerObjectArray) parts::Remove(figure);
  for (auto* objects : {&gm.trapObjectArray, &gm.goalObjectArray, &gm.effectObjectArray}) {
    for (auto [key, figure] : *objects) parts::Remove(figure);
    objects->clear();
  }
  gm.isDispMap = false;
  gm.miniMapManager->ResetFloor();
  const auto area = run::Dungeon(gm.dungeonNo).area.lock();
  // The area is held weakly and may be missing; the mini map then gets an empty area name.
  gm.miniMapManager->SetAreaDungeonName(
      area ? "〜 " + pqMasterDataPatch::pqNameOrBase(*area) + " 〜" : "",
      run::DungeonName(gm.dungeonNo));
  ResourceCache::ReleaseAll();
}

// Item, goal, trap and event are looked at independently, so one cell can get several figures. Of
// the events only Despair and MarkedSpot get an effect here.
void ShowCell(GameManager& gm, RogueLib::POINT at) {
  const RogueLib::MAP::FLOOR& cell = run::Cell(at);
  if (cell.itemNo != 0) gm.makeItemObject(cell.itemNo, at.x, at.y, true);
  if (!cell.goalCommand.empty()) gm.makeEventObject(cell.goalCommand, at.x, at.y);
  if (cell.trapExcelId != 0) gm.makeTrapObject(cell.trapExcelId, at.x, at.y);
  if (cell.eventCommand.empty()) return;
  const std::string id = CommandText(cell.eventCommand).Text("id");
  if (id == IdOf(RogueLib::Message::Despair) || id == IdOf(RogueLib::Message::MarkedSpot)) {
    gm.makeEffectObject(0, at.x, at.y);
  }
}

void Disguise(GameManager& gm, EnemyManager& figure, int enemyNo) {
  constexpr const char* kLures[] = {"mc_item_gold", "mc_item_wand", "mc_item_potion",
                                    "mc_item_book", "mc_item_arrow"};
  // The lure follows from the enemy's number, so the same enemy looks the same when the floor is
  // built again: enemy 7 gives 7 % 5 = 2, the potion. Index 0, the gold, is the only one shown
  // without the effect.
  const size_t lure = size_t(enemyNo) % std::size(kLures);
  engine::SceneObject& item = parts::Place(*gm._itemPrefab, figure.Owner(), {}, parts::kPlainSize);
  parts::ShowFullIcon(item, kLures[lure]);
  engine::Ref(item.Get<ItemSpriteManager>())->SetEffect(lure != 0);
  figure.dummySprite = &item;
  figure.SetHidden();
}

void PlaceEnemies(GameManager& gm) {
  gm.totalEnemy = gm.destroyEnemy = 0;
  gm.isAllDestroy = false;
  for (RogueLib::EnemyClass* enemy : run::ActingEnemies()) {
    // The dead are neither counted in totalEnemy nor given a figure.
    if (enemy->IsDead()) continue;
    ++gm.totalEnemy;
    gm.makeEnemyObject(*enemy, enemy->position.x, enemy->position.y, FloorFigures::ShownId(*enemy));
    // The figure can be looked up only after makeEnemyObject, and the look-up may still find none.
    EnemyManager* figure = gm.EnemyFigure(enemy->enemyNo);
    if (figure && enemy->IsHiddenAsGold()) Disguise(gm, *figure, enemy->enemyNo);
  }
}

void MarkDisguises(GameManager& gm) {
  for (const RogueLib::EnemyClass* enemy : run::ActingEnemies()) {
    if (!enemy->IsDriverParam("TRAPGOLD")) continue;
    // A gold trap is marked as an enemy once it is revealed or the player has the night eye, and
    // as an item until then.
    const bool isKnown = enemy->IsRevelation() || run::Player().IsNightEye;
    isKnown ? gm.miniMapManager->changeEnemyFromItem(enemy->enemyNo)
            : gm.miniMapManager->changeItemFromEnemy(enemy->enemyNo);
  }
}

void OpenFloor(GameManager& gm) {
  const bool mayGreet = !TutorialState::isTutorial && !gm.isClear;
  // The first stage has no banner, so its fade is lifted at once. Later floors show the banner and
  // leave the fade to the routine started at the end.
  if (run::Engine().Stage().stageId == run::Engine().GetFirstStageId(gm.dungeonNo)) {
    scenery::LiftFade(gm);
    gm.isFloorStartWait = false;  // the first floor, too, can be built anew
    if (mayGreet) gm.StartRoutine(gm.dispFairyStart(false));
    return;
  }
  // The routine started below lowers this again after lifting the fade.
  gm.isFloorStartWait = true;
  scenery::ShowFloorBanner(gm);
  const bool isLast = gm.stageNo == gm.maxStageNo;
  gm.StartRoutine(isLast && mayGreet ? gm.dispFairyStart(true) : gm.waitCutinEnd());
}

// A tutorial rules auto play out before anything else is asked. Otherwise a cleared dungeon, a
// switch for the area's kind or the developer's preference is enough. "NORMAL" must be the whole
// kind, while "EVENT" and "DEBUG" may stand anywhere in it. Without an area the kind is empty and
// matches none of them.
bool IsAutoPlayAllowed(int dungeonId) {
  if (TutorialState::isTutorial) return false;
  const auto area = run::Dungeon(dungeonId).area.lock();
  const std::string kind = area ? area->Kind : "";
  const auto has = [&](const char* word) { return kind.find(word) != std::string::npos; };
  return Progress::OfDungeon(dungeonId) == Progress::kCleared ||
         (Configure::GetBool("Game.AutoPlayNotClearNormal") && kind == "NORMAL") ||
         (Configure::GetBool("Game.AutoPlayNotClearEvent") && has("EVENT")) ||
         (Configure::GetBool("Game.AutoPlayNotClearDebug") && has("DEBUG")) ||
         engine::Preferences::GetInt("dev_autoplay_mode") > 0;
}

void ReadyAutoPlay(GameManager& gm) {
  gm.is_not_clear_autobutton = !IsAutoPlayAllowed(gm.dungeonNo);
  gm.updateAutoButton();
  // Empties all four lists, since doors and points noted on the last floor mean nothing on this
  // one.
  gm.listGoneDoors = gm.listDoneDoors = gm.listSelectPoint = gm.listChoicePoint = {};
  Port<ScriptHooks>::Get().Execute("ClearWalkData");
}

}  // namespace

engine::Routine GameManager::floorResetCoroutine1() {
  SetProgressNumber(70);
  // nextFloor polls this flag and goes on only when it is lowered below.
  IsPrepareGame = true;
  IsPrepareGameError = false;
  scenery::SetFrameRate(false);
  // Starts as Failed, so that an exception caught by Guarded counts as a failure. It is
  // overwritten only after FloorFigures::Needed has succeeded as well.
  Outcome outcome = Outcome::Failed;
  std::array<std::vector<int>, 3> figures;
  engine::Guarded("floor set-up", &Owner(), [&] {
    const Outcome built = PutFloorInEngine(*this);
    if (built == Outcome::Ready) figures = FloorFigures::Needed();
    outcome = built;
  });
  if (outcome == Outcome::RunIsOver) co_return;  // whoever waits, waits until the scene is left

  for (size_t group = 0; group < figures.size() && outcome == Outcome::Ready; ++group) {
    for (const int kind : figures[group]) {
      try {
        co_await EndOf(LoadEnemyPrefab(kind));
      } catch (const engine::Error&) {
        // A prefab that fails to load is reported and passed over; the floor still counts as
        // ready.
        engine::ReportError(std::current_exception(), "floor set-up");
      }
    }
    // The three groups bring the progress to 76, 77 and 78.
    SetProgressNumber(76 + int(group));
  }
  IsPrepareGame = false;
  IsPrepareGameError = outcome == Outcome::Failed;
  scenery::SetFrameRate(true);
  if (!IsPrepareGameError) FinishSetUp(*this);
}

void GameManager::floorResetP(RogueLib::STRUCT::STAGE& param) {
  constexpr int kTries = 5;
  const auto described = [&](const char* gap) {
    return std::to_string(param.dungeonId) + gap + std::to_string(param.stageId) + gap +
           std::to_string(param.seed);
  };
  engine::Ref(MapChipManager::Instance())->ClearMap();
  if (MapBGManager* background = MapBGManager::Instance()) background->ReleasePrefab();
  ViewMode = 0;
  // CreateStage is tried five times at most. Each of the first four failures puts a new seed into
  // param, and the fifth logs the stage, raises the error flag and returns without StartStage. The
  // old map is cleared by then, so there is no floor to go back to.
  for (int tried = 1; !run::Engine().CreateStage(param); ++tried) {
    if (tried == kTries) {
      WebApiManager::SendLog("cant CreateStage\tfloorResetP\t" + described("\t"), Json());
      IsPrepareGameError = true;
      return ShowErrorDialog("code:G00");
    }
    Configure::LogWarning("Dev", "retry CreateStage:" + described(" "));
    param.seed = run::Engine().GetStageSeed(param.stageId, 0);
  }
  run::Engine().StartStage();
}

void GameManager::prepareGame() {
  updateStatusNow();
  // The last floor's figures have to go before ShowCell and PlaceEnemies make the new ones.
  ClearFloorView(*this);
  lastplayer_x = run::Player().position.x;
  lastplayer_y = run::Player().position.y;
  run::ForEachCell([this](POINT cell) { ShowCell(*this, cell); });
  MapBGManager* background = MapBGManager::Instance();
  if (background && run::Map().stageData)
    background->LoadPrefab(run::Map().stageData->bgNameList());
  PlaceEnemies(*this);
  updateMap(true, false);
  updateItemTrap();
  MarkDisguises(*this);
  scenery::CloseQuestion(*this);
  isAutoOpenItemMenu = false;
  OpenFloor(*this);
  _playerManager->UpdateStatusIcon();
  ReadyAutoPlay(*this);
}

void GameManager::floorReset() {
  // When the restore fails, control falls into the other branch, which loads and builds the stage
  // instead.
  if (isNeedLoadData && RestoreRun(*this)) {
    Marlox::Qs::Debug::Log(std::to_string(dungeonNo) + " " + std::to_string(maxStageNo));
    Marlox::Qs::Debug::Log(stageNo);
    TakeFloorFromTitle(*this);
  } else {
    if (!LoadStage(*this)) return;
    TakeFloorFromTitle(*this);
    if (stageNo == 1) run::Player().satiety += Provisions(*this);
    BuildStage(*this);
    if (IsPrepareGameError) return;
  }
  TellCrashReporter();
  run::Engine().UpdateFrame(false);
  // Saving may still be off from StopFloor, so it is turned on before the new floor is saved.
  run::Engine().StateSaveEnable();
  run::Engine().StateSave();
  prepareGame();
  FinishSetUp(*this);
}
