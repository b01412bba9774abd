#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/stream/Stream.h"
#include "engine/ui/Button.h"

// A dialog with any row of buttons, laid out as a template whose root has a panel. It opens on the
// stack of modal dialogs.
class GenericDialog : public engine::Component {
 public:
  // Tells which of the buttons was pressed. Closed otherwise, it ends without a value.
  engine::Stream<int> Open();
  void OnButtonClick();
  void CloseFromDialogManager();

  std::vector<engine::Ref<engine::Button>> buttons;
  engine::Subject<int> onFinish;

  static void Register();
};
