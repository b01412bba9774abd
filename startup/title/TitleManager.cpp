/*
 * Takes the player from the loading of the tables to the next scene. The start routine locks the
 * screen, loads the data, and either resumes an open run by itself or shows the title picture and
 * unlocks. A touch then asks about an open run or goes home, where a new player is asked for the
 * terms and open runs are otherwise given up before leaving. The stored marks is_auto_load and
 * first_boot steer these ways, together with SoloDuelPlaying, the id of the open tower run, or 0.
 */
#include "startup/title/TitleManager.h"

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeon/save/UnsentResult.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/host/ScriptMachine.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/AnimationExtension.h"
#include "startup/boot/InitializeManager.h"
#include "startup/download/FileDownloader.h"
#include "startup/flow/Managers.h"
#include "startup/flow/SceneChanger.h"
#include "startup/title/LaterScenes.h"
#include "startup/title/TitleBanner.h"
#include "webapi/WebApiManager.h"

using engine::SceneObject;
using MarloxLib::Qs::PlayerPrefs;

namespace {

void Remember(std::string_view key, bool value) {
  PlayerPrefs::SetBool(key, value);
  PlayerPrefs::TryFlush();
}

void ChangeScene(std::string_view scene, bool hasEyeCatch = true) {
  auto option = std::make_shared<SceneChangerOption>();
  option->NoEyeCatch = !hasEyeCatch;
  SceneChanger::Instance()->ChangeScene(std::string(scene), option).Subscribe();
}

void Hide(const engine::Ref<SceneObject>& object) {
  if (object) object->SetActive(false);
}

}  // namespace

void TitleManager::OnAwake() {
  ScnSingleton::OnAwake();
  port_.Open(*this);
}

void TitleManager::OnDestroy() {
  port_.Close();
  ScnSingleton::OnDestroy();
}

engine::Routine TitleManager::OnStartRoutine() {
  WindowManager::LockScreen();
  try {
    co_await engine::EndOf(Managers::Instance()->Bind());
    // With no value from the reload the game starts anew rather than go on to the title.
    if (!co_await engine::FirstOf(WebApiManager::ReloadAll())) {
      SceneChanger::Instance()->Reboot();
      co_return;
    }
    Port<LaterScenes>::Get().LoadEnemyTemplate();
    if (PlayerPrefs::GetBool("firstStarting", false)) {
      FiveRocks::TrackEvent("firststart", "title", "", "", 1);
    }
    // Comes before the attempt to resume, which can leave this routine, so that a resumed run has
    // its volumes too.
    InitializeManager::ApplyVolumes();
    // A value means that another scene is on its way, so the title is neither shown nor unlocked;
    // an empty stream lets it go on.
    if (co_await engine::FirstOf(ResumeByItself())) co_return;

    SoundManager::ResetSqueeze();  // whoever has fallen in a dungeon heard no music
    SoundManager::PlayBGM("bgm_title");
    co_await engine::FirstOf(ShowTitleAsset());
  } catch (const std::exception& error) {
    engine::Log::Error(error.what());
    // Failures of the steps above end here, a failed tower restore among them. As is_auto_load is
    // set by then, the next start does not try that again.
    FileManager::FileDownloader::Instance()->RepairAndReboot();
    co_return;
  }
  if (auto* banner = Owner().Get<TitleBanner>()) banner->ShowBanner();
  WindowManager::UnlockScreen();
}

engine::Stream<engine::Unit> TitleManager::ShowTitleAsset() {
  // In spite of its name, first_boot is true once GotoTutorial has run; until then GotoHome asks
  // for the terms.
  const bool isReturning = PlayerPrefs::GetBool("first_boot", false);
  const char* setting = isReturning ? "Title.assetNormal" : "Title.assetFirst";
  const std::string name(Configure::Get(setting, "TitleAssets"));
  return ResourceCache::LoadAndRefCount<SceneObject>(name + "#TitleAssets", Owner())
      .Then([title = engine::Ref(this)](const engine::Ref<SceneObject>& picture) {
        return title->Show(*picture);
      });
}

