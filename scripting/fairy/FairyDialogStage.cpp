// The commands of the stage: portraits and their moves, fades and backgrounds.

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/layout/Copy.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"
#include "foundation/ports/ScriptHooks.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/script/FairyCommand.h"
#include "scripting/fairy/script/Numbers.h"
#include "scripting/fairy/stage/BustupParam.h"
#include "scripting/fairy/stage/Portrait.h"
#include "services/widgets/WidgetHelpers.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

using Stage = FairyDialogStageData;

// What covers a figure that stands back, and what is added to one that is lit.
constexpr engine::Colour buf_col_dark{0, 0, 0, 0.6f}, buf_col_light{1, 1, 1, 0.3f};

// Only portraits on these two layers are put up, moved by AvatorMoveEx or cut in; those on other
// layers are passed over.
bool IsSideLayer(int layer) { return layer == Stage::LAYER_LEFT || layer == Stage::LAYER_RIGHT; }

// Places are kept as for the left side and mirrored for the right, so x = -200 becomes 200 there.
Vector3 OnLayer(Stage::Position position, int layer) {
  return {layer == Stage::LAYER_RIGHT ? -position.x : position.x, position.y, 0};
}

// Portraits with "SS" in their name are animated figures, and have animations in place of poses.
bool IsFigureName(std::string_view name) { return name.find("SS") != std::string_view::npos; }

// Null when the portrait has no such child or the child has no player, so the result must be
// tested.
engine::FigurePlayer* FigureOf(const SceneObject& avatar) {
  const SceneObject* poses = avatar.Find("Animation_Poses_Control/Animation_Poses");
  return poses ? poses->Get<engine::FigurePlayer>() : nullptr;
}

// Where something that stands at `place` is out of sight; none for an unknown direction.
std::optional<Vector3> OffScreen(std::string_view direction, Vector3 place) {
  // The lower limits of 640 and 1136 keep these at 960 and 1704 or more, however small the screen.
  // Only the coordinate along the direction is replaced; the other one is taken from `place`.
  const float x = 1.5f * static_cast<float>(std::max(engine::Screen::Width(), 640));
  const float y = 1.5f * static_cast<float>(std::max(engine::Screen::Height(), 1136));
  if (direction == "L" || direction == "R") return Vector3{direction == "L" ? -x : x, place.y, 0};
  if (direction == "T" || direction == "B") return Vector3{place.x, direction == "T" ? y : -y, 0};
  return std::nullopt;
}

// A tween that is still running would overwrite the new position, so it is switched off first.
void PutAvatar(SceneObject& avatar, Vector3 place) {
  if (auto* move = avatar.Get<engine::PositionTween>()) move->SetEnabled(false);
  avatar.SetLocalPosition(place);
}

// The copy bears the asset's name because Avatar, SetBG and ActiveBG find it again by that name.
// Its transform is reset, so whatever the original was set to has no effect here.
SceneObject& PutUp(const SceneObject& original, const std::string& name, SceneObject& container) {
  SceneObject& copy = engine::Copy(original, &container);
  copy.name = name;
  copy.SetLocalPosition({});
  copy.SetLocalRotation({});
  copy.SetLocalScale({1, 1, 1});
  Util::setLayer(copy, container.layer);
  return copy;
}

// The hook is named after the object: one called "C1" runs "C1.SetActive".
void TellScripts(SceneObject& object, bool shown) {
  Port<ScriptHooks>::Get().Execute(object.name + ".SetActive", {&object, shown});
}

}  // namespace

