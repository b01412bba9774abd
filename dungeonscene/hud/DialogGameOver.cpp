/*
 * Leads from the cut-in to the dialog that ends or continues a run. OnEnable plays the cut-in, and
 * SetNextButton starts the routine Open, which loads the fairy's portrait over several frames and
 * then shows either the continue or the failed dialog. The portrait methods find their object by
 * key in the container that Open has chosen, so that choice has to come first. CloseDialog breaks
 * the routine off and removes the portrait, while CloseLastConfirm gives the run up or turns to
 * the recorded movie.
 */
#include "dungeonscene/hud/DialogGameOver.h"

#include <algorithm>
#include <utility>

#include "account/UserData.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/frame/Routine.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/stage/BustupParam.h"
#include "services/device/LobiRecManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void DialogGameOver::OnEnable() {
  if (nextButton) nextButton->SetActive(true);
  if (!cutinSceneling) return;
  cutinSceneling->SetActive(true);
  auto& cutin = parts::Part<engine::TweenPlayer>(*cutinSceneling);
  // The cut-in belongs to every enabling, so it has to start from the beginning each time.
  cutin.restartOnPlay = true;
  cutin.PlayForward();
}

void DialogGameOver::SetNextButton() {
  // A second press during the opening, or while the window is up, does nothing; otherwise two
  // routines would each place a portrait.
  if (opening_.IsRunning() || windowBack->IsActive()) return;
  if (nextButton) nextButton->SetActive(false);
  opening_ = StartRoutine(Open());
}

engine::Routine DialogGameOver::Open() {
  const std::string key = FairyDialogResourceData::kFairyKey;
  // Loading begins before the wait, so that the second in which the cut-in is still seen is
  // already used for it.
  fairyDialogResource.Add(key, FairyDialogResourceData::kFairyAsset);
  fairyDialogResource.StepLoading();
  co_await engine::Seconds(1);

  SoundManager::PlaySE("button_on");
  const GameManager* game = GameManager::Instance();
  const bool isRuzUdud = game && game->IsRuzUdud;
  // Without a GameManager both conditions are false, and the dialog to continue is shown.
  const bool isFinal = isRuzUdud || (game && game->IsNoContinue);
  // SetAvator and Portrait look only into this container, so it must be set before either is
  // called.
  avatorContainerObject = isFinal ? avatorContainerObjectRuzUdud : avatorContainerObjectContinue;
  windowBack->SetActive(true);
  // Each pass moves the loading on by a step and gives the frame back while something still has to
  // be downloaded. CloseDialog can stop the routine at this point.
  for (fairyDialogResource.StepLoading(); fairyDialogResource.IsMustDownload();
       fairyDialogResource.StepLoading()) {
    co_await engine::NextFrame();
  }
  SetAvator(key);
  // SetAvator has to run first: the other two look for the copy that it makes, and return without
  // effect when there is none.
  ActiveAvator(key, "1");
  SetAvatorDepth(key, 100);

  if (cutinSceneling) cutinSceneling->SetActive(false);
  if (emeraldNumber) emeraldNumber->SetText(std::to_string(UserData::Instance().Emerald));
  // Only a dungeon without continues gets this text; with IsRuzUdud set the dialog keeps the
  // message that it has.
  if (isFinal && !isRuzUdud) {
    parts::Part<engine::Label>(*failedDialog, "Label(Message)")
        .SetText(StringManager::T("System:DUNGEON_DEAD"));
  }
  (isFinal ? failedDialog : continueDialog)->SetActive(true);
}

void DialogGameOver::CloseDialog() {
  // Stopped first, since a routine still waiting for the portrait would otherwise open a dialog
  // after this one was closed.
  opening_.Stop();
  continueDialog->SetActive(false);
  windowBack->SetActive(false);
  RemoveAvator();
}

void DialogGameOver::OpenNoEmeraldDialog() { dialogNoEmerald->SetActive(true); }

void DialogGameOver::CloseNoEmeraldDialog() { dialogNoEmerald->SetActive(false); }

