#pragma once

// A notice that the fairy brings on the home screen. When it is closed, a light can fly to the
// button that she has spoken of, and a link can open. Scripts decide when there is one, in
// "Hooks.OnSpecialCutin".

#include <memory>

#include "engine/stream/Stream.h"
#include "engine/ui/Label.h"

namespace Master {
class SpecialCutinOption;
}

class SpecialCutin : public engine::Component {
 public:
  using Option = std::shared_ptr<Master::SpecialCutinOption>;

  engine::Ref<engine::Label> titleLabel, messageLabel;
  engine::Ref<engine::SceneObject> fairyContainer, finishEffect;

  static Option Find(const std::string& id);  // none when the table has no such row
  // One value when it has been closed, also for those who subscribe after that.
  static engine::Stream<engine::Unit> Open(Option opt);
  static engine::Stream<engine::Value> OpenL(Option opt) {
    return Open(std::move(opt)).As<engine::Value>();
  }
  // In the player's language.
  static const std::string& TitleOf(const Master::SpecialCutinOption& row);

  void OnCloseClick();
  void CloseFromDialogManager() { Finish(); }

  static void Register();

 private:
  void Init(Option opt, const engine::ResultSubject<engine::Unit>& subject);
  void ShowFairy(engine::SceneObject& fairy);
  void Close();
  void SendLight(engine::SceneObject& target);
  void Finish();

  Option option;
  engine::ResultSubject<engine::Unit> onFinished;
  bool isClosing_ = false, isFinished_ = false;
};