// Carries out one command of the stage. Swaps, cuts and exits go through WaitIf, so they hold the
// dialogue while portraits move; with `forced` the portraits are put at their goals at once and no
// tween starts. Move starts its tween without waiting and takes no notice of `forced`.
FairyDialogManager::Next FairyDialogManager::ExecuteOnStage(FairyCommand command, const Data& data,
                                                            bool forced) {
  const auto& [line, target, word, param] = data;
  switch (command) {
    case FairyCommand::Marks:
      fairyDialogStage.SetPosition(word, param);
      break;
    case FairyCommand::SetPlace:
      fairyDialogStage.SetPositionEx(word, param);
      break;
    case FairyCommand::DeletePlace:
      fairyDialogStage.DeletePositionEx(word);
      break;
    case FairyCommand::Move:
      AvatorMoveEx(word, param);
      break;
    case FairyCommand::Layer: {
      // The table of commands lets a layer be written in two ways. With an empty target, word is
      // the portrait and param the side; otherwise target is the portrait and word the side.
      const std::string& side = target.empty() ? param : word;
      fairyDialogStage.SetLayer(target.empty() ? word : target,
                                side == "BACK" ? Stage::LAYER_BG : Stage::GetLayerEnum(side));
      break;
    }
    case FairyCommand::Update:
      // A param that gives layer 0 updates all three layers, any other just its own. The portraits
      // are placed at once, without a tween.
      for (int layer : {Stage::LAYER_LEFT, Stage::LAYER_RIGHT, Stage::LAYER_CENTER}) {
        const int named = Stage::GetLayerEnum(param);
        if (named == 0 || named == layer) ResetAvatorPosition(layer, true);
      }
      break;
    case FairyCommand::Swap:
      return WaitIf(ResetAvatorPosition(fairyDialogStage.ChangePosition(param), forced));
    case FairyCommand::CutIn:
      return CutIn(data, forced);
    case FairyCommand::CutOut:
      return CutOut(data, forced);
    case FairyCommand::Out:
      commandWaitThroughFlag = true;
      // SetAvatorOut returns the layer that was left, and the portraits still on it are
      // rearranged. WaitIf is called for its flag alone, since this command ends with Next::Frame
      // even when nothing moves.
      WaitIf(ResetAvatorPosition(SetAvatorOut(target), forced));
      return Next::Frame;
    case FairyCommand::Transition:
      SetAvatorTransition(target, param, false);
      break;
    case FairyCommand::Pose: {
      // Without a target the pose is meant for the fairy herself. SetAvator has to come first, as
      // ActiveAvator does nothing for a portrait that has not been put up.
      const std::string key = target.empty() ? FairyDialogResourceData::kFairyKey : target;
      SetAvator(key);
      ActiveAvator(key, param, "true");
      break;
    }
    case FairyCommand::Shader:
      SetAvatorShader(target, param);
      break;
    case FairyCommand::Depth:
      fairyDialogStage.SetDepth(target, param);
      SetAvatorDepth(target);
      break;
    case FairyCommand::Fade:
      // Closing takes effect at once, so the next command can follow directly; a fade takes time
      // and returns Next::Frame.
      word == "CLOSE" ? CloseFade() : SetFade(word, param);
      return word == "CLOSE" ? Next::Command : Next::Frame;
    case FairyCommand::On:
    case FairyCommand::Off:
      Switch(target, command == FairyCommand::On);
      break;
    default:
      break;
  }
  return Next::Command;
}

// The flag is assigned either way, so a command that moves nothing also clears a wait left by an
// earlier one.
FairyDialogManager::Next FairyDialogManager::WaitIf(bool moving) {
  commandWaitFlag = moving;
  return moving ? Next::Frame : Next::Command;
}

// The param is a direction, with an optional second part after a comma: in "L,2" the portrait
// comes from L and "2" goes to ChangePosition. That call comes first because SetCutIn reads the
// portrait's place from the stage.
FairyDialogManager::Next FairyDialogManager::CutIn(const Data& data, bool forced) {
  const std::vector<std::string_view> parts = Split(data.param, ",");
  if (parts.size() > 1) fairyDialogStage.ChangePosition(data.target, parts[1]);
  const bool started = !parts.empty() && SetCutIn(data.target, parts[0], forced);
  if (started) ResetAvatorPosition(fairyDialogStage.GetLayer(data.target), forced);
  return WaitIf(started);
}

FairyDialogManager::Next FairyDialogManager::CutOut(const Data& data, bool forced) {
  const bool started = SetCutOut(data.target, data.param, forced);
  if (started) ResetAvatorPosition(data.target, forced);
  return WaitIf(started);
}

// A key on the background layer is an image, any other a portrait. An image is put up afresh
// before it is shown, while switching it off leaves the copy in the container, hidden.
void FairyDialogManager::Switch(const std::string& key, bool on) {
  const char* truefalse = on ? "true" : "false";
  if (fairyDialogStage.GetLayer(key) != Stage::LAYER_BG) return ActiveAvator(key, "", truefalse);
  if (on) SetBG(key);
  ActiveBG(key, truefalse);
}

void FairyDialogManager::ClearStage() {
  for (const Object& container : {avatorContainerObject, sceneBackImageObject}) {
    if (!container) continue;
    // Destroying a child changes the container's own list, so the loop walks a copy. Each
    // reference is tested because an earlier destruction may have emptied it.
    const std::vector<Object> children(container->Children().begin(), container->Children().end());
    for (const Object& child : children) {
      if (child) child->DestroyNow();
    }
  }
  fairyDialogResource.Clear();
}

