#pragma once

#include <optional>
#include <string>

#include "engine/ui/Label.h"
#include "masterdata/tables/meta/PresentAction.h"
#include "services/screens/FrameWindowBase.h"

// The picture of a reward, as large as this widget, and its name.
class PresentSprite : public engine::Widget {
 public:
  engine::Ref<engine::Label> label;  // may be absent

  void SetAction(const Master::PresentAction& action) { Show(action.GetDisplayInfo()); }
  void SetActionJson(std::string_view json);
  void Show(const std::optional<Master::PresentAction::DisplayInfo>& info);

 private:
  engine::Ref<engine::SceneObject> rootObject;
};

// The modal frame "PresentReward": shows one reward, in any scene.
class PresentRewardManager : public FrameWindowBase {
 public:
  struct Option {
    std::string Title;
    Master::PresentAction Action;
  };

  engine::Ref<engine::Label> titleLabel, presentLabel;
  engine::Ref<PresentSprite> presentSprite;

  // They open it when somebody subscribes, and give a value when it has been closed.
  static engine::Stream<engine::Unit> Open(const std::string& title,
                                           const Master::PresentAction& action);
  static engine::Stream<engine::Unit> OpenJson(const std::string& title,
                                               const std::string& actionJson);

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  void OnCloseClick() { WindowManager::PopFrame(); }

  static void Register();
};