engine::Stream<engine::Unit> TitleManager::Show(const SceneObject& picture) {
  SceneObject& shown = engine::Copy(picture, rootObject.Get());
  shown.SetLocalPosition({});
  shown.SetLocalRotation({});
  shown.SetLocalScale({1, 1, 1});
  Port<ScriptHooks>::Get().ExecuteSafe("Title.Start", {&Owner()});
  // A picture that never tells its end keeps the title waiting.
  auto* animation = Util::FindByName<AnimationExtension>(shown, "Panel(MainTitleFull)");
  return animation ? animation->Finished() : engine::Subject<engine::Unit>();
}

// --- the last run ---

// One whose result is put off gives way to an open climb: home sends it before the next departure.
bool TitleManager::HasSavedRun() const {
  if (UnsentResult::IsWaiting() && UserData::Instance().SoloDuelPlaying != 0) return false;
  auto* save = Owner().Get<RogueLib::LoadSaveManager>();
  return save && save->Check();
}

// Once only: a run that does not come up again is not tried at every start. The scene that has
// resumed one clears the mark.
engine::Stream<engine::Unit> TitleManager::ResumeByItself() {
  if (PlayerPrefs::GetBool("is_auto_load", false) || Configure::GetBool("Game.DisableStateLoad") ||
      !Managers::AutoLoadFlag()) {
    return {};
  }
  if (HasSavedRun()) {
    Remember("is_auto_load", true);
    RecoveryToGame();
    return engine::Done();
  }
  if (Configure::GetBool("Resume.Tower") && UserData::Instance().SoloDuelPlaying != 0) {
    Remember("is_auto_load", true);
    return RestoreTower();
  }
  return {};
}

void TitleManager::RecoveryToGame() {
  SoundManager::PlaySE("button_home");
  Remember("is_auto_load", true);
  ChangeScene(scenes::kDungeon);
}

void TitleManager::RecoveryToPvp() { RestoreTower().Subscribe(); }

engine::Stream<engine::Unit> TitleManager::RestoreTower() {
  return WebApiManager::Request("solo_duel/restore", {{"id", UserData::Instance().SoloDuelPlaying}})
      .Map([](const Json& answer) {
        Port<LaterScenes>::Get().ResumeTower(answer.at("solo_duel"));
        ChangeScene(scenes::kBattle);
        return engine::Unit();
      });
}

void TitleManager::DeleteSaveData() { ForgetRuns().Subscribe(); }

engine::Stream<engine::Unit> TitleManager::ForgetRuns() {
  auto* save = Owner().Get<RogueLib::LoadSaveManager>();
  // A save whose result still waits to be sent must stay, as home has yet to send it.
  if (save && !UnsentResult::IsWaiting()) save->Delete();
  // Zeroed before the server has answered, so a second call, such as GotoHome after
  // DeleteSaveData, finds no tower run and sends no second request.
  const int32_t towerRun = std::exchange(UserData::Instance().SoloDuelPlaying, 0);
  if (towerRun == 0) return engine::Done();
  return WebApiManager::Request("/solo_duel/retire", {{"id", towerRun}}).AtEnd();
}

// --- leaving ---

void TitleManager::OnTouched() {
  HideBanner();
  if (Configure::GetBool("Game.DisableStateLoad")) return GotoHome();
  void (TitleManager::*resume)() = nullptr;
  // A dungeon save comes before a tower run when both are open, and only that one is offered.
  if (HasSavedRun()) {
    resume = &TitleManager::RecoveryToGame;
  } else if (UserData::Instance().SoloDuelPlaying != 0) {
    resume = &TitleManager::RecoveryToPvp;
  } else {
    return GotoHome();
  }
  // Set before the answer, so that a start after the game was closed at the question shows the
  // title instead of resuming unasked.
  Remember("is_auto_load", true);
  SoundManager::PlaySE("button_home");
  MessageBox::Choose("System:RESTORE_CONFIRM", [title = engine::Ref(this), resume](bool isYes) {
    isYes ? ((*title).*resume)() : title->GotoHome();
  });
  // "No" costs the run, so the back key must not say it: it asks whether to leave the game.
  AndroidBackKeyManager::Pop(CommonDialog::Instance().Owner());
}