// --- portraits ---

SceneObject* FairyDialogManager::Avatar(const std::string& key) const {
  // Null when the key has no asset name or its portrait is not up. SetAvator then creates one; the
  // other commands of the stage leave that key alone.
  const std::string name = fairyDialogResource.AssetName(key);
  return name.empty() ? nullptr : avatorContainerObject->Find(name);
}

// This is the place the stage has on record, which differs from the current position while a tween
// runs.
Vector3 FairyDialogManager::PlaceOf(const std::string& key) const {
  return OnLayer(fairyDialogStage.GetPosition(key), fairyDialogStage.GetLayer(key));
}

// Puts a portrait up once. It does nothing when the portrait is already there, has no side layer
// or has no loaded original, so it can be called before each pose.
void FairyDialogManager::SetAvator(const std::string& key) {
  const int layer = fairyDialogStage.GetLayer(key);
  const SceneObject* original = fairyDialogResource.Get(key);
  if (Avatar(key) || !IsSideLayer(layer) || !original) return;

  SceneObject& avatar =
      PutUp(*original, fairyDialogResource.AssetName(key), *avatorContainerObject);
  avatar.GetOrAdd<engine::Panel>().SetDepth(basePanelDepth + 21);
  if (avatar.Get<engine::FigureQueue>()) avatar.GetOrAdd<Qwid_RenderQueueManager>();
  avatar.SetLocalPosition(PlaceOf(key));
  // Half a turn about the y axis mirrors the portrait for the right side.
  if (layer == Stage::LAYER_RIGHT) avatar.SetLocalRotation(engine::Quaternion::Euler({0, -180, 0}));
  BustupEffects::ResetAll(avatar);
}

// For an animated figure `param` is the name of an animation, and "hide" scales the figure to
// nothing while it stays active. For other portraits it is the number of a pose, where 0 hides the
// portrait; text that is no number, or a `truefalse` other than "true", counts as 0.
void FairyDialogManager::ActiveAvator(const std::string& key, const std::string& param,
                                      std::string_view truefalse) {
  const Object avatar = Avatar(key);
  if (!avatar) return;
  const int pose = EqualIgnoringCase(truefalse, "true") ? ToInt32(param).value_or(0) : 0;
  const bool isFigure = IsFigureName(key);
  // This has to be found out before SetActive below, which would make each shown portrait look as
  // if it had been visible all along.
  const bool appears = !avatar->IsActive() && (isFigure || pose != 0);

  int shown = appears;
  if (isFigure) {
    avatar->SetLocalScale(param == "hide" ? Vector3{0, 0, 0} : Vector3{1, 1, 1});
    engine::FigurePlayer* figure = FigureOf(*avatar);
    if (figure && param != "hide") figure->Play(param, true);
  } else if (pose != 0) {
    // A portrait that is already visible can still get the transition, when ShowPose returns more
    // than 0. An animated figure gets it only on appearing.
    shown += Portrait::ShowPose(*avatar, pose);
    if (appears) BustupEffects::ResetAll(*avatar);
  }
  avatar->SetActive(isFigure || pose != 0);

  TellScripts(*avatar, pose != 0);
  SetAvatorDepth(key);
  if (shown > 0) SetAvatorTransition(key, "ShowUp", false);
}

// Other portraits hand `param` on to BustupEffects as it is. Animated figures know two values,
// "BACK/1" to mix in the dark colour and "LIGHT/1" to add the light one; any other text, such as
// "BACK/0", takes the blend off.
void FairyDialogManager::SetAvatorShader(const std::string& key, std::string_view param) {
  SceneObject* avatar = Avatar(key);
  if (!avatar) return;
  if (!IsFigureName(avatar->name)) return BustupEffects::SetAll(*avatar, param);

  engine::FigurePlayer* figure = FigureOf(*avatar);
  if (!figure) return;
  if (param == "BACK/1") return figure->SetBlend(engine::FigureBlend::Mix, buf_col_dark);
  if (param == "LIGHT/1") return figure->SetBlend(engine::FigureBlend::Add, buf_col_light);
  figure->SetBlend(engine::FigureBlend::None, buf_col_dark);
}