void DialogGameOver::CloseLastConfirm() {
  GameManager* game = GameManager::Instance();
  // The manager is tested before the flag is set, so a call without one does not use up the single
  // chance to give up.
  if (!game || std::exchange(is_closed, true)) return;
  SoundManager::PlaySE("button_on");
  auto& recorder = LobiRecManager::Instance();
  // Without a running recording the run is given up here. With one, capturing ends and
  // movieSceneling is shown instead, and Retire is not called from this method.
  if (!Configure::GetBool("Lobi.Rec") || !recorder.IsRecording()) return game->Retire();
  if (game->objLobiRec) game->objLobiRec->SetActive(false);
  recorder.StopCapturing();
  if (movieSceneling) movieSceneling->SetActive(true);
}

engine::SceneObject* DialogGameOver::Portrait(const std::string& keyName) const {
  const std::string asset = fairyDialogResource.AssetName(keyName);
  // Null when no container has been chosen yet, when the key has no asset name, or when no
  // portrait of that name has been placed.
  return avatorContainerObject && !asset.empty() ? avatorContainerObject->Find(asset) : nullptr;
}

void DialogGameOver::SetAvator(const std::string& keyName) {
  const engine::SceneObject* original = fairyDialogResource.Get(keyName);
  if (!original || !avatorContainerObject) return engine::Log::Write("not found:" + keyName);
  engine::SceneObject& portrait = parts::Place(*original, *avatorContainerObject);
  // The copy takes the asset's name because Portrait searches by it.
  portrait.name = fairyDialogResource.AssetName(keyName);
  BustupEffects::ResetAll(portrait);
}

void DialogGameOver::ActiveAvator(const std::string& keyName, const std::string& param) {
  engine::SceneObject* portrait = Portrait(keyName);
  if (!portrait) return;
  const std::string& asset = portrait->name;
  const int number = ToInt32(param).value_or(0);
  // Expressions are named with at least two digits: "1" becomes "01", "12" stays "12", and text
  // that is no number becomes "00".
  const std::string expression = (number >= 0 && number < 10 ? "0" : "") + std::to_string(number);
  const auto showOnly = [](const engine::SceneObject& parent, const std::string& name) {
    for (engine::SceneObject* child : parent.Children()) child->SetActive(child->name == name);
  };

  // The expressions of a layered portrait lie one level deeper.
  const bool isLayered = std::ranges::any_of(
      portrait->Children(), [&](const engine::SceneObject* part) { return part->Find(asset); });
  // In a plain portrait the path to an expression is part, then "01"; in a layered one it is part,
  // then the asset's name, then "01". At each level one name is switched on and its siblings off.
  for (const engine::SceneObject* part : portrait->Children()) {
    showOnly(*part, isLayered ? asset : expression);
    if (!isLayered) continue;
    for (const engine::SceneObject* layer : part->Children()) showOnly(*layer, expression);
  }
  // Of the parts themselves only the one named like the asset stays visible, whatever was switched
  // on inside the others.
  showOnly(*portrait, asset);
  portrait->SetActive(true);
}

void DialogGameOver::SetAvatorDepth(const std::string& keyName, int depth) {
  engine::SceneObject* portrait = Portrait(keyName);
  if (!portrait) return;
  for (engine::Widget* widget : portrait->GetAllInChildren<engine::Widget>(true)) {
    // The depth is added, not set, so the widgets keep their order among themselves: 3 and 5
    // become 103 and 105. A second call would add it again. A widget on the portrait's own object
    // is left out.
    if (&widget->Owner() != portrait) widget->SetDepth(widget->Depth() + depth);
  }
}

void DialogGameOver::RemoveAvator() {
  if (avatorContainerObject) parts::DestroyChildren(*avatorContainerObject);
}

void DialogGameOver::Register() {
  using C = DialogGameOver;
  // avatorContainerObject is not among the fields, since Open picks it from the two containers
  // that are.
  engine::Registry::Class<C, engine::Component>("DialogGameOver")
      .Fields<&C::nextButton, &C::continueButton, &C::continueDialog, &C::failedDialog,
              &C::windowBack, &C::dialogNoEmerald, &C::emeraldNumber, &C::cutinSceneling,
              &C::movieSceneling, &C::avatorContainerObjectContinue,
              &C::avatorContainerObjectRuzUdud>()
      .Operations<&C::SetNextButton, &C::CloseDialog, &C::OpenNoEmeraldDialog,
                  &C::CloseNoEmeraldDialog, &C::CloseLastConfirm>();
}