void TitleManager::GotoHome() {
  SoundManager::PlaySE("button_home");
  if (Configure::GetBool("Dev") && Configure::GetBool("Tutorial.NewUser")) {
    // Lets a developer meet the terms at every departure, since the check below then finds a new
    // player.
    Remember("first_boot", false);
  }
  if (!PlayerPrefs::GetBool("first_boot", false)) return AskForTerms();

  Remember("is_view_info", true);
  WindowManager::LockScreen();
  const auto leave = [] {
    const auto elsewhere = Configure::Get("JumpAfterInitialize");
    ChangeScene(elsewhere.value_or(scenes::kHome), elsewhere.has_value());
  };
  // The departure waits for the retirement of a tower run; with none open, ForgetRuns gives its
  // value at once.
  ForgetRuns().Subscribe(leave).EndWith(this);  // a call does not outlive its scene
}

void TitleManager::GotoHomeWithDelete() {
  Hide(dialogConfirm);
  Hide(optionButton);
  // In this case GotoHome turns to the terms before it reaches ForgetRuns, so the runs are given
  // up here.
  if (!PlayerPrefs::GetBool("first_boot", false))
    DeleteSaveData();  // else GotoHome does, and waits
  FiveRocks::TrackEvent("error", "delete_state",
                        std::to_string(PlayerPrefs::GetInt("dungeon_id", 0)), "", 0);
  GotoHome();
}

void TitleManager::GotoTutorial() {
  Hide(dialogKiyakuAppPass);
  Hide(dialogKiyaku);
  Hide(optionButton);
  SoundManager::PlaySE("button_home");
  // Not flushed by itself; the Remember that follows writes out both marks.
  PlayerPrefs::SetBool("first_boot", true);
  Remember("is_tutorial", true);
  engine::Preferences::SetInt("game_play_config_fairybutton", 1);
  // Without an eye catch the change also leaves out the script hook at its end.
  ChangeScene(scenes::kHome, false);
}

// --- the menu ---

void TitleManager::OnSettingClick() {
  windowRoot->SetActive(true);
  WindowManager::PushFrame("TitleMenu").Subscribe();
  // The back key now leads to OnBackClick, which pops this entry when it closes the window, so
  // each Push needs its Pop.
  AndroidBackKeyManager::Push(Owner(), "OnBackClick");
}

void TitleManager::OnBackClick() {
  if (WindowManager::HasFrame()) WindowManager::PopFrame();
  // With a submenu above "TitleMenu", the first call pops the submenu and returns here; the second
  // pops "TitleMenu" and goes on to close the window. A window that is already closed returns too,
  // so no entry is popped twice.
  if (WindowManager::HasFrame() || !windowRoot->IsActive()) return;
  windowRoot->SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void TitleManager::SetWindowTitle(std::string_view text) {
  if (windowTitle) windowTitle->SetText(std::string(text));
}

void TitleManager::HideBanner() {
  if (auto* banner = Owner().Get<TitleBanner>()) banner->ChangeSceneFlag = true;
}

void TitleManager::Register() {
  // OnSettingClick passes "OnBackClick" as a string, so renaming that method means changing it
  // there too.
  engine::Registry::Class<TitleManager, engine::Component>("TitleManager")
      .Fields<&TitleManager::optionButton, &TitleManager::backButton, &TitleManager::windowTitle,
              &TitleManager::windowRoot, &TitleManager::dialogConfirm, &TitleManager::dialogKiyaku,
              &TitleManager::dialogKiyakuAppPass, &TitleManager::rootObject>()
      .Operations<&TitleManager::OnTouched, &TitleManager::GotoHome,
                  &TitleManager::GotoHomeWithDelete, &TitleManager::GotoTutorial,
                  &TitleManager::RecoveryToGame, &TitleManager::RecoveryToPvp,
                  &TitleManager::DeleteSaveData, &TitleManager::OpenTermsDialog,
                  &TitleManager::CloseTermsDialog, &TitleManager::OnSettingClick,
                  &TitleManager::OnBackClick, &TitleManager::HideBanner>();
}