void FairyDialogManager::SetAvatorDepth(const std::string& key) {
  SceneObject* avatar = Avatar(key);
  if (!avatar) return;
  // The clamp keeps the panel between 9980 below and 10020 above basePanelDepth, whatever number a
  // script gives. A depth of 3 ends at basePanelDepth + 23.
  const int depth = std::clamp(fairyDialogStage.GetDepth(key), -10000, 10000);
  avatar->GetOrAdd<engine::Panel>().SetDepth(basePanelDepth + depth + 20);
}

// The layer is read before RemoveLayer drops it, because the caller needs it to rearrange those
// who stay. It is returned even when no portrait was up.
int FairyDialogManager::SetAvatorOut(const std::string& key) {
  const int layer = fairyDialogStage.GetLayer(key);
  if (SceneObject* avatar = Avatar(key)) {
    avatar->DestroyNow();
    fairyDialogStage.RemoveLayer(key);
  }
  return layer;
}

// The dialogue never waits for one.
bool FairyDialogManager::SetAvatorTransition(const std::string& key, const std::string& name,
                                             bool /*forceNextFlag*/) {
  SceneObject* avatar = Avatar(key);
  if (!avatar || !Portrait::IsDeep(*avatar)) return false;
  // The transition is an object that serves as a container of tweens: "ShowUp" loads
  // "FairyDialog/ShowUp". Without such an asset the portrait simply appears.
  const Object transition = engine::Resources::Load<SceneObject>("FairyDialog/" + name);
  if (!transition) return false;
  for (SceneObject* part : avatar->Children()) {
    // The tweens go to the child that bears the portrait's own name, not to the portrait itself,
    // whose position belongs to the moves.
    if (part->name != avatar->name) continue;
    for (const Component* component : transition->Components()) {
      if (dynamic_cast<const engine::Tween*>(component)) engine::CopyComponent(*component, *part);
    }
  }
  return false;
}

// --- moves ---

void FairyDialogManager::MoveAvatar(SceneObject& avatar, Vector3 to, float seconds) {
  // The tween may outlast this manager, so the callback keeps a reference that it can test instead
  // of a bare pointer.
  engine::Tween::Begin<engine::PositionTween>(avatar, seconds, to)
      .finished.Set([self = engine::Ref(this)] {
        if (self) self->OnFinishTransition();
      });
  // The end is given as a point in time: a move of 0.5 seconds begun at 10 gives 10.5.
  FinishEventTime(engine::Clock::Time() + seconds);
}

// A param that does not hold exactly two numbers sends the portrait to the origin.
void FairyDialogManager::AvatorMoveEx(const std::string& key, std::string_view param) {
  SceneObject* avatar = Avatar(key);
  if (!avatar || !IsSideLayer(fairyDialogStage.GetLayer(key))) return;
  const std::vector<float> to = NumbersOf(param);
  MoveAvatar(*avatar, to.size() == 2 ? Vector3{to[0], to[1], 0} : Vector3(), TransitionTime);
  fairyDialogStage.SetPositionEx(key, param);
}

bool FairyDialogManager::ResetAvatorPosition(int layer, bool forceNextFlag) {
  return ResetAvatorPosition(fairyDialogStage.GetPositions(layer), layer, forceNextFlag);
}

// The layer is looked up by key, so the stage must still know the leaving portrait. CutOut can use
// this, as it keeps the layer; Out removes it and passes the layer's number instead.
bool FairyDialogManager::ResetAvatorPosition(const std::string& leavingKey, bool forceNextFlag) {
  return ResetAvatorPosition(fairyDialogStage.GetPositionsOffTarget(leavingKey),
                             fairyDialogStage.GetLayer(leavingKey), forceNextFlag);
}

// Keys without a portrait are skipped. The result is true only when a tween was started, so a
// forced call or an empty layer never makes the dialogue wait.
bool FairyDialogManager::ResetAvatorPosition(const Stage::Positions& positions, int layer,
                                             bool forceNextFlag) {
  bool started = false;
  for (const auto& [key, position] : positions) {
    SceneObject* avatar = Avatar(key);
    if (!avatar) continue;
    if (forceNextFlag) {
      PutAvatar(*avatar, OnLayer(position, layer));
    } else {
      // Rearranging takes two thirds of the time of a cut: with a TransitionTime of 0.6 seconds it
      // lasts 0.4.
      MoveAvatar(*avatar, OnLayer(position, layer), TransitionTime / 1.5f);
      started = true;
    }
  }
  return started;
}

