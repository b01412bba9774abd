/*
 * Loads and shows a notice with a title, a message and a posed fairy, and tells the caller when it
 * is over. Open hands one subject both to the dialog and to the caller. A click plays the closing
 * clip, and Close runs when that ends: it sends the light, takes the notice off the dialog stack,
 * opens the link and then emits. Closing from the dialog manager goes through Finish instead,
 * which only emits. The two share isFinished_, so the caller hears of the end once.
 */
#include "home/playback/SpecialCutin.h"

#include "contentstore/ResourceCache.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "foundation/ObservableExtension.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/SpecialCutinOption.h"
#include "services/screens/DialogManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/AnimationExtension.h"

using engine::SceneObject;

SpecialCutin::Option SpecialCutin::Find(const std::string& id) {
  return Master::SpecialCutinOption::Dict.Find(id);
}

engine::Stream<engine::Unit> SpecialCutin::Open(Option opt) {
  // Without an option the stream is already finished, so callers may pass what Find returns
  // without testing it.
  if (!opt) return engine::Done();
  const engine::ResultSubject<engine::Unit> closed;
  const auto show = [=](const engine::Ref<SpecialCutin>& dialog) {
    WindowManager::ShowModal(&dialog->Owner());
    dialog->Init(opt, closed);
  };
  // If the resource cannot be loaded, the error goes into the same subject, so the caller is not
  // left waiting.
  ObservableExtension::ScreenLock(ResourceCache::CreateAsComponent<SpecialCutin>("SpecialCutin"))
      .Subscribe(show, [closed](std::exception_ptr error) { closed.Fail(error); });
  return closed;
}

const std::string& SpecialCutin::TitleOf(const Master::SpecialCutinOption& row) {
  return pqMasterDataPatch::FilledTextIn(row, pqLocalization::CurrentLocaleInfo().TitleTableField,
                                         row.Title);
}

void SpecialCutin::Init(Option opt, const engine::ResultSubject<engine::Unit>& subject) {
  option = std::move(opt);
  onFinished = subject;
  std::string message = pqMasterDataPatch::FilledTextIn(
      *option, pqLocalization::CurrentLocaleInfo().MessageTableField, option->Message);
  // The text may hold a backslash and an n as two characters; they become a real line break.
  ReplaceAll(message, "\\n", "\n");
  titleLabel->SetText(TitleOf(*option));
  messageLabel->SetText(message);
  // Without this resource the notice stays visible and has no fairy. With it, the notice is hidden
  // until loading ends, and appears on failure as well as on success.
  if (!ResourceCache::Exists("Bustup0000")) return;
  Owner().SetActive(false);
  const auto show = [this] { Owner().SetActive(true); };
  ResourceCache::Create("Bustup0000")
      .Subscribe([this](const engine::Ref<SceneObject>& fairy) { ShowFairy(*fairy); },
                 [show](std::exception_ptr) { show(); }, show)
      .EndWith(this);
}

// She keeps her first pose when she has no such one.
void SpecialCutin::ShowFairy(SceneObject& fairy) {
  fairy.SetParent(fairyContainer.Get(), engine::Keep::LocalValues);
  fairy.SetActive(true);
  // The number is padded to two digits: pose 3 looks for an object named 03.
  const SceneObject* pose = Util::FindByName(fairy, Composed("{0:D2}", option->Pose));
  if (!pose) return;
  // Poses are siblings, so showing one means hiding all the others under the same parent.
  for (SceneObject* other : pose->Parent()->Children()) other->SetActive(other == pose);
}

void SpecialCutin::OnCloseClick() {
  // Further clicks during the closing clip are ignored.
  if (std::exchange(isClosing_, true)) return;
  SoundManager::PlaySE("button_on");
  // The handler is set before the clip plays, so that its end cannot be missed.
  Owner().Get<AnimationExtension>()->OnFinished.Set([this] { Close(); });
  Owner().Get<engine::ClipPlayer>()->Play(option->MoveTo.empty() ? "SpecialCutinClose2Animation"
                                                                 : "SpecialCutinCloseAnimation");
}

// It leaves the stack first: what the link or the caller opens must not be closed in its place.
void SpecialCutin::Close() {
  // The flag is set before DialogManager::Close, so if that call comes back through
  // CloseFromDialogManager, Finish does not emit before the link has been opened.
  if (std::exchange(isFinished_, true)) return;
  HomeManager* home = HomeManager::Instance();
  SceneObject* target = option->MoveTo.empty() ? nullptr : engine::Scenes::Find(option->MoveTo);
  if (home && target) SendLight(*target);
  DialogManager::Close();
  if (home && !option->NextUrl.empty()) home->OpenUrl(option->NextUrl);
  onFinished.Emit();
}

void SpecialCutin::SendLight(SceneObject& target) {
  SceneObject& centre = *HomeManager::Instance()->anchorUICenter;
  // The light is moved under the home's anchor, so it no longer hangs on the notice that Close is
  // about to remove.
  finishEffect->SetParent(&centre);
  finishEffect->SetActive(true);
  finishEffect->DestroyAfter(2);
  // The goal is converted to the anchor's local coordinates, since that is now the light's parent.
  // The flight takes half a second of the light's 2.
  auto& flight = engine::Tween::Begin<engine::PositionTween>(
      *finishEffect, 0.5f, centre.ToLocal(target.WorldPosition()));
  flight.finished.Set([button = engine::Ref(&target)] {
    SoundManager::PlaySE("buyEmerald");
    // The button may have gone during the flight; the sound is played all the same.
    if (!button) return;
    for (engine::Component* component : button->Components()) {
      auto* tween = dynamic_cast<engine::Tween*>(component);
      if (!tween) continue;
      // With no delay, the button's own tweens answer the moment the light arrives.
      tween->delay = 0;
      tween->Restart();
    }
  });
}

void SpecialCutin::Finish() {
  if (!std::exchange(isFinished_, true)) onFinished.Emit();
}

void SpecialCutin::Register() {
  engine::Registry::Class<SpecialCutin, engine::Component>("SpecialCutin")
      .ForScripts()
      .Fields<&SpecialCutin::titleLabel, &SpecialCutin::messageLabel, &SpecialCutin::fairyContainer,
              &SpecialCutin::finishEffect>()
      .Operations<&SpecialCutin::Find, &SpecialCutin::Open, &SpecialCutin::OpenL,
                  &SpecialCutin::OnCloseClick, &SpecialCutin::CloseFromDialogManager>();
}
