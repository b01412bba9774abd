#include "services/dialogs/DialogShade.h"

#include <algorithm>

#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "masterdata/TavrolinUtil.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kHighestDepth = 3999;  // below the sign that the server is asked

// In the player's time, since a battle may stand still meanwhile.
engine::Routine Clear(engine::Ref<engine::SceneObject> dusk) {
  constexpr float kSeconds = 0.2f;
  float passed = 0;
  while (dusk && passed < kSeconds) {
    const float part = passed / kSeconds;
    parts::Part<engine::Panel>(*dusk).SetAlpha(1 - part * part);
    co_await engine::NextFrame();
    if (!DialogShade::NextAwaited::ByAnybody()) passed += engine::Clock::UnscaledDeltaTime();
  }
  if (dusk) dusk->Destroy();
}

}  // namespace

// Others are the background of a page, or only keep touches back.
bool DialogShade::IsTranslucent() const {
  const auto* picture = Owner().Get<engine::Widget>();
  return picture && picture->FinalAlpha() > 0 && picture->Alpha() < 1;
}

void DialogShade::OnEnable() {
  if (!IsTranslucent()) return;
  newest = engine::Clock::FrameCount();
  if (dusk) dusk->Destroy();
}

void DialogShade::OnDisable() {
  const auto* panel = Owner().GetInParents<engine::Panel>();
  if (!panel || !IsTranslucent()) return;
  // Not when the whole screen goes.
  const engine::SceneObject& dialog = panel->Owner();
  if (dialog.IsActive() || !dialog.Parent() || !dialog.Parent()->IsShown()) return;
  LeaveDusk(parts::Part<engine::Widget>(Owner()), *panel, *dialog.Parent());
}

void DialogShade::LeaveDusk(const engine::Widget& shade, const engine::Panel& panel,
                            engine::SceneObject& parent) {
  // Then nobody has seen it, or the next dialog is there already.
  if (newest == engine::Clock::FrameCount()) return;
  if (dusk) dusk->Destroy();
  dusk = TavrolinUtil::CreateObjectFromResource("Common/Dusk", &parent);
  auto& layer = parts::Part<engine::Panel>(*dusk);
  layer.hasRelativeDepth = panel.hasRelativeDepth;
  layer.SetDepth(std::min(panel.Depth(), kHighestDepth));
  // As dark as it was in the end: some dialogs fade away.
  auto& picture = parts::Part<engine::Widget>(*dusk, "Picture");
  picture.SetColour(shade.GetColour());
  picture.SetAlpha(shade.FinalAlpha());
  engine::Schedule::StartForProcess(Clear(dusk));  // also when its screen is hidden meanwhile
}

void DialogShade::Register() {
  engine::Registry::Class<DialogShade, engine::Component>("DialogShade");
}