// Direction "C" or a forced call puts the portrait in its place without a move, and false tells
// the caller that there is nothing to wait for. Otherwise the portrait jumps out of sight and
// slides in from there. An unknown direction leaves it untouched.
bool FairyDialogManager::SetCutIn(const std::string& key, std::string_view direction,
                                  bool forceNextFlag) {
  SceneObject* avatar = Avatar(key);
  if (!avatar || !IsSideLayer(fairyDialogStage.GetLayer(key))) return false;
  if (direction == "C" || forceNextFlag) {
    PutAvatar(*avatar, PlaceOf(key));
    return false;
  }
  const auto start = OffScreen(direction, {fairyDialogStage.GetPosition(key).x, 0, 0});
  if (!start) return false;
  PutAvatar(*avatar, *start);
  MoveAvatar(*avatar, PlaceOf(key), TransitionTime);
  return true;
}

// The way out begins at the current position, so a portrait caught in the middle of a move leaves
// from where it is. It is neither destroyed nor taken off its layer.
bool FairyDialogManager::SetCutOut(const std::string& key, std::string_view direction,
                                   bool forceNextFlag) {
  SceneObject* avatar = Avatar(key);
  const auto end = avatar ? OffScreen(direction, avatar->LocalPosition()) : std::nullopt;
  if (!end) return false;
  forceNextFlag ? PutAvatar(*avatar, *end) : MoveAvatar(*avatar, *end, TransitionTime);
  return !forceNextFlag;
}

// --- fades and backgrounds ---

void FairyDialogManager::SetFade(std::string_view colour, std::string_view alpha) {
  // The colour is "r,g,b" and the course "from,to,seconds". A text without exactly three numbers
  // is replaced as a whole, by black or by a fade from clear to opaque in one second. "1,0,0.5"
  // uncovers the scene in half a second.
  std::vector<float> rgb = NumbersOf(colour), course = NumbersOf(alpha);
  if (rgb.size() != 3) rgb = {0, 0, 0};
  if (course.size() != 3) course = {0, 1, 1};
  fadeObject->GetOrAdd<engine::Widget>().SetColour({rgb[0], rgb[1], rgb[2], course[0]});
  fadeObject->SetActive(true);
  commandFadeWaitFlag = true;
  // Two fades at once would both write the alpha, and the older could clear the wait flag while
  // the newer still runs.
  fading_.Stop();
  fading_ = StartRoutine(TransFade(course[0], course[1], course[2]));
}

engine::Routine FairyDialogManager::TransFade(float fromAlpha, float toAlpha, float interval) {
  const engine::Ref<engine::Widget> veil = fadeObject->Get<engine::Widget>();
  // With an interval of 0 the loop is not entered, so nothing is divided by zero. From 0 to 1 in 2
  // seconds, the alpha is 0.25 after half a second.
  for (float elapsed = 0; elapsed < interval; elapsed += engine::Clock::DeltaTime()) {
    veil->SetAlpha(engine::Lerp(fromAlpha, toAlpha, elapsed / interval));
    co_await engine::NextFrame();
  }
  // The loop stops short of the final value, so it is set here exactly. A veil that ends fully
  // clear is switched off.
  veil->SetAlpha(toAlpha);
  fadeObject->SetActive(toAlpha != 0);
  commandFadeWaitFlag = false;
}

void FairyDialogManager::CloseFade() {
  fading_.Stop();
  // A stopped routine no longer reaches the line that clears this flag, so the dialogue would go
  // on waiting without this.
  commandFadeWaitFlag = false;
  if (!fadeObject) return;
  if (auto* veil = fadeObject->Get<engine::Widget>()) veil->SetColour({0, 0, 0, 0});
  fadeObject->SetActive(false);
}

void FairyDialogManager::SetBG(const std::string& key) {
  const SceneObject* original = fairyDialogResource.Get(key);
  if (!original) return;
  const std::string name = fairyDialogResource.AssetName(key);
  // The old copy has the same name and must be gone at once, or Find could return it in place of
  // the new one. When the original is not loaded, the old background stays.
  if (SceneObject* old = sceneBackImageObject->Find(name)) old->DestroyNow();
  PutUp(*original, name, *sceneBackImageObject);
}

void FairyDialogManager::ActiveBG(const std::string& key, std::string_view truefalse) {
  const std::string name = fairyDialogResource.AssetName(key);
  SceneObject* background = name.empty() ? nullptr : sceneBackImageObject->Find(name);
  if (!background) return;
  const bool on = EqualIgnoringCase(truefalse, "true");
  background->SetActive(on);
  // The container is switched along with the image, so hiding one background hides whatever else
  // is in it.
  sceneBackImageObject->SetActive(on);
  TellScripts(*background, on);
}
