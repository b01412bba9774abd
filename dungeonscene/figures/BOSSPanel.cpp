/*
 * Hosts one animated boss, plays its poses and turns what the animation reports into sounds and
 * script calls. The player's callbacks merely note the end of a pose and the marked texts; OnFrame
 * acts on them later, outside the player's own step. SetCelanim has to come before SetPTN, which
 * without a figure just logs and returns.
 */
#include "dungeonscene/figures/BOSSPanel.h"

#include "engine/motion/FigurePlayer.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Panel.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "partybattle/battle/PVPEngine.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/WidgetHelpers.h"

namespace {

engine::FigurePlayer* PosesOfBoss(const engine::SceneObject& boss) {
  const engine::SceneObject* poses = boss.Find("Animation_Poses_Control/Animation_Poses");
  return poses ? poses->Get<engine::FigurePlayer>() : nullptr;
}

}  // namespace

void BOSSPanel::SetCelanim(engine::SceneObject& object, engine::SceneObject& parent) {
  // The same object may be handed in again, and destroying it then would remove the figure that is
  // about to be hosted.
  if (ssobj && ssobj != &object) ssobj->Destroy();
  // Drops the pose name, waiting commands and end mark of the last figure, so that they are not
  // taken for those of the new one.
  UnsetCelanim();
  ssobj = &object;
  object.SetParent(&parent, engine::Keep::LocalValues);
  if (auto* panel = object.Get<engine::Panel>()) panel->SetEnabled(false);
  if (auto* queue = object.Get<Qwid_RenderQueueManager>()) queue->SetEnabled(false);
  engine::FigurePlayer* player = PosesOfBoss(object);
  if (!player) return;
  // The callbacks may outlive this panel, so they hold a reference that they test and not a bare
  // this.
  const engine::Ref<BOSSPanel> self = this;
  player->ended = [self] {
    if (self) self->hasEnded_ = true;
  };
  player->marked = [self](std::string text) {
    // Without this, a text such as "lua=Roar" with a line break after it would name a function
    // that ends in that break.
    std::erase_if(text, [](char letter) { return letter == '\r' || letter == '\n'; });
    if (self) self->userEventData.push_back(std::move(text));
  };
}

void BOSSPanel::UnsetCelanim() {
  ssobj = nullptr;
  animationName.clear();
  userEventData.clear();
  hasEnded_ = false;
}

void BOSSPanel::SetPTN(const std::string& name, int loop) {
  // An end not yet reported belongs to the former pose; kept, it would reach the script under the
  // new name.
  hasEnded_ = false;
  animationName = name;
  engine::SceneObject* control = ssobj ? ssobj->Find("Animation_Poses_Control") : nullptr;
  if (!control) return engine::Log::Write("null 1");
  const bool isHidden = name == "hide";
  // Hiding shrinks the control to nothing and leaves the player as it is; another name brings back
  // full size before it plays.
  control->SetLocalScale(isHidden ? engine::Vector3() : engine::Vector3{1, 1, 1});
  if (isHidden) return;
  engine::FigurePlayer* player = PosesOfBoss(*ssobj);
  player ? player->Play(name, loop == 1) : engine::Log::Write("null 2");
}

void BOSSPanel::OnFrame() {
  if (!ssobj) return;
  FollowPanel();
  // Cleared before the script is called, so that an end noted during the call is kept for the next
  // frame.
  if (std::exchange(hasEnded_, false)) {
    engine::Log::Write("<color=red>End Animation</color>");
    CallScript("EndSSAnimation");
  }
  // The list is emptied before the first command is obeyed. A script may add to it or clear it
  // without disturbing this loop.
  for (const std::string& text : std::exchange(userEventData, {})) Obey(text);
}

void BOSSPanel::FollowPanel() {
  auto* queue = ssobj->Get<engine::FigureQueue>();
  const auto* panel = Owner().Get<engine::Panel>();
  // The figure is kept one queue above the start of this object's panel, 3001 for a panel at 3000.
  // Refresh is left out while that already holds.
  if (!queue || !panel || queue->offset == panel->StartingQueue() + 1) return;
  const int before = std::exchange(queue->offset, panel->StartingQueue() + 1);
  engine::Log::Write("rqno:" + std::to_string(before) + "->" + std::to_string(queue->offset));
  queue->Refresh();
}

void BOSSPanel::Obey(std::string_view text) {
  if (text.starts_with("StopBGM")) return SoundManager::StopBGM();
  const std::vector<std::string_view> parts = Split(text, "=");
  // "StopBGM" needs no name and is handled above; a text without "=" or with two of them is
  // ignored here.
  if (parts.size() != 2) return;
  if (text.starts_with("lua")) CallScript(parts[1]);
  if (text.starts_with("PlayBGM")) SoundManager::PlayBGM(parts[1]);
  if (text.starts_with("PlaySE")) SoundManager::PlaySE(parts[1]);
}

void BOSSPanel::CallScript(std::string_view function) {
  if (!ssobj || !RogueLib::PVPEngine::HasInstance()) return;
  RogueLib::EnemyClass* boss = RogueLib::PVPEnemyManager::Instance().FindEnemyForType(ssobj->name);
  if (!boss) return;
  Port<ScriptHooks>::Get().Execute(ssobj->name + "." + std::string(function),
                                   {boss, animationName});
}

void BOSSPanel::Register() {
  engine::Registry::Class<BOSSPanel, engine::Component>("BOSSPanel")
      .Property<&BOSSPanel::Instance>("Instance")
      .Operations<&BOSSPanel::SetPTN>();
}
