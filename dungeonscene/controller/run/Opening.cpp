/*
 * Plays the opening of a floor and serves the tutorials and stories that run in the scene.
 * dispFairyStart and waitCutinEnd lift the fade and later lower isFloorStartWait, which OpenFloor
 * has raised on floors with a banner. dispFairyStart also speaks: a story made for the stage comes
 * first, then the announcement of the last floor, then a random tip. The remaining methods prepare
 * lessons, report them to the server and clear their stories away.
 */
#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/Scenery.h"
#include "engine/system/GeneralRandom.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

std::string DrawTip() {
  std::vector<std::string> tips;
  for (int no = 0; no < 20; ++no) {
    // The prefix loses a zero from 10 on, so the number always has four digits: 7 gives
    // "TWEET0007" and 12 gives "TWEET0012". Codes with an empty text are left out of the draw.
    std::string tip = StringManager::GetString((no < 10 ? "Fairy:TWEET000" : "Fairy:TWEET00") +
                                               std::to_string(no));
    if (!tip.empty()) tips.push_back(std::move(tip));
  }
  return tips.empty() ? "" : tips[engine::GeneralRandom::Range(0, int32_t(tips.size()))];
}

// Both starts the story and tells whether there was one; stage 12 asks for "SO:S12". Without a
// story manager the answer is false, and dispFairyStart speaks instead.
bool StartStoryOfStage(GameManager& gm) {
  auto* stories = parts::Find<StoryManager>(gm.storyManager);
  return stories && stories->MakeStory("SO:S" + std::to_string(run::Engine().Stage().stageId), {});
}

}  // namespace

engine::Routine GameManager::dispFairyStart(bool effect_wait) {
  // A run restored from its save gets no greeting, and both waits end at once.
  if (isAutoLoaded) {
    isFloorStartWait = isFairyStartWait = false;
    co_return;
  }
  co_await engine::Seconds(0.2f);
  scenery::LiftFade(*this);
  if (effect_wait) co_await engine::Seconds(1.5f);

  if (StartStoryOfStage(*this)) {
    // It speaks for itself.
  } else if (stageNo == maxStageNo) {
    const std::string title = run::Engine().GetStageTitle();
    scenery::Speak(*this, {StringManager::T("System:DUNGEON_BEFORE_LAST_FLOOR", {title})},
                   scenery::Speech::Announcement);
  } else {
    co_await engine::Seconds(2.5f);
    // The player may have left the floor or ended the run during the wait, and the tip would then
    // come too late.
    const bool hasLeft = floorChange.IsRunning() || isClearing || is_retired || IsGameOver();
    if (hasLeft) co_return;
    scenery::Speak(*this, {DrawTip()}, scenery::Speech::Talk);
  }
  isFloorStartWait = false;
  isFairyStartWait = true;
}

// Holds isFloorStartWait for 1.7 seconds in all, 0.2 before the fade is lifted and 1.5 after.
engine::Routine GameManager::waitCutinEnd() {
  co_await engine::Seconds(0.2f);
  scenery::LiftFade(*this);
  co_await engine::Seconds(1.5f);
  isFloorStartWait = false;
}

engine::Routine GameManager::dispStageMessage(int) {
  co_await engine::Seconds(2);
  fairyDialog->IsTutorial = false;
  std::vector<std::string> lines;
  for (const char* code : {"F111", "F112", "F113"}) lines.push_back(StringManager::GetString(code));
  scenery::Speak(*this, lines, scenery::Speech::Talk);
}

engine::Routine GameManager::dispBonusMessage() {
  scenery::Speak(*this, {StringManager::T("System:DUNGEON_RESULT_IN_TUTORIAL"), "OPEN:T99"},
                 scenery::Speech::Talk);
  updateStatus();
  co_await engine::NextFrame();
}

// A lesson must go as it is told: no critical hits, and no trap that a vorn fails to stop.
void GameManager::PrepareTutorial() {
  run::Player().adjust.critical = -RogueLib::CONST::CRITICAL_HIT_RATE;
  for (const RogueLib::PLAYER::VORN& slot : run::Player().equippedVorns) {
    Master::PassiveSkill* skill = slot.Passive();
    // Slots without a passive skill, and skills other than protection from traps, stay as they
    // are.
    if (!skill || skill->Type != "PROTECT" || skill->Param != "TRAP") continue;
    skill->SetPow(100);
    skill->SetBurstPow(100);
  }
}

void GameManager::TutorialPrefabStart(int no) { TutorialController::Start(no); }

void GameManager::TutorialPrefabClear(const std::string& message_no) {
  const std::optional<int32_t> no = ToInt32(message_no);
  // Text that is no number throws here, before anything is sent to the server.
  if (!no) throw engine::Error("TutorialPrefabClear needs a number");
  WebApiManager::Request("/quests/update_user_stat", {{"stats", {{"=tutorial_dungeon", *no}}}},
                         [](const Json&) {});
}

void GameManager::DestroyStoryChild() {
  isFairyStartWait = false;
  TutorialController::ExitTutorial();
  if (!storyManager) return;
  // Only the children are destroyed; the manager stays and can make the next story.
  for (engine::SceneObject* story : storyManager->Children()) story->Destroy();
}

void GameManager::soundmute() { SoundManager::FlipMute(); }

void GameManager::pickup() { run::Engine().ItemPickUp(); }

void GameManager::SetMarker1() { parts::Show(markerObjectArray[0], true); }

void GameManager::SetMarker2() {
  RogueLib::InputManager::Instance().SetActive(true);
  parts::Show(markerObjectArray[1], true);
}
