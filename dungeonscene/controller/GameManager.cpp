/*
 * Joins the controller to the rest of the program. At waking it opens two ports, one for the rules
 * and one for screens, sounds and tutorials, and then makes the engine if the scene carries a run.
 * The second port is implemented here: it turns each request into calls on the controller or the
 * engine, and many of them do nothing without a run. Both ports close again when the scene object
 * is destroyed.
 */
#include "dungeonscene/controller/GameManager.h"

#include "dungeon/core/input/InputManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/SceneRunPort.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/input/ActionButtonManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "foundation/ports/Port.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/ports/DungeonController.h"
#include "services/widgets/Parts.h"

namespace {

// What screens, sounds and tutorials ask of the scene. A party battle has no run and no player.
class SceneDungeonController final : public DungeonController {
 public:
  explicit SceneDungeonController(GameManager& gm) : gm_(gm) {}

  void SetPaused(bool paused) override {
    // The hold is set at any time, but input is switched only while the main loop runs.
    gm_.waitFromFrame = paused;
    if (gm_.IsRunMainLoopFlag) RogueLib::InputManager::Instance().SetActive(!paused);
  }
  void SetTouchShown(bool shown) override { scenery::ShowControls(gm_, shown); }
  bool IsGameOver() override { return gm_.IsGameOver(); }
  // True becomes 1 in the controller's call, which opens the menu dialog as well.
  void OpenItemMenu(bool openMenu) override {
    if (run::MayAct(gm_)) gm_.OpenItemMenu(openMenu);
  }
  void SetMusicAfterContinue(std::string_view soundName) override {
    if (HasRun()) run::Engine().SystemData().bgmAfterContinue = soundName;
  }
  void ExitApplication() override { gm_.ExitApplication(); }

  void GoToHome() override {
    if (HasRun()) gm_.GoToHome();
  }
  void GoBackHome() override {
    if (HasRun()) gm_.GoBackHome();
  }
  int InRoomNo() override { return gm_.inRoomNo; }
  bool IsMoving() override { return gm_.isMove; }
  void StopWalking() override {
    if (HasRun()) run::Engine().PlayerAutoMoveCancel();
  }
  void ClearWayTo(const engine::SceneObject& target) override {
    // A target inside one of these windows can only be reached while they are open, so then
    // nothing is closed.
    const bool isInWindow = target.GetInParents<ItemMenuManager>() ||
                            target.GetInParents<ActiveSkillDialogManager>() ||
                            target.GetInParents<GeneralDialogManager>();
    if (isInWindow) return;
    // Hiding the dialog alone would leave the turn waiting for an answer; eventReady also lets it
    // go on.
    if (parts::IsOpen(gm_._dialogStair)) gm_.eventReady();  // he stays on this floor
    scenery::CloseWindows(gm_);
    // An open bar hides the button that opens it.
    auto* bar = target.GetInParents<ActionButtonManager>();
    // Only a hidden opening button needs its bar closed. For any other target in the bar, the bar
    // stays as it is.
    if (bar && bar->buttonOpen.Get() == &target && !target.IsActive()) bar->OnClose();
  }
  bool IsPlayerDamaged() override { return gm_._playerManager && gm_._playerManager->IsDamage(); }
  void AddItem(std::string_view itemCode) override {
    if (HasRun()) run::Engine().ItemAdd(itemCode);
  }
  void GiveGold(int amount) override {
    if (HasRun()) gm_.PlusGold(amount);
  }
  void RestrictMoves(int x, int y) override {
    if (HasRun()) run::Engine().MoveRestriction = {x, y};
  }

 private:
  // The same field decides in OnAwake whether an engine is made.
  bool HasRun() const { return bool(gm_.engineObject); }

  GameManager& gm_;
};

}  // namespace

// The order of the members matters: both implementations are built before the ports that refer to
// them, and are destroyed after them.
struct GameManager::Ports {
  explicit Ports(GameManager& gm) : forRules(gm), forScreens(gm) {}

  SceneRunPort forRules;
  SceneDungeonController forScreens;
  Port<RogueLib::RunPort> rules{forRules};
  Port<DungeonController> screens{forScreens};
};

// One grid serves all controllers, and its contents are not tied to the life of any of them.
GameManager::ObjectGrid GameManager::mapObjectArray;

GameManager::GameManager() { logBuffer.reset(101); }

// Defined here because the header only declares Ports and RogueEngine, and the unique pointers
// need the whole types to delete them.
GameManager::~GameManager() = default;

void GameManager::OnAwake() {
  ScnSingleton::OnAwake();
  ports_ = std::make_unique<Ports>(*this);  // a new engine asks for the id of its run
  // Without a run, as in a party battle, the ports are open but there is no engine.
  if (!engineObject) return;
  const Ref<RogueLib::MapManager> map = engineObject->Get<RogueLib::MapManager>();
  const Ref<RogueLib::LoadSaveManager> save = engineObject->Get<RogueLib::LoadSaveManager>();
  engine_ = std::make_unique<RogueLib::RogueEngine>(*map, *save);
}

void GameManager::OnDestroy() {
  // The engine tells here that this scene had a run; without one the frame rate is left alone.
  if (engine_) scenery::SetFrameRate(false);
  // Closing ends the calls into this scene before the base class is taken down, while the Ports
  // object itself lives until the destructor.
  ports_->rules.Close();
  ports_->screens.Close();
  ScnSingleton::OnDestroy();
}

void GameManager::SetProgressNumber(int number) {
  // Written before the signal, so that a listener who asks for progressNumber() gets the new
  // value.
  _progressNumber = number;
  sceneInitWaiting.Emit(number);
}

// The flag lies in the current battle and goes with it, unlike `IsRuzUdud`, which is a field of
// the controller.
bool GameManager::IsRuzUdud2() const { return RogueLib::Battle::Current().IsRuzUdud2; }

void GameManager::SetIsRuzUdud2(bool value) { RogueLib::Battle::Current().IsRuzUdud2 = value; }
