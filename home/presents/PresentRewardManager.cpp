/*
 * Draws a reward as a stack of sprites with its name, and shows one reward in the modal frame
 * "PresentReward". C++ code passes an action to Open, while scripts pass JSON to OpenJson, which
 * turns it into an action and calls Open. The title and action travel to the new frame inside an
 * Option, and OnFrameStart unpacks them into the label and the PresentSprite. Show does the
 * drawing for both kinds of input.
 */
#include "home/presents/PresentRewardManager.h"

#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/JsonUtil.h"
#include "scripting/host/ScriptMachine.h"

namespace {

Master::PresentAction ActionOfText(std::string_view json) {
  using Master::PresentAction;
  // Text that does not deserialize becomes a default PresentAction, so callers need no error path
  // of their own.
  return MarloxLib::Qs::JsonUtil::Deserialize<PresentAction>(json).value_or(PresentAction());
}

}  // namespace

void PresentSprite::SetActionJson(std::string_view json) { SetAction(ActionOfText(json)); }

void PresentSprite::Show(const std::optional<Master::PresentAction::DisplayInfo>& info) {
  // The old picture goes before the checks, so a reward without display info or atlas leaves the
  // place empty instead of showing the one before.
  if (rootObject) rootObject->DestroyNow();
  if (!info || !info->atlas) return;
  rootObject = engine::SceneObject::Create("Picture", &Owner());
  // The later of the two lies on top.
  for (const std::string& name : {info->backSpriteName, info->spriteName}) {
    // A name that the atlas lacks is skipped, so a reward without a known back sprite still shows
    // its front one.
    if (!info->atlas->Has(name)) continue;
    auto& sprite = engine::SceneObject::Create(name, rootObject.Get())->Add<engine::Sprite>();
    sprite.SetDepth(Depth());
    sprite.SetSize(Width(), Height());
    sprite.SetAtlas(info->atlas);
    sprite.SetSpriteName(name);
  }
  if (label) label->SetText(info->itemName);
}

engine::Stream<engine::Unit> PresentRewardManager::Open(const std::string& title,
                                                        const Master::PresentAction& action) {
  const auto option = WindowManager::GetDefaultOption();
  option->Param = std::make_shared<Option>(Option{title, action});
  return WindowManager::ShowModalFrame("PresentReward", option).As<engine::Unit>();
}

engine::Stream<engine::Unit> PresentRewardManager::OpenJson(const std::string& title,
                                                            const std::string& actionJson) {
  return Open(title, ActionOfText(actionJson));
}

engine::Stream<engine::Unit> PresentRewardManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  // The fields are written only if an Option was handed over.
  if (const auto reward = opt->Param.To<std::shared_ptr<Option>>()) {
    titleLabel->SetText(reward->Title);
    presentSprite->SetAction(reward->Action);
  }
  return engine::Done();
}

void PresentRewardManager::Register() {
  using Frame = PresentRewardManager;
  engine::Registry::Class<PresentSprite, engine::Widget>("PresentSprite")
      .ForScripts()
      .Fields<&PresentSprite::label>()
      .Operations<&PresentSprite::SetActionJson>();
  engine::Registry::Class<Frame, FrameWindowBase>("PresentRewardManager")
      .ForScripts()
      .Fields<&Frame::titleLabel, &Frame::presentLabel, &Frame::presentSprite>()
      .Operation<&Frame::OpenJson>("Open")
      .Operations<&Frame::OnCloseClick>();
  ScriptMachine::Services().Operation<&Frame::OpenJson>("OpenPresentReward");
}
