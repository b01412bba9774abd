/*
 * Shows, hides and closes things of the dungeon scene for GameManager, and sets the volumes, the
 * frame rate and the next scene. The functions keep no state of their own: what they change lies
 * in the GameManager passed in or in services of the whole app. CloseWindows gathers the single
 * closings in one call, and LeaveFor hands the change of scenes to a routine that waits for its
 * turn.
 */
#include "dungeonscene/controller/Scenery.h"

#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/labels/FloorStartController.h"
#include "dungeonscene/input/UIController.h"
#include "engine/Engine.h"
#include "engine/frame/Schedule.h"
#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/flow/SceneChanger.h"

namespace scenery {
namespace {

// Polls once a frame until no other change is under way. The name is taken by value, so that it
// lives in the routine across those frames.
engine::Routine ChangeWhenFree(std::string sceneName) {
  const engine::Ref<SceneChanger> changer = SceneChanger::Instance();
  while (changer->State() != SceneChangerState::NONE) co_await engine::NextFrame();
  auto option = std::make_shared<SceneChangerOption>();
  option->NoEyeCatch = true;
  changer->ChangeScene(sceneName, option).Subscribe();
}

}  // namespace

bool IsWarping(const GameManager& gm) { return gm._playerManager && gm._playerManager->IsWarp(); }

void ShowControls(GameManager& gm, bool isShown) {
  if (gm._uiController) gm._uiController->SetActiveUI(isShown);
}

void ShowSideButtons(GameManager& gm, bool isShown) {
  parts::Show(gm.buttonLogView, isShown);
  parts::Show(gm.buttonAuto, isShown);
}

void CloseQuestion(GameManager& gm) {
  // The back key's entry is popped only for an open question, so a second call cannot take away
  // the entry of another window.
  if (!parts::IsOpen(gm._dialogStair)) return;
  parts::Show(gm._dialogStair, false);
  AndroidBackKeyManager::Pop(gm.Owner());
}

void CloseWindows(GameManager& gm) {
  gm.isAutoOpenItemMenu = false;
  if (parts::IsOpen(gm._itemManager)) gm._itemManager->CloseItemMenu();
  if (parts::IsOpen(gm.messageLogWindow)) gm.OpenLogWindow();  // closes it
  parts::Show(gm.dialogActiveSKill, false);
  CloseQuestion(gm);
  GeneralDialogManager::CloseAllIn(*gm.Owner().Parent());  // settings, help and notices
}

void ShowBossGauge(GameManager& gm, bool isShown) {
  // Switches the parent of the controller's object, so whatever else hangs under that parent goes
  // with it.
  if (gm._bosshpGaugeController)
    parts::Show(ObjectRef(gm._bosshpGaugeController->Owner().Parent()), isShown);
}

void ShowFloorBanner(GameManager& gm) {
  if (!gm.m_effectCreator) return;
  gm.m_effectCreator->CreateEffectOnUIRoot(
      "EffectFloorStart", [name = run::DungeonName(gm.dungeonNo)](ObjectRef banner) {
        if (auto* texts = parts::Find<FloorStartController>(banner)) texts->SetDungeonName(name);
      });
}

void LiftFade(GameManager& gm) {
  constexpr float kSeconds = 0.25f;
  // Taking the pointer out first turns a second call into nothing, so the cover is not faded or
  // destroyed twice. It is destroyed after the same quarter second that the fade takes.
  const ObjectRef fade = std::exchange(gm._fadeoutObject, nullptr);
  if (!fade) return;
  engine::Tween::Begin<engine::AlphaTween>(*fade, kSeconds, 0);
  fade->DestroyAfter(kSeconds);
}

void Speak(GameManager& gm, const std::vector<std::string>& lines, Speech speech) {
  if (!gm.fairyDialog) return;
  FairyDialogManager& fairy = *gm.fairyDialog;
  fairy.ClearMessage();
  for (const std::string& line : lines) fairy.AddMessage(line);
  // Remark sets none of the four options and Talk sets all. PlainTalk is Talk without the fade,
  // and Announcement is Talk that cannot be hurried.
  const bool isTalk = speech != Speech::Remark;
  const bool canBeHurried = isTalk && speech != Speech::Announcement;
  const bool fades = isTalk && speech != Speech::PlainTalk;
  fairy.PlayAs({.closesItself = isTalk,
                .hasCloseButton = isTalk,
                .canBeHurried = canBeHurried,
                .fades = fades});
  if (gm.IsAutoPlayFlag) fairy.AdvanceByItself();
}

void SetVolumes(std::optional<float> most) {
  // The stored setting is only read, so a limit passes without a trace once this is called again
  // without one. With `most` at 0.3 a stored 1 gives 0.15 for the music and 0.3 for the rest,
  // while a stored 0.1 stays 0.1. A missing key counts as 1.
  const auto volume = [](const char* key, float limit) {
    return std::min(MarloxLib::Qs::PlayerPrefs::GetFloat(key, 1), limit);
  };
  SoundManager::SetVolumeBGM(volume("volumeBGM", most ? *most / 2 : 1));
  SoundManager::SetVolumeSE(volume("volumeSE", most.value_or(1)));
  SoundManager::SetVolumeVOICE(volume("volumeVOICE", most.value_or(1)));
}

void SetFrameRate(bool isPlaying) {
  const bool followsScreen = isPlaying && Configure::GetBool("VBlankRendering");
  // Play runs at 30, or at the screen's own rate with vertical sync if configured so; outside play
  // it is 60 without sync.
  engine::Engine::SetTargetFrameRate(followsScreen ? -1 : isPlaying ? 30 : 60);
  engine::Engine::SetVerticalSync(followsScreen);
}

void LeaveFor(const std::string& sceneName) {
  engine::Schedule::StartForScene(ChangeWhenFree(sceneName));
}

}  // namespace scenery
